/*
 * Computes what the shop tables don't store directly: rates by rarity, a guaranteed hero card,
 * premium totals of a season and the open gifts of a chain. The methods are const and only read
 * their rows.
 */
#include "game/config/ShopTables.h"

#include "engine/base/EnumArray.h"
#include "engine/base/Random.h"
#include "game/config/TableReaders.h"
#include "game/player/HeroRecords.h"

namespace
{
// Two such weights add up to 2147483646, which still fits in int32_t.
constexpr int32_t CERTAIN = (1 << 30) - 1;  // a weight beside which other cards have no chance
}

std::array<GachaRarityData, 4> GachaRarityConfigItem::Rates() const
{
    std::array rates{rateCommon, rateRare, rateEpic, rateLegend};
    static_assert(rates.size() == PlacesFor<RarityType>(), "each rarity has its columns");
    return rates;
}

UserGachaHeroData DefaultHeroGacha::GetUserHeroData() const
{
    return {.fragmentId = heroId,
            .rarityType = rarity,
            .rateRecruit = CERTAIN,
            .numberFragment = Random::Range(minFragment, maxFragment)};
}

std::vector<ResourceData> BattlePassSeasonData::GetTotalResourcePremium() const
{
    std::vector<ResourceData> total;
    for (auto& reward : rewards)
    {
        auto& premium = reward.premiumReward;
        // Both type and id must match: 100 and 50 of the same thing become one entry of 150, at
        // the place of its first appearance.
        auto same =
            std::find_if(total.begin(), total.end(), [&](const ResourceData& sum)
                         { return sum.resourceType == premium.resourceType && sum.resourceId == premium.resourceId; });
        if (same == total.end())
            total.push_back(premium);
        else
            same->resourceNumber += premium.resourceNumber;
    }
    return total;
}

std::vector<const GrowPackElementData*> GrowPackData::GetListActive(int32_t currentUserIndex,
                                                                    int32_t numberPackActive) const
{
    std::vector<const GrowPackElementData*> active;
    // Negative while gifts of the chain are left. With 10 gifts, 8 taken and 5 wanted, it is -2,
    // so looping is 3 and fills up after the last two.
    int32_t beyond = currentUserIndex - int32_t(rewardsPack.size());
    int32_t looping = std::min(numberPackActive + beyond, numberPackActive);
    int32_t skip = 0;
    if (looping < numberPackActive)
        for (size_t i = size_t(std::max(currentUserIndex, 0)); i < rewardsPack.size(); i++)
            active.push_back(&rewardsPack[i]);
    else if (numberLoopElement > 0)
        skip = beyond % numberLoopElement;
    else
        return active;

    // With 12 of 10 taken and 3 looping gifts, skip is 2: the list starts at the third, then wraps
    // to the first.
    while (looping > 0)
    {
        bool any = false;
        for (auto& node : rewardsPack)
        {
            if (!node.loop || looping == 0)
                continue;
            any = true;
            if (skip > 0)
            {
                skip--;
                continue;
            }
            active.push_back(&node);
            looping--;
        }
        // Without a looping gift, looping would never fall and the loop would not end.
        if (!any)
            break;
    }
    return active;
}

template std::vector<TableReader> ReadersOf<ShopTables>();
