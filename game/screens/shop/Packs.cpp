/*
 * Grants packs and holds what the offer windows have in common. Obtain counts the pack, then gives
 * either the advertisement flag or the rewards, and starts saving last, so that the save comes
 * after all changes.
 */
#include "game/screens/shop/Packs.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/ResourceSource.h"
#include "game/player/AdsManager.h"
#include "game/player/PlayerService.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"

void Packs::Obtain(const PackConfigItemBase& pack)
{
    auto& player = DataManager::Local<ShopData, WalletData>();
    player.AddCountBuyShopPackageItemById(pack.uniquePackId);
    if (pack.uniquePackId == REMOVE_ADS)
    {
        player.SetHasApplySkipAds(true);
        Messenger::Publish(AdvertisementLoadedMessage{});  // from now on every advertisement counts as watched
    }
    else
    {
        auto arrived = player.AddResource(pack.rewards, ResourceEarnSourceType::Shop, true,
                                          std::to_string(pack.uniquePackId), true);
        ToastManager::Instance().ShowToastWithVisualResource(arrived);
    }
    Singleton::Of<PlayerService>().Save(true, false).Forget();
}

bool Packs::HasObtained(int32_t uniquePackId)
{
    auto& player = DataManager::Local<ShopData>();
    return uniquePackId == REMOVE_ADS ? player.HasApplySkipAds()
                                      : player.GetCountBuyShopPackageItemById(uniquePackId) > 0;
}

std::string Packs::HeroIn(std::span<const ResourceData> rewards)
{
    // Only the first fragments in the list decide. Their resource id becomes the hero id as text,
    // so 12 gives "12".
    auto hero = std::ranges::find(rewards, ResourceType::HeroFragment, &ResourceData::resourceType);
    return hero == rewards.end() ? "" : std::to_string(hero->resourceId);
}

std::string Packs::ValueText(float profit)
{
    // A profit of 3 is printed as "X3" and 2.5 as "X2.5". Zero or less counts as a gift.
    return profit > 0 ? fmt::format("X{} {}", profit, LocalizationUtils::GetGeneralLocalized("value"))
                      : LocalizationUtils::GetShopLocalized("gift");
}

void Packs::ShowRewards(std::span<const Ref<ReturnResourcesObj>> cells, std::span<const ResourceData> rewards)
{
    for (size_t i = 0; i < cells.size(); i++)
    {
        // With three cells and two rewards the third cell is hidden. Rewards beyond the last cell
        // are dropped silently, so the caller must provide enough cells.
        cells[i]->Object().SetActive(i < rewards.size());
        if (i < rewards.size())
            cells[i]->Init(rewards[i]);
    }
}
