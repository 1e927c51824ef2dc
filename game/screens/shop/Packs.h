#pragma once

#include "game/config/ShopTables.h"
#include "game/screens/shop/OfferHero.h"
#include "game/ui/Modal.h"
#include "game/ui/ReturnResourcesObj.h"

#include <span>

// Shared by all offers.
namespace Packs
{
// Hands over what is in it, counts it and saves. The one that ends the advertisements holds nothing else.
void Obtain(const PackConfigItemBase& pack);

bool HasObtained(int32_t uniquePackId);

std::string HeroIn(std::span<const ResourceData> rewards);  // of whom there are fragments; may be empty
std::string ValueText(float profit);                        // "X3 value", or that it is a gift

// A cell for each reward; those left over are hidden.
void ShowRewards(std::span<const Ref<ReturnResourcesObj>> cells, std::span<const ResourceData> rewards);

constexpr int32_t REMOVE_ADS = 0;
}
