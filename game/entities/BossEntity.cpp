#include "game/entities/BossEntity.h"

#include "game/entities/CharacterAnimator.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/EntityMessages.h"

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
