#include "game/player/OfferConstant.h"

namespace
{
constexpr std::pair<int32_t, const char*> HERO_OF_FLASH_SALE[] = {
    {23, "1009"}, {24, "1010"}, {25, "1013"}, {26, "1022"}, {27, "1024"}};
}

bool Constant::IsFlashSaleStartAdventure(int32_t packId)
{
    return packId == 14;
}

bool Constant::IsFlashSaleLevelAccount(int32_t packId)
{
    return packId >= 20 && packId <= 22;
}

bool Constant::IsFlashSaleNewHeroLegend(int32_t packId)
{
    return packId >= 23 && packId <= 27;
}

int32_t Constant::GetLevelUnlockFlashSaleLevelAccount(int32_t packId)
{
    switch (packId)
    {
    case 20:
        return 10;
    case 21:
        return 20;
    case 22:
        return 999;  // not for sale yet
    default:
        return 0;
    }
}

std::string Constant::GetHeroIdFlashSaleNewHeroLegend(int32_t packId)
{
    for (auto& [pack, hero] : HERO_OF_FLASH_SALE)
        if (pack == packId)
            return hero;
    return "";
}

std::optional<int32_t> Constant::GetFlashSaleStoreProductTypeByHeroId(std::string_view heroId)
{
    for (auto& [pack, hero] : HERO_OF_FLASH_SALE)
        if (hero == heroId)
            return pack;
    return std::nullopt;
}
