#pragma once

#include "game/player/InventoryData.h"

#include <optional>

// A purchase at a shop row's price: so much of it is taken, so much of the other thing received.
struct FastBuyOffer
{
    ResourceData price;
    ResourceData received;
};

// The small rules of the game that look at the player's progress or at the tables.
namespace Constant
{
// The price of what the player lacks of a resource, in whole units of the price; or what `numberUnit` of them
// buy. None when nothing is missing, or nothing sells it.
std::optional<FastBuyOffer> GetUnitResourceFastBuy(const ResourceData& requiredResource, int32_t numberUnit = 0);

// The dungeon scrolls that a quest box holds for a player at this point of the story.
std::vector<ResourceData> GetDailyOrWeeklyResourceDungeonScrollByStoryQuestId(bool isDaily, bool isFirstOption);

// One for each kind of equipment, with nothing in it.
SharedList<SlotEquipmentData> GetDefaultSlotEquipmentData();
}
