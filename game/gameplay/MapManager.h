#pragma once

#include "game/core/Messenger.h"
#include "game/core/Singleton.h"

struct DungeonGateData;
struct TeleportGateData;
struct GateEventTriggeredMessage;
struct QuestConfigItem;
class EnemyModel;

// A play scene's map: what stands where. Each mode has its own manager. The scene stays covered until the first heroes
// are there.
class MapManager : public SceneSingleton<MapManager>
{
public:
    virtual void HandleDataLoaded() {}
    virtual void HandleEnemyDied(const EnemyModel& /*fallen*/) {}
    virtual void HandleGateEventTriggered(const GateEventTriggeredMessage& message);

    virtual std::vector<std::string> GetActiveMapAreaIds() const { return {}; }
    virtual bool IsInCamp(Vec2 /*place*/) const { return false; }  // there the team rests, and no enemy goes
    virtual bool CanRestAt(Vec2 /*place*/) const { return false; }
    virtual bool CanStrollTo(Vec2 /*place*/) const { return true; }  // an enemy at rest
    virtual bool CanEnemyComeBackTo(Vec2 /*home*/) const { return true; }
    virtual bool IsLeftInPeace(Vec2 /*place*/) const { return false; }  // no enemy respawns there for now

    // Makes sure that the story's quest can be done, whatever the player did before.
    virtual void ProvideForStoryQuest(const QuestConfigItem& /*quest*/) {}

    // Where things are; (0, 0) when the mode has none.
    virtual Vec2 ChestPosition() const { return {}; }
    virtual Vec2 GetRestRandomHeroMoveToPosition(Vec2 start) const { return start; }
    virtual Vec2 NextOnTheWay(Vec2 /*from*/, Vec2 to) const { return to; }  // or just behind the next pass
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

    // For the map's windows
    virtual std::vector<TeleportGateData> GetTeleportGatesData() const;
    virtual std::vector<DungeonGateData> GetDungeonGatesData() const;
    virtual bool HasInBasePortal() const { return false; }  // the portal in the village, and below the one outside
    virtual bool HasOutBasePortal() const { return false; }
    virtual Vec2 InBasePortalPosition() const { return {}; }
    virtual Vec2 OutBasePortalPosition() const { return {}; }

protected:
    void RegisterInstance() final;
    Task<> HoldWhileCovered();  // pauses the game until the player sees the place

    bool hasSpawnedInitialHeroes = false;  // each mode sets this once the first heroes stand there

private:
    static Task<> WaitForInitialHeroesToBeSpawnedAsync(Ref<MapManager> map, CancelToken token);
};
