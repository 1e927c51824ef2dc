#pragma once

#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"
#include "game/core/ResourceSource.h"
#include "game/core/Singleton.h"

struct EnemyDiedMessage;
struct EquipmentData;
struct ObjectDestroyedMessage;
class EnemyModel;

// Drops of the fallen and the felled. They show where those stood, and are the player's as soon as their picture has
// landed. Each mode has its own; this one gives nothing.
class GameResourceManager : public SceneSingleton<GameResourceManager>
{
public:
    virtual void HandleEnemyDied(const EnemyDiedMessage&, CancelToken /*token*/) {}
    virtual void HandleObjectDestroyed(const ObjectDestroyedMessage&, CancelToken /*token*/) {}

    // Players above a zone's level, or far below it, learn less there: a tenth for each level.
    static ResourceData CalculatorExpResource(const ResourceData& experience, int32_t zoneLevel);

    // An item as zones of that level drop it; none where none drop.
    static std::optional<EquipmentData> CreateNewEquipmentData(int32_t zoneLevel);

protected:
    using Rewards = std::vector<ResourceData>;

    // Gives the player all of them, and shows a picture of the first. `earnSourceId` says from whom they are.
    void SpawnRewardResourceVisual(Rewards rewards, Vec2 position, std::string earnSourceId,
                                   ResourceEarnSourceType source = ResourceEarnSourceType::Gameplay);
    void SpawnExpVisual(const EnemyModel& fallen);
    void DropEquipment(const EnemyModel& fallen);
    virtual void SpawnRewardEquipmentVisual(const EquipmentData& equipment, Vec2 position);

private:
    Task<> HoldUp(EquipmentData equipment);
};

// The valley's.
class WorldGameResourceManager : public GameResourceManager
{
public:
    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;
    void HandleObjectDestroyed(const ObjectDestroyedMessage& message, CancelToken token) override;
};
