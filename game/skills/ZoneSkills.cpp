/*
 * Lays a lasting zone at the caster in two steps. Land does what happens at once, a blow or mere
 * effects, and after a short wait LayZone takes a zone from the pool and sets it up. The shared
 * base keeps this order and remembers the zone, so that the next cast can end it. Each skill
 * supplies just the two steps.
 */
#include "game/config/HeroSkillTables.h"
#include "game/core/PoolManager.h"
#include "game/entities/AreaAffect.h"
#include "game/entities/Effects.h"
#include "game/skills/SkillLists.h"

// Skills that lay a protecting zone around the caster.
namespace
{
constexpr int64_t UNTIL_ZONE = 300;  // milliseconds after the cast has landed

template<class Row> class ZoneSkillAction : public SkillActionOf<Row>
{
    using SkillActionOf<Row>::SkillActionOf;
    void TriggerCastPointOperation(CancelToken) override
    {
        Land();
        Lay().Forget();
    }

    // The zone also comes when the cast is broken off, but not when the caster has died. A new zone replaces the
    // caster's last one.
    Task<> Lay()
    {
        co_await Delay(UNTIL_ZONE, this->CasterLife());
        // Empty on the first cast. If two casts are both still waiting, the later one finishes the
        // zone that the earlier one has just laid.
        if (_zone)
            _zone->Finish();
        _zone = LayZone();
    }

    virtual void Land() = 0;
    // Has to return a zone that is already initialised, for Lay only stores it.
    virtual AreaAffect& LayZone() = 0;

    // A pooled zone can end by itself long before the next cast, so this is a reference that can
    // be tested and not a plain pointer.
    UseRef<AreaAffect> _zone;

protected:
    // The object behind the key must carry a component of type Zone, since the result is
    // dereferenced at once. It appears where the caster stands after the wait, which may not be
    // where he cast.
    template<class Zone> Zone& Take(const std::string& key) const
    {
        return *Ref<Zone>(PoolManager::Take(key, this->Caster().position).template Get<Zone>());
    }
};

class BattleEndureSkillAction : public ZoneSkillAction<BattleEndureSkillDataConfigItem>
{
    using ZoneSkillAction::ZoneSkillAction;
    void Land() override
    {
        Effects::Show("1013_impact_effect_skill2", Caster().position);
        Blow(row.damageByAttackPercent).InCircle(Caster().position, row.radiusAoe);
    }
    AreaAffect& LayZone() override
    {
        auto& zone = Take<AreaAffect>("1013_damage_reduction_area");
        zone.InitAreaAffect(Caster(), row.increaseDamageReductionDuration,
                            {{StatusEffectType::DamageReductionNonDuration, row.increaseDamageReductionByPercent}});
        return zone;
    }
};

class GoddessAuraSkillAction : public ZoneSkillAction<GoddessAuraSkillDataConfigItem>
{
    using ZoneSkillAction::ZoneSkillAction;
    void Land() override
    {
        Effects::Show("1024_precast_vfx_aura_A", Caster().position);
        Effects::Show("1024_precast_vfx_aura_B", Caster().position);
    }
    AreaAffect& LayZone() override
    {
        StatusEffectModels protection;
        // Without a fixed reduction the list stays empty, so the aura gets no status effect at all
        // instead of one with the value 0.
        if (row.increaseFixedDamageReduction > 0)
            protection = {{StatusEffectType::FixedDamageReductionNonDuration, row.increaseFixedDamageReduction}};
        auto& aura = Take<GoddessAuraAreaAffect>("1024_aura_area");
        aura.InitGoddessAuraAreaAffect(Caster(), row.activeDuration, std::move(protection),
                                       {.damage = row.damageOneWaveByAttackPercent,
                                        .healing = row.healingOneWaveByAttackByPercent,
                                        .radius = row.radiusAoe});
        return aura;
    }
};
}

SkillList ZoneSkills()
{
    return {SKILL(BattleEndure), SKILL(GoddessAura)};
}
