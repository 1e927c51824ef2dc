/*
 * Heals or revives the allies of whoever casts, whether that is a player's hero or a hero fighting
 * as a boss. The models decide when a skill is ready, by looking for hurt or dead allies; the
 * actions then choose the receivers at the cast point. Most healing actions differ only in that
 * choice and share the selection and the healing of HealingSkillAction. The choice is made afresh
 * at the cast point, since the side may have changed after the skill was found ready.
 */
#include "engine/base/Random.h"
#include "game/config/HeroSkillTables.h"
#include "game/entities/CharacterEntity.h"
#include "game/entities/Effects.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/skills/SkillLists.h"

// Skills that heal the caster's side, cleanse it, and bring back its dead.
namespace
{
using Allies = std::vector<CharacterEntity*>;

// The player's heroes, or with `isHeroBoss` the heroes who fight as bosses.
Allies SideOf(bool isHeroBoss)
{
    auto& roster = EntitiesManager::Instance();
    if (!isHeroBoss)
        return {roster.Heroes().begin(), roster.Heroes().end()};
    // The first hero boss found stands for the whole side. Without one the side is empty, so a
    // healing skill is not ready.
    for (auto& enemy : roster.EnemyModels())
        if (enemy->IsHeroBoss())
            return roster.AlliesOf(*enemy);
    return {};
}

bool IsHurt(const CharacterEntity* hero)
{
    return hero->Model().IsHurt();
}

// The skill is only ready when somebody on the caster's side is hurt.
class HealingSkillModel : public SkillModel
{
public:
    using SkillModel::SkillModel;
    // A model is told only which side it is on, not who casts, so it asks SideOf; the actions know
    // their caster and ask AlliesOf.
    bool IsReady(bool isHeroBoss) const override
    {
        return SkillModel::IsReady(isHeroBoss) && std::ranges::any_of(SideOf(isHeroBoss), IsHurt);
    }
};

// For skills that are played as a basic attack; their actions call PlayAsAttack to match.
class HealingAttackModel : public HealingSkillModel
{
public:
    using HealingSkillModel::HealingSkillModel;
    bool IsCastAsAttack() const override { return true; }
};

// Not ready for a caster who is alone: she would heal herself for ever instead of fighting.
class HealingOrbSkillModel : public HealingAttackModel
{
public:
    using HealingAttackModel::HealingAttackModel;
    bool IsReady(bool isHeroBoss) const override
    {
        // The inherited check still asks for somebody hurt. The size counts the caster too, so
        // more than 1 means at least one companion.
        return HealingAttackModel::IsReady(isHeroBoss) && SideOf(isHeroBoss).size() > 1;
    }
};

// A skill picks its receivers with Side, WeakestFirst or InjuredOnly and hands them to Heal, or
// lets HealAround pick them by place. An action that needs another readiness rule replaces Model.
template<class Row> class HealingSkillAction : public SkillActionOf<Row>
{
public:
    using Model = HealingSkillModel;

protected:
    using SkillActionOf<Row>::SkillActionOf;

    Allies Side() const { return EntitiesManager::Instance().AlliesOf(this->Caster()); }
    Allies WeakestFirst() const
    {
        auto allies = Side();
        // Sorted by the share of life left, not by points: 50 of 200 comes before 40 of 100. Equal
        // shares keep their order in the roster.
        std::ranges::stable_sort(allies, {},
                                 [](auto* ally) { return ally->Model().CurrentHp() / ally->Model().MaxHp(); });
        return allies;
    }
    Allies InjuredOnly() const  // the weakest first
    {
        auto allies = WeakestFirst();
        std::erase_if(allies, std::not_fn(IsHurt));
        return allies;
    }
    // A limit of 0 or less means no limit, so a table row with 0 receivers heals the whole list.
    void Heal(const Allies& allies, int32_t atMost = ALL) const
    {
        this->Affect(allies, this->model.buffStatusEffectModels, atMost > 0 ? atMost : ALL);
    }
    void HealAround(Vec2 centre, const std::string& effect) const
    {
        // Starts from the allies and keeps those whose object owns a touched collider. So an ally
        // with several colliders is healed once, and others on the same layers are left out.
        auto allies = Side();
        auto touched = Physics2D::OverlapCircle(centre, this->row.radiusAoe, this->TargetLayers());
        std::erase_if(allies,
                      [&](auto* ally)
                      {
                          return std::ranges::none_of(touched, [&](auto* collider)
                                                      { return &collider->Object() == &ally->Object(); });
                      });
        Heal(allies);
        Effects::Show(effect, centre);
    }

    static constexpr int32_t ALL = std::numeric_limits<int32_t>::max();
};

class HealingHandSkillAction : public HealingSkillAction<HealingHandSkillDataConfigItem>
{
    using HealingSkillAction::HealingSkillAction;
    // If nobody is hurt any more at the cast point, the list is empty and no one is healed.
    void TriggerCastPointOperation(CancelToken) override { Heal(InjuredOnly(), 1); }
};

class NatureBlessingSkillAction : public HealingSkillAction<NatureBlessingSkillDataConfigItem>
{
    using HealingSkillAction::HealingSkillAction;
    void TriggerCastPointOperation(CancelToken) override { Heal(Side()); }
};

class HealingMagicSkillAction : public HealingSkillAction<HealingMagicSkillDataConfigItem>
{
    using HealingSkillAction::HealingSkillAction;
    // Unhurt allies stay in the list, behind the hurt ones, and can fill the remaining places.
    void TriggerCastPointOperation(CancelToken) override { Heal(WeakestFirst(), row.maxReceivers); }
};

// Replaces the basic attack, and plays no skill sound.
class HealingOrbSkillAction : public HealingSkillAction<HealingOrbSkillDataConfigItem>
{
public:
    using Model = HealingOrbSkillModel;

private:
    using HealingSkillAction::HealingSkillAction;
    Task<> ExecuteActionAsync(CancelToken token) override { return PlayAsAttack(token); }
    void TriggerCastPointOperation(CancelToken) override
    {
        // A rate of 0.3 heals the larger number in about 30 of 100 casts, a rate of 1 in all of
        // them. Otherwise only the weakest is healed.
        bool isGenerous = Random::Range(0.0f, 1.0f) <= row.rateNumberHeroHealing;
        Heal(InjuredOnly(), isGenerous ? row.numberHeroHealing : 1);
    }
};

// A basic attack that heals as well.
class KitsuneBlessSkillAction : public HealingSkillAction<KitsuneBlessSkillDataConfigItem>
{
public:
    using Model = HealingAttackModel;

private:
    using HealingSkillAction::HealingSkillAction;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        PlaySoundSkill();
        return PlayAsAttack(token);
    }
    void TriggerCastPointOperation(CancelToken) override
    {
        // The target may be gone by now; then the shot is left out, but the healing still takes
        // place.
        if (Target())
        {
            auto shot = ShotAt(Target(), "1012_projectile", 1);
            shot.distance = CastRange();
            // The shot takes the place of a basic attack, so its damage is marked as coming from
            // one.
            shot.source = DamageSource::FromAttack;
            Projectile::Launch(shot);
        }
        Heal(InjuredOnly(), row.maxReceivers);
    }
};

