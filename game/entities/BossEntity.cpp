#include "game/entities/BossEntity.h"

#include "engine/app/Time.h"
#include "game/core/LocalizationUtils.h"
#include "game/entities/CharacterAnimator.h"
#include "game/entities/CustomNavigationAgent.h"
#include "game/entities/Effects.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/HeroEntity.h"
#include "game/quests/QuestManager.h"
#include "game/ui/ToastManager.h"

namespace
{
constexpr float MEETING_DISTANCE = 7;  // where both are on the screen

// He hides whoever stands as near as that behind him.
constexpr float HALF_WIDTH = 2, SHARE_OF_HEIGHT = 0.8f;
constexpr float ROOM = 0.4f;   // between him and them, once he is past
constexpr float PATIENCE = 1;  // seconds
}

void BossEntity::OnBuilt()
{
    EnemyEntity::OnBuilt();
    _hasMetTeam = _hasWarnedTeam = false;
}

void BossEntity::SetActive(bool isActive)
{
    EnemyEntity::SetActive(isActive);
    _hasMetTeam &= isActive;
    _hasWarnedTeam &= isActive;
}

void BossEntity::UpdateClosestTarget()
{
    EnemyEntity::UpdateClosestTarget();
    auto* target = Enemy().currentTargetedTarget.Get();
    if (target && IsWithin(MEETING_DISTANCE, *target) && !std::exchange(_hasMetTeam, true) && !Enemy().IsHeroBoss())
    {
        Effects::ShowAndPlay("boss_entrance", Position());
        if (auto* toasts = ToastManager::Existing())
            toasts->Show(LocalizationUtils::GetEnemyLocalized(Enemy().entityId), ToastVisualType::Map);
    }
}

// What to do about his marks is said while the first one fills.
void BossEntity::OnActing(const BattleAction& action)
{
    if (action.IsBasicAttack() || Enemy().IsHeroBoss() || std::exchange(_hasWarnedTeam, true))
        return;
    if (auto* toasts = ToastManager::Existing())
        toasts->Show(LocalizationUtils::GetEnemyLocalized(Enemy().entityId + "_description"), ToastVisualType::Hint);
}

// A giant hides who fights behind him: so he goes up past them first. But nobody keeps him from striking for long.
bool BossEntity::GoesBehindTeam()
{
    Vec2 goal = Enemy().position;
    float least = _goingBehind > 0 ? -ROOM : 0;
    for (auto* hero : EntitiesManager::Instance().Heroes())
        if (Vec2 way = hero->Position() - Enemy().position;
            way.y > least && way.y < SHARE_OF_HEIGHT * Enemy().height && std::abs(way.x) < HALF_WIDTH)
            goal.y = std::max(goal.y, hero->Position().y + ROOM);
    if (goal != Enemy().position && _goingBehind < PATIENCE && !Enemy().IsHeroBoss() && _agent->SetDestination(goal))
    {
        _goingBehind += Time::Delta();
        return true;
    }
    _goingBehind = 0;
    return false;
}

std::string_view BossEntity::Explosion() const
{
    bool isLast = !lastExplosion.empty() && Singleton::Of<QuestManager>().IsStoryAtItsLastQuest();
    return isLast ? lastExplosion : EnemyEntity::Explosion();
}

bool BossEntity::CanReceive(StatusEffectType type) const
{
    return Constant::CanBossReceiveStatusEffect(type);
}

void GoldenMimicBossEntity::OnBuilt()
{
    BossEntity::OnBuilt();
    _onHealthChanged = Enemy().HealthChangedEvent.Add(
        [this](float, DamageSource)
        {
            Messenger::Publish(
                ResourceDropHoldMessage{{ResourceType::Gold, 0, Constant::VALUE_GOLD_DROP_ON_GOLDEN_GET_HIT},
                                        Enemy().position,
                                        Enemy().entityId});
        });
}

void GoldenMimicBossEntity::GetHit(const DamageInfo& hit, Vec2 direction)
{
    DamageInfo one = hit;
    one.damage = 1;
    BossEntity::GetHit(one, direction);
}

bool GoldenMimicBossEntity::CanReceive(StatusEffectType type) const
{
    return Constant::CanBossGoldenReceiveStatusEffect(type);
}

void HeroBossEntity::OnBuilt()
{
    BossEntity::OnBuilt();
    Animator().SetOutlined(true);
}

Vec2 HeroBossEntity::Size() const
{
    return Constant::HERO_BOSS_SCALE;
}
