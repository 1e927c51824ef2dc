#include "game/screens/map/FightMenu.h"

#include "engine/app/Time.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/presentation/Solo.h"

namespace
{
constexpr float CHANGE = 3;  // a second

bool IsABossFighting()
{
    auto* entities = EntitiesManager::Existing();
    return entities && std::ranges::any_of(
                           entities->EnemyModels(), [](auto& enemy)
                           { return enemy->GetEntityType() == EntityType::Boss && EnemyEntity::IsFighting(*enemy); });
}
}

void FightMenu::OnUpdate()
{
    float step = CHANGE * Time::UnscaledDelta();
    interactable = !Solo::IsPlaying();
    float goal = Solo::IsPlaying() ? 0 : thin < 1 && IsABossFighting() ? thin : 1;
    alpha = std::clamp(goal, alpha - step, alpha + step);
}
