#pragma once

#include "game/entities/EnemyEntity.h"

#include <ranges>

// An enemy with skills, who can't be stunned or thrown about. The ground trembles when he meets the team.
//
// In the valley a boss has a court. He and all beings around him are calm until the player leads the team up to him.
// Then he fights, but only inside his court, and all beings that are not hurt yet stay out of the fight. Soon after the
// last hero has left the court, the boss is healed.
class BossEntity : public EnemyEntity
{
public:
    static bool IsCalm(const EntityModel& being);  // a calm being does not attack the team, and heroes don't attack it
    static bool IsOneFought();                     // whether the team fights any boss in his court
    static bool IsOneHurtNear(Vec2 place);         // whether the boss of a court near this place is hurt

    void SetActive(bool isActive) override;

protected:
    void OnEnabled() override { s_awake.push_back(this); }
    void OnDisabled() override { std::erase(s_awake, this); }
    void OnUpdate() override;
    void OnBuilt() override;
    Vec2 Size() const override { return {1, 1}; }
    bool CanReceive(StatusEffectType type) const override;
    bool FightsAt(Vec2 place) const override;
    bool GoBehindTeam() override;

private:
    // Bosses with a court that are awake; usually at most one.
    static auto CourtKeepers() { return s_awake | std::views::filter(&BossEntity::KeepsCourt); }
    bool KeepsCourt() const { return IsBuilt() && Enemy().KeepsCourt() && !Enemy().IsDead(); }
    bool IsNearHome(Vec2 place, float more = 0) const;  // so near that he notices heroes there
    bool IsFought() const;
    void MeetTeam();

    static inline std::vector<BossEntity*> s_awake;

    bool _hasMetTeam = false, _isInFight = false;
    float _goingBehind = 0, _leftAloneFor = 0;  // seconds
    double _lastUpdate = 0;
};

// A chest with teeth. Every blow takes 1 of its health, and gold falls out.
class GoldenMimicBossEntity : public BossEntity
{
protected:
    void OnBuilt() override;
    bool CanReceive(StatusEffectType type) const override;
};

// A hero of the towers: larger than life, with a red rim.
class HeroBossEntity : public BossEntity
{
protected:
    void OnBuilt() override;
    Vec2 Size() const override;
    Color HitColor() const override { return {1, 1, 1, 1}; }
    Color UsualColor() const override { return {1, 0, 0, 1}; }
};
