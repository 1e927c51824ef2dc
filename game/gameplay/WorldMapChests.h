#pragma once

#include "engine/objects/SceneObject.h"
#include "engine/tasks/Task.h"
#include "game/core/ResourceData.h"

enum class ChestType : int32_t;

class WorldMapChunk;

// Treasure chests on the valley's map, a limited number a day. Now and then a chest lies just off the screen for a
// while, and another one where a boss fell. While the story asks for a chest, there is always one.
class WorldMapChests
{
public:
    void SpawnRandomChest();  // starts the wait for the next chest again, unless a chest lies there
    void SpawnBossChest(Vec2 point);

    Vec2 ClosestChest() const;  // (0, 0) when there is none

private:
    struct Chest
    {
        UseRef<SceneObject> object;
        int32_t lifetimeTickId = 0;
    };

    static bool IsPromised();
    Vec2 ClosestChestPoint(const std::vector<WorldMapChunk*>& chunks) const;
    void CountdownSpawnRandomChest(float delay);
    void TrySpawnRandomChest();
    void RemovePresentRandomChest(bool isMissed);
    void KeepMissedChest();
    Task<> TellOfMissedChests();
    Task<> OfferMissedChest();
    static Chest Spawn(ChestType type, Vec2 point, std::function<void()> opened, std::function<void()> expired);
    static void Remove(Chest& chest);

    Chest _presentRandomChest, _presentBossChest;
    std::array<Vec2, 2> _latest;  // where the last two chests lay that came now and then
    int32_t _countdownRespawnRandomChestTickId = 0;
    std::vector<ResourceData> _untold;  // what missed chests have paid since the team rested
    bool _isMissedChestKept = false;    // a missed chest waits until the player has time for the offer
};
