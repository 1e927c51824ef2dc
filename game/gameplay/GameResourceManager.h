#pragma once

#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"
#include "game/core/ResourceSource.h"
#include "game/core/Singleton.h"

struct EquipmentData;
class EnemyModel;
class ObjectModel;

// What enemies, trees and crystals leave behind. A drop appears where its owner stood, and belongs to the player as
// soon as its picture has landed. Each mode has its own manager; this one gives nothing.
class GameResourceManager : public SceneSingleton<GameResourceManager>
{
public:
    virtual void HandleEnemyDied(const EnemyModel& /*fallen*/) {}
    virtual void HandleObjectDestroyed(const ObjectModel& /*felled*/) {}

    // Players above a zone's level, or far below it, gain less experience there: a tenth less for each level.
    static ResourceData CalculatorExpResource(const ResourceData& experience, int32_t zoneLevel);

    // Equipment as zones of that level drop it; none where the tables have none.
    static std::optional<EquipmentData> CreateNewEquipmentData(int32_t zoneLevel);

protected:
    using Rewards = std::vector<ResourceData>;

    // Gives the player all rewards, and shows a picture of the first. `earnSourceId` names the enemy or thing that left
    // them.
    void SpawnRewardResourceVisual(Rewards rewards, Vec2 position, std::string earnSourceId,
                                   ResourceEarnSourceType source = ResourceEarnSourceType::Gameplay);
    void SpawnExpVisual(const EnemyModel& fallen);
    void DropEquipment(const EnemyModel& fallen);
    virtual void SpawnRewardEquipmentVisual(const EquipmentData& equipment, Vec2 position);
};

// Drops in the valley.
class WorldGameResourceManager : public GameResourceManager
{
public:
    void HandleEnemyDied(const EnemyModel& fallen) override;
    void HandleObjectDestroyed(const ObjectModel& felled) override;
};
