#include "game/config/HeroSkillTables.h"
#include "game/entities/Effects.h"
#include "game/entities/EntitiesManager.h"
#include "game/skills/SkillLists.h"

// Skills that hit all in an area at once.
namespace
{
// The columns of a skill's table decide the details. With an angle, the skill hits a cone in front of the caster, else
// a circle around the target. With a life steal, part of the damage heals the caster. Some skills need no recharge
// after a critical hit.
template<class Row> class AreaStrikeSkillAction : public SkillActionOf<Row>
{
protected:
    using SkillActionOf<Row>::SkillActionOf;
    void TriggerCastPointOperation(CancelToken) override
    {
        auto& row = this->row;
        auto blow = this->Blow(row.Factor());
        Vec2 at = this->TargetPosition();
        Strike::Outcome hit;
        if constexpr (requires { row.angleCone; })
            hit = blow.InCone(this->WayTo(at), row.angleCone, row.Radius());
        else
            hit = this->StrikeAround(at, row.Radius(), blow);
        if constexpr (requires { row.lifeStealPercent; })
            this->HealCaster(hit.damage * row.lifeStealPercent);
        if constexpr (requires { row.canRefreshCoolDown; })
            this->model.isAutoRefreshCoolDown |= row.canRefreshCoolDown && hit.hasCrit;
    }
};

using GroundSlamSkillAction = AreaStrikeSkillAction<GroundSlamSkillDataConfigItem>;
using HammerSlamSkillAction = AreaStrikeSkillAction<HammerSlamSkillDataConfigItem>;
using EnrageSkillAction = AreaStrikeSkillAction<EnrageSkillDataConfigItem>;
using SlamSkillAction = AreaStrikeSkillAction<SlamSkillDataConfigItem>;
using SwipeKickSkillAction = AreaStrikeSkillAction<SwipeKickSkillDataConfigItem>;

class CleaveSkillAction : public AreaStrikeSkillAction<CleaveSkillDataConfigItem>
{
    using AreaStrikeSkillAction::AreaStrikeSkillAction;
    void TriggerCastPointOperation(CancelToken token) override
    {
        Effects::ShowTowards("1027_vfx_skill1_effect", Caster().CenterPosition(), WayTo(TargetPosition()));
        AreaStrikeSkillAction::TriggerCastPointOperation(token);
    }
};

// Hits everybody around the caster. If the row says so, hits on bleeding targets are always critical.
class FlurryOfKnivesSkillAction : public SkillActionOf<FlurryOfKnivesSkillDataConfigItem>
{
    using SkillActionOf::SkillActionOf;
    void TriggerCastPointOperation(CancelToken) override
    {
        auto blow = Blow(row.damageByAttackPercent);
        if (row.canCritOnBleedEnemy)
            blow.critsOn = StatusEffectType::BleedAttack;
        StrikeAround(Caster().position, row.radiusAoe, blow);
    }
};

// The bats choose their targets in front of the caster at once, and bite them a moment later, wherever they are then.
class BatSwarmSkillAction : public SkillActionOf<BatSwarmSkillDataConfigItem>
{
    static constexpr int64_t UNTIL_BITE = 250;  // milliseconds

    using SkillActionOf::SkillActionOf;
    void TriggerCastPointOperation(CancelToken token) override { Swarm(token).Forget(); }
    Task<> Swarm(CancelToken token)
    {
        auto blow = Blow(row.damageByAttackPercent);
        Vec2 way = WayTo(TargetPosition());
        std::vector<UseRef<IInteractable>> foes;
        for (auto* collider : blow.FindInCone(Caster().position, way, row.angleCone, row.radiusAoe))
            if (auto* foe = collider->Object().Get<IInteractable>())
                foes.emplace_back(*foe);
        Effects::ShowTowards("1009_projectile_skill1", Caster().CenterPosition(), way);
        co_await Delay(UNTIL_BITE, token);

        float damage = 0;
        for (auto& foe : foes)
            if (foe && foe->CanGetAffected(Caster(), DamageSource::FromSkill))
            {
                bool bleeds =
                    static_cast<CharacterModel&>(foe->Model()).statusEffects.Has(StatusEffectType::BleedAttack);
                model.isAutoRefreshCoolDown |= row.canRefreshCoolDown && bleeds;
                damage += blow.At(*foe).damage;
            }
        HealCaster(damage * row.healingValueByAttackPercent);
    }
};

// Bites at the target's place, even if the cast is broken off or the caster dies.
class BloodyNightmareSkillAction : public SkillActionOf<BloodyNightmareSkillDataConfigItem>
{
    static constexpr int64_t UNTIL_BITE = 800;  // milliseconds

    using SkillActionOf::SkillActionOf;
    void TriggerCastPointOperation(CancelToken) override { Bite(TargetPosition()).Forget(); }
    Task<> Bite(Vec2 at)
    {
        Effects::Show("1009_projectile_skill2", at);
        co_await Delay(UNTIL_BITE, EntitiesManager::Instance().Life());
        HealCaster(Blow(row.damageByAttackPercent).InCircle(at, row.radiusAoe).damage *
                   row.healingValueByAttackPercent);
    }
};
}

SkillList AreaSkills()
{
    return {SKILL(GroundSlam), SKILL(HammerSlam),     SKILL(Enrage),   SKILL(Slam),           SKILL(SwipeKick),
            SKILL(Cleave),     SKILL(FlurryOfKnives), SKILL(BatSwarm), SKILL(BloodyNightmare)};
}
