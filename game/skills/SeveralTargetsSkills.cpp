/*
 * Hits a limited number of enemies with one cast, by a direct blow on each or by one projectile
 * for each. The shared base gathers the foes at the moment of the cast-point operation, so the
 * list fits where everybody stands then and not where they stood when the cast began. The limit
 * comes from the skill's row, except for MultiShot, which passes a fixed two.
 */
#include "game/config/HeroSkillTables.h"
#include "game/entities/Effects.h"
#include "game/skills/SkillLists.h"

// Skills that hit several enemies at once, each one separately.
namespace
{
template<class Row> class SeveralTargetsSkillAction : public SkillActionOf<Row>
{
protected:
    using SkillActionOf<Row>::SkillActionOf;

    // The target, followed by other enemies within reach.
    std::vector<IInteractable*> FoesInReach(int32_t limit) const
    {
        std::vector<IInteractable*> foes;
        if (limit > 0 && this->Target())
            foes.push_back(this->Target());
        // The signed cast keeps a limit of zero or less from admitting anybody. The search keeps
        // the target from being hit twice: with limit 3, target A and B, A, C, D around, the
        // result is A, B, C.
        for (auto* foe : this->FoesAround(this->CastRange()))
            if (int32_t(foes.size()) < limit && std::ranges::find(foes, foe) == foes.end())
                foes.push_back(foe);
        return foes;
    }
    // Only skills that call this need damageByAttackPercent in their row, because a member of a
    // template is compiled only when it is used.
    void ShootAtEach(const std::string& key, int32_t limit) const
    {
        for (auto* foe : FoesInReach(limit))
            Projectile::Launch(this->ShotAt(foe, key, this->row.damageByAttackPercent));
    }
};

class LightningBoltSkillAction : public SeveralTargetsSkillAction<LightningBoltSkillDataConfigItem>
{
    using SeveralTargetsSkillAction::SeveralTargetsSkillAction;
    void TriggerCastPointOperation(CancelToken) override
    {
        for (auto* foe : FoesInReach(row.maxTarget))
        {
            Effects::Show("1019_projectile_skill1", foe->Position());
            Blow(row.damageOneLightningByAttackPercent).At(*foe);
        }
    }
};

class MultiShotSkillAction : public SeveralTargetsSkillAction<MultiShotSkillDataConfigItem>
{
    using SeveralTargetsSkillAction::SeveralTargetsSkillAction;
    Task<> ExecuteActionAsync(CancelToken token) override { return Play(SkillActionPhase::Cast, token); }
    void TriggerCastPointOperation(CancelToken) override
    {
        PlaySoundSkill();
        ShootAtEach("1005_projectile", 2);
    }
};

class PoisonousFlaskSkillAction : public SeveralTargetsSkillAction<PoisonousFlaskSkillDataConfigItem>
{
    using SeveralTargetsSkillAction::SeveralTargetsSkillAction;
    void TriggerCastPointOperation(CancelToken) override { ShootAtEach("1020_projectile_skill1", row.maxProjectile); }
};
}

SkillList SeveralTargetsSkills()
{
    return {SKILL(LightningBolt), SKILL(MultiShot), SKILL(PoisonousFlask)};
}
