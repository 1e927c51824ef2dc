#pragma once

#include <cstdint>
#include <string>

// Numbers of offers and advertisements, and of the question how the player likes the game.
namespace Constant
{
constexpr int64_t TIME_TO_NEXT_PACK_ON_BASE = 240;  // seconds between two reminders of running offers
constexpr int32_t LIMIT_LEVEL_UP_HERO_BY_ADS = 3;
constexpr int32_t LIMIT_ADS_UNLOCK_DAILY = 5;

constexpr int32_t RATE_US_DONE = -1;  // the player is never asked again
constexpr int32_t RATE_US_SKIP = 1;   // the player is asked again another day
}

// An offer for a limited time. It begins when the player reaches its level, or gets the first pieces of its hero.
struct FlashSale
{
    enum class Kind { Welcome, Level, Legend };

    int32_t packId;
    Kind kind;
    int32_t level = 0;
    const char* hero = nullptr;

    static const FlashSale* Find(int32_t packId);
    std::string Icon() const;
};
inline constexpr FlashSale FLASH_SALES[] = {
    // in the window's order
    {14, FlashSale::Kind::Welcome, 3},        {20, FlashSale::Kind::Level, 10},
    {21, FlashSale::Kind::Level, 20},         {23, FlashSale::Kind::Legend, 0, "1009"},
    {24, FlashSale::Kind::Legend, 0, "1010"}, {25, FlashSale::Kind::Legend, 0, "1013"},
    {26, FlashSale::Kind::Legend, 0, "1022"}, {27, FlashSale::Kind::Legend, 0, "1024"},
};
