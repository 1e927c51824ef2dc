#pragma once

#include "game/core/Messenger.h"
#include "game/entities/EntityModel.h"

// Handlers must not keep the model after they return.
struct EnemyDiedMessage
{
    std::shared_ptr<EntityModel> EnemyModel;
    float RespawnDelay = 0;

    bool IsEnemy() const { return EnemyModel->GetEntityType() == EntityType::Enemy; }
    bool IsBoss() const { return EnemyModel->GetEntityType() == EntityType::Boss; }
};
