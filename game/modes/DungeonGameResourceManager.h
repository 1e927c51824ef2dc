#pragma once

#include "game/modes/TrialGameResourceManager.h"
#include "game/player/InventoryData.h"

struct DungeonRewardConfigItem;

// In a dungeon items lie on the ground, too, and bosses may have something on them that nobody counts on.
class DungeonGameResourceManager : public TrialGameResourceManager
{
public:
    static DungeonGameResourceManager& Instance()
    {
        return static_cast<DungeonGameResourceManager&>(GameResourceManager::Instance());
    }

    // The team has done that floor. Who came by a scroll keeps what it was worth, and all that he finds.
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
    int32_t _lastFloor = 0;  // that is safe
};
