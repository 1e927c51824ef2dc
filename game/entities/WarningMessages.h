/*
 * Declares the message that tells whether a warning about a chest or an enemy target is shown.
 */
#pragma once

#include "engine/objects/SceneObject.h"
#include "game/core/Messenger.h"

class EntityModel;

ENUM(ObjectWarningType, Chest = 0, EnemyTarget)

struct ObjectWarningUpdatedMessage
{
    ::ObjectWarningType ObjectWarningType;
    Ref<Transform> ObjectTransform;
    std::shared_ptr<EntityModel> ObjectEntityModel;  // may be empty
    bool IsShown;
};
