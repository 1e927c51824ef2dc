#pragma once

#include "game/core/Messenger.h"
#include "game/core/Singleton.h"

struct DungeonGateData;
struct TeleportGateData;
struct EnemyDiedMessage;
struct GateEventTriggeredMessage;
struct QuestConfigItem;

// A play scene's map: what stands where. Each mode has its own; the scene stays behind its cover until the first heroes
// are there.
class MapManager : public SceneSingleton<MapManager>
{
public:
    virtual void HandleDataLoaded(CancelToken /*token*/) {}
    virtual void HandleEnemyDied(const EnemyDiedMessage&, CancelToken /*token*/) {}
    virtual void HandleGateEventTriggered(const GateEventTriggeredMessage& message);

    virtual std::vector<std::string> GetActiveMapAreaIds() const { return {}; }
    virtual bool CheckEnemyCanMoveToPosition(Vec2 /*position*/) const { return true; }
    virtual bool CanEnemyComeBackTo(Vec2 /*home*/) const { return true; }
    virtual bool IsLeftInPeace(Vec2 /*place*/) const { return false; }  // nobody comes back there for now

    // The story's quest must be possible, whatever the player did before.
    virtual void ProvideForStoryQuest(const QuestConfigItem& /*quest*/) {}

    // Where things are; nowhere, (0, 0), unless the mode has them.
    virtual Vec2 ChestPosition() const { return {}; }
    virtual Vec2 GetRestRandomHeroMoveToPosition(Vec2 start) const { return start; }
    virtual Vec2 GetPositionForQuestToTarget(const QuestConfigItem& /*quest*/) const { return {}; }
    virtual Vec2 GetFogGatePosition(const std::string& /*chunkId*/, const std::string& /*fogId*/) const { return {}; }
    virtual Vec2 GetSaveHeroPosition(const std::string& /*chunkId*/, const std::string& /*gateId*/) const { return {}; }
    virtual Vec2 GetBuildingPosition(const std::string& /*chunkId*/, const std::string& /*buildingId*/) const
    {
        return {};
    }
    virtual Vec2 GetTeleportPortalPosition(const std::string& /*chunkId*/, const std::string& /*portalId*/) const
    {
        return {};
    }

    // For the map's screens
    virtual std::vector<TeleportGateData> GetTeleportGatesData() const;
    virtual std::vector<DungeonGateData> GetDungeonGatesData() const;
    virtual bool HasInBasePortal() const { return false; }  // the two that lead home and back
    virtual bool HasOutBasePortal() const { return false; }
    virtual Vec2 InBasePortalPosition() const { return {}; }
    virtual Vec2 OutBasePortalPosition() const { return {}; }

protected:
    void RegisterInstance() final;

    bool hasSpawnedInitialHeroes = false;  // each mode says so, once they stand there

private:
    static Task<> WaitForInitialHeroesToBeSpawnedAsync(Ref<MapManager> map, CancelToken token);
};