class PraySkillAction : public HealingSkillAction<PraySkillDataConfigItem>
{
    using HealingSkillAction::HealingSkillAction;
    void TriggerCastPointOperation(CancelToken) override
    {
        // The circle lies around the weakest ally, who may be unhurt if everybody is. The check
        // for an empty side must come before front.
        if (auto allies = WeakestFirst(); !allies.empty())
            HealAround(allies.front()->Position(), "1022_vfx_skill1");
    }
};

class PurificationSkillAction : public HealingSkillAction<PurificationSkillDataConfigItem>
{
    using HealingSkillAction::HealingSkillAction;
    void TriggerCastPointOperation(CancelToken) override { HealAround(Caster().position, "1022_vfx_skill2"); }
};

// The skill is only ready when somebody on the caster's side has died.
class KitsuneReincarnationSkillModel : public SkillModel
{
public:
    using SkillModel::SkillModel;
    bool IsReady(bool isHeroBoss) const override
    {
        // The roster's flag asks for the player's side, the opposite of isHeroBoss, hence the
        // negation here and in the action.
        return SkillModel::IsReady(isHeroBoss) &&
               !EntitiesManager::Instance().GetSkillHeroModelsDied(!isHeroBoss).empty();
    }
};
class KitsuneReincarnationSkillAction : public SkillActionOf<KitsuneReincarnationSkillDataConfigItem>
{
public:
    using Model = KitsuneReincarnationSkillModel;

private:
    using SkillActionOf::SkillActionOf;
    void TriggerCastPointOperation(CancelToken) override
    {
        auto fallen = EntitiesManager::Instance().GetSkillHeroModelsDied(!Caster().IsHeroBoss());
        // Taken from the end of the list: of A, B and C with 2 receivers, C and B come back. A
        // negative count is raised to 0 because take must not get one; unlike in Heal, 0 means
        // nobody.
        for (auto& hero : fallen | std::views::reverse | std::views::take(std::max(row.maxReceivers, 0)))
            Revive(hero).Forget();
    }
    // The friend also comes back if the caster falls meanwhile, but never to a side that is beaten.
    Task<> Revive(std::shared_ptr<CharacterModel> hero)
    {
        auto& roster = EntitiesManager::Instance();
        Effects::Show("1012_revive_skill2", hero->position);
        co_await Delay(300, roster.Life());
        // Checked after the 300 milliseconds, because the last ally may have fallen during the
        // wait.
        if (!roster.AlliesOf(Caster()).empty())
            roster.RespawnDiedHeroInstantly(!Caster().IsHeroBoss(), hero->entityId, row.receivedMaxHpPercent);
    }
};
}

// The classes above are local to this source, so the rest of the game reaches them through this
// list.
SkillList HealingSkills()
{
    return {SKILL(HealingHand),  SKILL(NatureBlessing), SKILL(HealingMagic), SKILL(HealingOrb),
            SKILL(KitsuneBless), SKILL(Pray),           SKILL(Purification), SKILL(KitsuneReincarnation)};
}
