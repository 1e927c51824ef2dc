#pragma once

#include "game/modes/TrialGameResourceManager.h"
#include "game/player/InventoryData.h"

struct DungeonRewardConfigItem;

// In a dungeon, equipment lies on the ground until a floor is won, and bosses may drop extra resources.
class DungeonGameResourceManager : public TrialGameResourceManager
{
public:
    static DungeonGameResourceManager& Instance()
    {
        return static_cast<DungeonGameResourceManager&>(GameResourceManager::Instance());
    }

    // Called when the team has won that floor. In a dungeon entered by a scroll, the player then keeps the floor's
    // reward and everything found so far.
    void EarnFloor(int32_t floor);
    void EarnVictory() override;

    void CacheResourceByChance(const ResourceData& dropped);
    const std::vector<EquipmentData>& ListCacheEquipmentDrop() const { return _listCacheEquipmentDrop; }

protected:
    void SpawnRewardEquipmentVisual(const EquipmentData& equipment, Vec2 position) override;

private:
    void EarnWithWinnings(std::vector<ResourceData> rewards);

    std::vector<ResourceData> CacheResourcesDataByChance;
    std::vector<EquipmentData> _listCacheEquipmentDrop;
    int32_t _lastFloor = 0;  // the last floor whose reward the player keeps
};
