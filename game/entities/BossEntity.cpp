#include "game/entities/BossEntity.h"

#include "game/core/LocalizationUtils.h"
#include "game/entities/CharacterAnimator.h"
#include "game/entities/Effects.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/EntityMessages.h"
#include "game/ui/ToastManager.h"

namespace
{
constexpr float MEETING_DISTANCE = 7;  // where both are on the screen
}

void BossEntity::OnBuilt()
{
    EnemyEntity::OnBuilt();
    _hasMetTeam = false;
}

void BossEntity::SetActive(bool isActive)
{
    EnemyEntity::SetActive(isActive);
    _hasMetTeam &= isActive;
}

void BossEntity::UpdateClosestTarget()
{
    EnemyEntity::UpdateClosestTarget();
    auto* target = Enemy().currentTargetedTarget.Get();
    if (target && IsWithin(MEETING_DISTANCE, *target) && !std::exchange(_hasMetTeam, true) && !Enemy().IsHeroBoss())
    {
        Effects::ShowAndPlay("boss_entrance", Position());
        if (auto* toasts = ToastManager::Existing())
        {
            toasts->Show(LocalizationUtils::GetEnemyLocalized(Enemy().entityId), ToastVisualType::Map);
            toasts->Show(LocalizationUtils::GetEnemyLocalized(Enemy().entityId + "_description"));
        }
    }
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
