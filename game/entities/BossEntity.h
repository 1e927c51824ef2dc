#pragma once

#include "game/entities/EnemyEntity.h"

// An enemy with skills, who is neither stunned nor thrown about. The ground trembles when he meets the team.
class BossEntity : public EnemyEntity
{
public:
    std::string lastExplosion;  // when the story ends with him; at other times he falls like any boss

    void SetActive(bool isActive) override;

    FIELDS_OF(EnemyEntity, lastExplosion)

protected:
    void OnBuilt() override;
    Vec2 Size() const override { return {1, 1}; }
    std::string_view Explosion() const override;
    bool CanReceive(StatusEffectType type) const override;
    void UpdateClosestTarget() override;
    void OnActing(const BattleAction& action) override;
    bool GoesBehindTeam() override;

private:
    bool _hasMetTeam = false, _hasWarnedTeam = false;
    float _goingBehind = 0;  // seconds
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
