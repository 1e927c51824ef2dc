#pragma once

#include "game/skills/SkillLists.h"
#include "game/skills/enemy/Indicators.h"

// Base of bosses' skills. A mark on the ground shows where the boss will strike, and the blow falls when the mark is
// full, so that players can learn to read the fight.
class BossSkillAction : public SkillAction
{
public:
    BossSkillAction(CharacterEntity& caster, std::shared_ptr<SkillModel> model);

protected:
    // Plays the boss's first motion. Returns where the target stood when he began.
    Task<Vec2> Prepare(CancelToken token);
    // Where the target stands, or where it last stood: it may fall while the boss prepares.
    Vec2 TargetPosition();
    // Turns the boss towards that point and returns the direction.
    Vec2 AimAt(Vec2 point) const;

    // After a boss has become faster, his next warning is longer by the same factor. The warnings after that have the
    // usual length again. None is shorter: a chill must not help him.
    float WarningTime(float usual);

    // WindUp and Pounce both end when the mark is full and the blow has to fall. In WindUp the boss raises his arms all
    // the while, and his sound begins `soundLead` seconds before the end.
    Task<> WindUp(Mark mark, float soundLead, CancelToken token);
    Task<> WindUp(float seconds, float soundLead, CancelToken token);
    // In Pounce the boss stands still, then strikes quickly. The mark has to last LandingTime longer than the warning.
    Task<> Pounce(Mark mark, CancelToken token);
    Task<> Recover(CancelToken token) const;  // waits until the boss's motion has ended

    // Strikes every `step` seconds on that ground, the first time at once. The strikes go on after the cast, as long as
    // the boss lives.
    Task<> InWaves(float seconds, float step, MarkedGround::Shape ground, std::function<void()> strike,
                   CancelToken token);
    // Leaves an effect on the ground until it ends, or until the boss falls.
    Task<> Leave(std::string key, Vec2 at, float degrees, CancelToken token);

    void StrikeAlong(const Lane& lane, float factor) const;

private:
    Task<> StrikeAfter(float seconds, CancelToken token);
    Task<> SoundAfter(float seconds, CancelToken token);

    float _lastAttackSpeed;
    Vec2 _lastTargetPosition;
};

template<class Row> using BossSkillActionOf = SkillActionOf<Row, BossSkillAction>;
