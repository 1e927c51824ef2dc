/*
 * Holds the state of a tree or crystal: constant settings copied from ObjectModelData at
 * construction, and the one number declared here that changes, its health. A model begins with
 * full health, loses it through DebuffHp and counts as dead at 0; nothing here gives health back.
 */
#pragma once

#include "engine/base/Event.h"
#include "game/core/ResourceData.h"
#include "game/entities/CharacterModel.h"

ENUM(ObjectType, Tree = 0, Crystal)

// The numbers of a tree or a crystal.
struct ObjectModelData
{
    int32_t detectedPriority = 0;
    float maxHp = 0;
    float respawnDelay = 0;
    ResourceData destroyedResourceData;
};

// A tree to chop or a crystal to mine.
class ObjectModel : public EntityModel, public std::enable_shared_from_this<ObjectModel>
{
public:
    ObjectModel(uint32_t uid, std::string id, bool respawnable, ObjectType type, const ObjectModelData& data)
        : EntityModel(type == ObjectType::Tree ? EntityType::ObjectTree : EntityType::ObjectCrystal, uid, std::move(id),
                      data.detectedPriority),
          objectType(type), markRespawnable(respawnable), respawnDelay(data.respawnDelay), maxHp(data.maxHp),
          destroyedResourceData(data.destroyedResourceData), _currentHp(data.maxHp)
    {
    }

    const ObjectType objectType;
    const bool markRespawnable;
    const float respawnDelay, maxHp;
    const ResourceData destroyedResourceData;

    bool IsDead() const override { return _currentHp <= 0; }
    float CurrentHp() const { return _currentHp; }

    // Takes off at most what is left, and nothing for negative damage: 7 from 5 leaves 0, not -2.
    void DebuffHp(const DamageInfo& hit) { _currentHp -= std::min(std::max(hit.damage, 0.0f), _currentHp); }

private:
    float _currentHp;
};
