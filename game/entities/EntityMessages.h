#pragma once

#include "engine/objects/SceneObject.h"
#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"
#include "game/entities/EntityModel.h"

// A handler may use the models and transforms in these only while it runs.

struct EnemyDiedMessage
{
    std::shared_ptr<EntityModel> EnemyModel;
    float RespawnDelay = 0;

    bool IsEnemy() const { return EnemyModel->GetEntityType() == EntityType::Enemy; }
    bool IsBoss() const { return EnemyModel->GetEntityType() == EntityType::Boss; }
};

struct HeroDiedMessage
{
    std::shared_ptr<EntityModel> HeroModel;
    Ref<Transform> HeroTransform;
    float RespawnDelay = 0;
};

struct ObjectDestroyedMessage
{
    std::shared_ptr<EntityModel> ObjectModel;
    float RespawnDelay = 0;
};

ENUM(ObjectWarningType, Chest = 0, EnemyTarget)

struct ObjectWarningUpdatedMessage
{
    ::ObjectWarningType ObjectWarningType;
    Ref<Transform> ObjectTransform;
    std::shared_ptr<EntityModel> ObjectEntityModel;  // may be empty
    bool IsShown;
};

struct ResourceDropHoldMessage
{
    ::ResourceData ResourceData;
    Vec2 InitPosition;
    std::string EntityIdSource;
};
