#pragma once

#include "engine/objects/SceneObject.h"
#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"
#include "game/entities/EntityModel.h"

// Sent while the body is still there. Handlers may keep the models, but not the transforms.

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

struct ResourceDropHoldMessage
{
    ::ResourceData ResourceData;
    Vec2 InitPosition;
    std::string EntityIdSource;
};
