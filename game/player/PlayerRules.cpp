/*
 * Works out quick purchases, quest chest scrolls and empty equipment slots from the configured
 * tables and the player's progress. The functions keep no state and change nothing: a purchase is
 * only computed here, and paying for it is left to the caller.
 */
#include "game/player/PlayerRules.h"

#include "game/config/PlayerTables.h"
#include "game/config/ShopTables.h"
#include "game/player/QuestsData.h"
#include "game/player/TrackingData.h"
#include "game/player/WalletData.h"

std::optional<FastBuyOffer> Constant::GetUnitResourceFastBuy(const ResourceData& requiredResource, int32_t numberUnit)
{
    auto shop = DataManager::Config().Loaded<ShopResourcesConfig>();
    if (!shop)
        return std::nullopt;
    auto row = std::ranges::find_if(shop->items, [&](auto& r)
                                    { return r.returnResourceData.resourceType == requiredResource.resourceType; });
    if (row == shop->items.end())
        return std::nullopt;
    auto& price = row->requiredResourceData;
    auto& received = row->returnResourceData;
    // Both numbers serve as divisors below, so neither may be zero.
    if (price.resourceNumber <= 0 || received.resourceNumber <= 0)
        return std::nullopt;

    // Multiplies before dividing: a rounded rate would sometimes leave the buyer one short.
    if (numberUnit <= 0)
    {
        // Say 100 are missing and the shop gives 30 for 7. Then 100 * 7 / 30 = 23.3 is rounded up
        // to 24 units, which bring 24 * 30 / 7 = 102.9, cut to 102. If the player has enough, the
        // result is zero or less and there is no offer.
        double missing = double(requiredResource.resourceNumber) -
                         double(DataManager::Local<WalletData>().GetResource(requiredResource.resourceType,
                                                                             requiredResource.resourceId));
        double units = std::ceil(missing * double(price.resourceNumber) / double(received.resourceNumber));
        if (units <= 0)
            return std::nullopt;
        // A double beyond the range of int32_t must not be converted, so the limit is applied
        // first.
        numberUnit = int32_t(std::min(units, double(INT32_MAX)));
    }
    double amount = double(numberUnit) * double(received.resourceNumber) / double(price.resourceNumber);
    return FastBuyOffer{{price.resourceType, price.resourceId, numberUnit},
                        {received.resourceType, received.resourceId, int64_t(amount)}};
}

std::vector<ResourceData> Constant::GetDailyOrWeeklyResourceDungeonScrollByStoryQuestId(bool isDaily,
                                                                                        bool isFirstOption)
{
    auto player = DataManager::Local<QuestsData, TrackingData>();
    int32_t quest = player.CurrentStoryQuestId();
    // An unclaimed quest 1 thus reads row 2, while a claimed one stays at row 1.
    if (quest == 1 && !player.GetQuestHasClaimed(GroupQuestType::StoryQuest, quest))
        quest++;  // the first row is for players who have finished the story
    return DataManager::Config().GetResourcesDungeonScrollByStoryQuest(quest, isDaily, isFirstOption);
}

SharedList<SlotEquipmentData> Constant::GetDefaultSlotEquipmentData()
{
    SharedList<SlotEquipmentData> slots;
    // The slots follow the order of the enumeration, and Question gets none.
    for (auto type : AllOf<EquipmentType>())
        if (type != EquipmentType::Question)
            slots.push_back(std::make_shared<SlotEquipmentData>(type));
    return slots;
}
