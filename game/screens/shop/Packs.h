#pragma once

#include "game/config/ShopTables.h"
#include "game/screens/shop/OfferHero.h"
#include "game/ui/Modal.h"
#include "game/ui/ReturnResourcesObj.h"

#include <span>

// Shared by all offers.
namespace Packs
{
// Gives the player the pack's content, counts the pack and saves. The pack that ends the advertisements has no other
// content.
void Obtain(const PackConfigItemBase& pack);

bool HasObtained(int32_t uniquePackId);

std::string HeroIn(std::span<const ResourceData> rewards);  // whose fragments are among them; may be empty
std::string ValueText(float profit);                        // "X3 value", or that it is a gift

// Shows a cell for each reward, and hides spare cells.
void ShowRewards(std::span<const Ref<ReturnResourcesObj>> cells, std::span<const ResourceData> rewards);

constexpr int32_t REMOVE_ADS = 0;
}
