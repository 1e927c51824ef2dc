#pragma once

#include "engine/base/Enum.h"

ENUM(EntityType, Hero = 0, Enemy, Boss, ObjectTree, ObjectCrystal)

// The state of anything that stands on the battlefield.
class EntityModel
{
public:
    explicit EntityModel(EntityType type) : _entityType(type) {}
    virtual ~EntityModel() = default;

    EntityType GetEntityType() const { return _entityType; }

private:
    EntityType _entityType;
};
