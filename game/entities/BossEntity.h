#pragma once

#include "game/entities/EnemyEntity.h"

#include <ranges>

// An enemy with skills, who is neither stunned nor thrown about. The ground trembles when he meets the team.
//
// In the valley he keeps a court. He and all around him are calm until the player leads the team up to him. Then he
// fights, nowhere else, and everybody who isn't hurt yet stays out of it. Soon after the last hero has left he is whole
// again.
class BossEntity : public EnemyEntity
{
public:
    std::string lastExplosion;  // when the story ends with him; at other times he falls like any boss

    static bool IsCalm(const EntityModel& being);  // it lets the team be, and the team lets it be
    static bool IsOneFought();                     // in his court
    static bool IsOneHurtNear(Vec2 place);         // and not whole again yet

    void SetActive(bool isActive) override;

    FIELDS_OF(EnemyEntity, lastExplosion)

protected:
    void OnEnabled() override { s_awake.push_back(this); }
    void OnDisabled() override { std::erase(s_awake, this); }
    void OnUpdate() override;
    void OnBuilt() override;
    Vec2 Size() const override { return {1, 1}; }
    std::string_view Explosion() const override;
    bool CanReceive(StatusEffectType type) const override;
    void UpdateClosestTarget() override;
    bool FightsAt(Vec2 place) const override;
    void OnActing(const BattleAction& action) override;
    bool GoesBehindTeam() override;

private:
    static auto CourtKeepers() { return s_awake | std::views::filter(&BossEntity::KeepsCourt); }  // one, mostly
    bool KeepsCourt() const { return IsBuilt() && Enemy().KeepsCourt() && !Enemy().IsDead(); }
    bool IsNearHome(Vec2 place, float more = 0) const;  // as he sees it
    bool IsFought() const;

    static inline std::vector<BossEntity*> s_awake;

    bool _hasMetTeam = false, _hasWarnedTeam = false;
    float _goingBehind = 0, _leftAloneFor = 0;  // seconds
};

// A chest with teeth: loses one of its coins with every blow.
class GoldenMimicBossEntity : public BossEntity
{
public:
    void GetHit(const DamageInfo& hit, Vec2 direction) override;

protected:
    void OnBuilt() override;
    bool CanReceive(StatusEffectType type) const override;

private:
    Listening _onHealthChanged;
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
