#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Numbers of offers and advertisements, and of the question how the player likes the game.
namespace Constant
{
constexpr int64_t TIME_TO_NEXT_PACK_ON_BASE = 240;  // seconds between rests that bring an offer
constexpr int32_t REQUIRED_PLAYER_LEVEL_FIRST_FLASH_SALE = 3;
constexpr int32_t LIMIT_LEVEL_UP_HERO_BY_ADS = 3;
constexpr int32_t LIMIT_ADS_UNLOCK_DAILY = 5;

constexpr int32_t RATE_US_DONE = -1;  // the player is never asked again
constexpr int32_t RATE_US_SKIP = 1;   // the player is asked again another day

constexpr std::array LIST_STORE_PRODUCT_TYPE_FLASH_SALE{14, 20, 21, 23, 24, 25, 26, 27};  // in the window's order
constexpr std::array LIST_STORE_PRODUCT_TYPE_FLASH_SALE_LV{14, 20, 21};
constexpr std::array LIST_STORE_PRODUCT_TYPE_FLASH_SALE_HERO{23, 24, 25, 26, 27};

bool IsFlashSaleStartAdventure(int32_t packId);
bool IsFlashSaleLevelAccount(int32_t packId);
bool IsFlashSaleNewHeroLegend(int32_t packId);
int32_t GetLevelUnlockFlashSaleLevelAccount(int32_t packId);
std::string GetHeroIdFlashSaleNewHeroLegend(int32_t packId);
std::optional<int32_t> GetFlashSaleStoreProductTypeByHeroId(std::string_view heroId);
}
