#pragma once

#include "game/core/Messenger.h"
#include "game/entities/EntityModel.h"

// Sent while the body is still there. Handlers may keep the model.
struct EnemyDiedMessage
{
    std::shared_ptr<EntityModel> EnemyModel;
    float RespawnDelay = 0;

    bool IsEnemy() const { return EnemyModel->GetEntityType() == EntityType::Enemy; }
    bool IsBoss() const { return EnemyModel->GetEntityType() == EntityType::Boss; }
};
