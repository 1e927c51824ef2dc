#include "game/gameplay/HeroesTargets.h"

#include "game/entities/BossEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/TeamConstant.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/skills/SkillModel.h"

namespace
{
constexpr float LONGEST_WAY = 12;  // units that a hero walks to a fight

// Whether the target is an enemy who has struck a hero and can strike again from where it stands, even if only by a
// skill.
bool IsAttacking(const IInteractable& target)
{
    if (!target.Model().IsEnemyOrBoss())  // trees don't attack
        return false;
    auto& model = static_cast<const CharacterModel&>(target.Model());
    auto* struck = model.currentAttackedTarget.Get();
    float range = model.GetTotalStatValue(StatType::AttackRange);
    for (auto& skill : model.SkillModels())
        range = std::max(range, skill->row->castRange);
    return struck && !struck->IsDead() && SquaredDistance(struck->Model().position, model.position) <= range * range;
}
}

void HeroesTargets::Watch(EntityTargetDetector& smallBound, EntityTargetDetector& largeBound)
{
    Watch(smallBound, _smallBoundDetectedTargets);
    Watch(largeBound, _largeBoundDetectedTargets);
}

void HeroesTargets::Watch(EntityTargetDetector& detector, Targets& targets)
{
    detector.UpdateDetectRange(0);
    detector.TargetEnteredAction = [this, &targets](IInteractable& target) { OnTargetEntered(targets, target); };
    detector.TargetExitedAction = [this, &targets](IInteractable& target) { OnTargetExited(targets, target); };
}

// Whether a hero cares about a newcomer. A hero who was taunted has no choice. Only ranged heroes care about targets
// that are far away.
bool HeroesTargets::Minds(const HeroModel& hero, const Targets& targets) const
{
    return hero.CanUpdateTargetedTarget() && (&targets == &_smallBoundDetectedTargets || hero.IsRangedAttack());
}

// Heroes who work on a tree leave it for an enemy, and ranged heroes leave a target far away for one that comes near.
// Otherwise each half of the team would have a fight of its own.
void HeroesTargets::OnTargetEntered(Targets& targets, IInteractable& target)
{
    if (std::ranges::find(targets, &target) == targets.end())
        targets.emplace_back(target);
    for (auto* entity : EntitiesManager::Instance().Heroes())
    {
        auto& hero = entity->Hero();
        auto* now = hero.currentTargetedTarget.Get();
        bool isFar = &targets == &_smallBoundDetectedTargets && std::ranges::find(targets, now) == targets.end();
        if (!Minds(hero, targets) || (now && now->Model().IsEnemyOrBoss() && !isFar))
            continue;
        if (auto* best = GetHeroClosestTarget(hero, targets); best && (!now || best->Model().IsEnemyOrBoss()))
            hero.currentTargetedTarget = best;
    }
}

void HeroesTargets::OnTargetExited(Targets& targets, IInteractable& target)
{
    std::erase(targets, &target);
    for (auto* entity : EntitiesManager::Instance().Heroes())
        if (auto& hero = entity->Hero(); hero.CanUpdateTargetedTarget() && hero.currentTargetedTarget == &target)
            hero.currentTargetedTarget = Choose(hero);
}

void HeroesTargets::UpdateAllHeroesTargets()
{
    for (auto* entity : EntitiesManager::Instance().Heroes())
        if (auto& hero = entity->Hero(); hero.CanUpdateTargetedTarget())
            hero.currentTargetedTarget = Choose(hero);
}

// Who works leaves his tree only for a fight, not for another tree.
void HeroesTargets::UpdateNewSpawnedHeroTargets()
{
    for (auto* entity : EntitiesManager::Instance().Heroes())
    {
        auto& hero = entity->Hero();
        auto* now = hero.currentTargetedTarget.Get();
        bool isBusy = now && !BossEntity::IsCalm(now->Model()) && IsWithinReach(hero, now->Model());
        if (!hero.CanUpdateTargetedTarget() || (isBusy && now->Model().IsEnemyOrBoss()))
            continue;
        if (auto* best = Choose(hero); !isBusy || (best && best->Model().IsEnemyOrBoss()))
            hero.currentTargetedTarget = best;
    }
}

// No hero stands still or goes on working while an enemy strikes one of the team, even from far away.
IInteractable* HeroesTargets::Choose(const HeroModel& hero) const
{
    auto* near = GetHeroClosestTarget(hero, _smallBoundDetectedTargets);
    if (near && near->Model().IsEnemyOrBoss())
        return near;
    auto* far = GetHeroClosestTarget(hero, _largeBoundDetectedTargets, !hero.IsRangedAttack());
    return near && !(far && far->Model().IsEnemyOrBoss()) ? near : far;
}

// Skips the dead: a dying target leaves the two circles one after the other.
IInteractable* HeroesTargets::GetHeroClosestTarget(const HeroModel& hero, const Targets& targets,
                                                   bool isOnlyForAttackers)
{
    IInteractable* best = nullptr;
    float least = 0;
    for (auto& seen : targets)
    {
        auto* target = seen.Get();
        if (!target || !target->Object().IsActive() || target->IsDead() ||
            (isOnlyForAttackers && !IsAttacking(*target)) || BossEntity::IsCalm(target->Model()))
            continue;
        auto& model = target->Model();
        Vec2 edge = model.GetEdgePoint((hero.position - model.position).Normalized());
        float distance = SquaredDistance(edge, hero.position);
        int32_t ahead = best ? model.detectedPriority - best->Model().detectedPriority : 1;
        if ((ahead > 0 || (ahead == 0 && distance < least)) && IsWithinReach(hero, model))
        {
            best = target;
            least = distance;
        }
    }
    return best;
}

bool HeroesTargets::IsWithinReach(const HeroModel& hero, const EntityModel& target)
{
    if (MapFog::IsHidden(target.position))
        return false;
    float range = target.IsObject() ? Constant::HEROES_INTERACT_OBJECTS_DISTANCE  // archers don't shoot at trees
                                    : hero.GetTotalStatValue(StatType::AttackRange);
    return SquaredDistance(hero.position, target.position) <= range * range ||
           !NavigationManager::FindPath(hero.position, target.position, LONGEST_WAY).empty();
}
