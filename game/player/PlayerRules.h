#pragma once

#include "game/player/InventoryData.h"

#include <optional>

// A purchase at the price of a row in the shop: what the player pays and what he gets.
struct FastBuyOffer
{
    ResourceData price;
    ResourceData received;
};

// Small rules of the game that need the player's progress or the tables.
namespace Constant
{
// What the player pays to get the missing part of a resource, in whole units of the price; or what he gets for
// `numberUnit` of them. None when nothing is missing, or the shop doesn't sell the resource.
std::optional<FastBuyOffer> GetUnitResourceFastBuy(const ResourceData& requiredResource, int32_t numberUnit = 0);

// The dungeon scrolls in the chest of daily or weekly quests, for a player at this point of the story.
std::vector<ResourceData> GetDailyOrWeeklyResourceDungeonScrollByStoryQuestId(bool isDaily, bool isFirstOption);

// An empty slot for each kind of equipment.
SharedList<SlotEquipmentData> GetDefaultSlotEquipmentData();
}
