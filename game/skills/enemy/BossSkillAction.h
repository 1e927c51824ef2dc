#pragma once

#include "game/skills/SkillLists.h"
#include "game/skills/enemy/Indicators.h"

// Moves of bosses. The ground shows where they will strike, and the blow falls there when the mark is full: a fight
// that one learns to read.
class BossSkillAction : public SkillAction
{
public:
    BossSkillAction(CharacterEntity& caster, std::shared_ptr<SkillModel> model);

    bool HasOperatedCastPoint() const override { return isCommitted || SkillAction::HasOperatedCastPoint(); }

protected:
    // His first move. Answers where the target stood when he began.
    Task<Vec2> Prepare(CancelToken token);
    // Where the target stands, or stood when he looked last: it may fall while he prepares.
    Vec2 TargetPosition();
    // Turns to that point and answers the way there.
    Vec2 AimAt(Vec2 point) const;

    // Once a boss has become faster, his next warning is longer by as much; then he gets used to it.
    float WarningTime(float usual);

    // Two ways to a blow; both end when the mark is full and it has to fall. Either he raises his arms all the while,
    // and his sound begins so long before the end,
    Task<> WindUp(Mark mark, float soundLead, CancelToken token);
    Task<> WindUp(float seconds, float soundLead, CancelToken token);
    // or he stands and then strikes quickly. Its mark needs the LandingTime besides the warning.
    Task<> Pounce(Mark mark, CancelToken token);
    Task<> Recover(CancelToken token) const;  // the rest of his motion

    // One strike every `step` seconds on that ground, the first at once. They go on after the cast, as long as the boss
    // lives.
    Task<> InWaves(float seconds, float step, MarkedGround::Shape ground, std::function<void()> strike,
                   CancelToken token);
    // Lies there for its time, or until the boss falls.
    Task<> Leave(std::string key, Vec2 at, float degrees, CancelToken token);

    void StrikeAlong(const Lane& lane, float factor) const;
    // Each whom he has not struck before. False when there was none.
    static bool StrikeNew(const std::vector<IInteractable*>& foes, std::vector<IInteractable*>& struck,
                          const Strike& blow, size_t atMost = ALL);
    static constexpr size_t ALL = 1000;

    bool isCommitted = false;  // broken off now, it costs the whole recharge, whatever his motion does

private:
    Task<> StrikeAfter(float seconds, CancelToken token);
    Task<> SoundAfter(float seconds, CancelToken token);

    float _lastAttackSpeed;
    Vec2 _lastTargetPosition;
};

template<class Row> using BossSkillActionOf = SkillActionOf<Row, BossSkillAction>;
