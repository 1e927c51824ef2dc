#include "game/screens/map/FightMenu.h"

#include "engine/app/Time.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"

namespace
{
constexpr float THIN = 0.35f, CHANGE = 3;  // alpha during a boss fight, and the change of alpha a second

// He may lose sight of the team for a moment. The fight is over when he is beaten, or whole again.
bool IsABossFighting()
{
    auto* entities = EntitiesManager::Existing();
    auto isFighting = [](auto& enemy)
    {
        return enemy->GetEntityType() == EntityType::Boss && enemy->isActive &&
               (enemy->IsHurt() || EnemyEntity::IsFighting(*enemy));
    };
    return entities && std::ranges::any_of(entities->EnemyModels(), isFighting);
}
}

void FightMenu::OnUpdate()
{
    float step = CHANGE * Time::UnscaledDelta();
    alpha = IsABossFighting() ? std::max(alpha - step, THIN) : std::min(alpha + step, 1.0f);
}
