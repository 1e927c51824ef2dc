/*
 * Fills the shop's items and carries out their purchase or exchange. Packs go through the shared
 * Obtain, which hides a pack that can't be had again and tells its owner. Exchange items ask
 * CurrentOffer whether the next one is free, costs an advertisement or has a price, and the count
 * in ShopData drives the answer. SetData comes first and once per item, since it adds the tap
 * handler and stores what the offer methods read.
 */
#include "game/screens/shop/ShopItems.h"

#include "engine/content/Templates.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/AdsManager.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/screens/shop/Packs.h"
#include "game/ui/AdvertisementSign.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/PriceWarning.h"

using LocalizationUtils::GetShopLocalized;

namespace
{
bool IsTaken(const PackShopConfigItem& pack)
{
    return pack.limit == 1 && Packs::HasObtained(pack.uniquePackId);
}

// Asks IsTaken again after obtaining, so a pack with a limit of 1 disappears while others stay for
// another purchase. The result is true if this call obtained the pack.
bool Obtain(const PackShopConfigItem& pack, SceneObject& item, const std::function<void()>& onGone)
{
    if (IsTaken(pack))  // a double tap obtains the pack only once
        return false;
    Packs::Obtain(pack);
    if (IsTaken(pack))
    {
        // Hidden before onGone runs, because ShopModal looks in that callback for items that are
        // still active.
        item.SetActive(false);
        onGone();
    }
    return true;
}
}

// Packages

void ShopPackageItemObj::SetData(const PackShopConfigItem& pack, std::function<void()> onGone)
{
    if (IsTaken(pack))
        return Object().SetActive(false);
    _valueText->SetText(pack.uniquePackId == Packs::REMOVE_ADS ? GetShopLocalized("permanent")
                                                               : Packs::ValueText(pack.profit));
    _saleBadge->SetActive(pack.salePercent != 0);
    _salePercentText->SetText(fmt::format("{}%", pack.salePercent));
    _saleText->SetText(GetShopLocalized("sale"));
    _onceOnlyMarker->SetActive(pack.limit == 1);
    _onceOnlyText->SetText(GetShopLocalized("one_time_only"));
    _contentText->SetText(GetShopLocalized(pack.LocalizationKey()));
    for (auto& reward : pack.rewards)
        Templates::Instantiate(_rewardCell, _rewardHolder.Get()).Get<ReturnResourcesObj>()->Init(reward);
    // The handler keeps its own copy of the pack, since a tap comes after the caller's reference
    // may have ended.
    _selectButton->tapped.Add(
        [this, pack, onGone = std::move(onGone)]
        {
            if (Obtain(pack, Object(), onGone))
                ToastManager::Instance().Show(GetShopLocalized(pack.LocalizationKey()));
        });
}

void ShopGemItemObj::SetData(const PackShopConfigItem& pack, std::function<void()> onGone)
{
    if (IsTaken(pack))
        return Object().SetActive(false);
    // Shows the number of the first reward alone, or 0 for a pack without rewards.
    _amountText->SetText(std::to_string(pack.rewards.empty() ? 0 : pack.rewards.front().resourceNumber));
    _button->tapped.Add([this, pack, onGone = std::move(onGone)] { Obtain(pack, Object(), onGone); });
}

// Exchange

void ShopResourcesItemObj::SetData(RowRef<ShopResourcesItem> data)
{
    _data = std::move(data);
    _amountText->SetText(std::to_string(_data->returnResourceData.resourceNumber));
    _costText->SetText(std::to_string(_data->requiredResourceData.resourceNumber));
    _costText->Object().GetOrAdd<PriceWarning>().price = _data->requiredResourceData;
    Object().Get<Button>()->tapped.Add([this] { OnClickObj(); });
    ShowOffer();
}

ShopResourcesItemObj::Offer ShopResourcesItemObj::CurrentOffer() const
{
    // With limitFree at 1, a count of 0 makes the item free and a count of 1 makes it priced. With
    // limitFree at 0 it is priced from the start.
    bool isFree =
        _data->limitFree > 0 && !DataManager::Local<ShopData>().GetCountBuyShopPackageItemById(_data->uniquePackId);
    return isFree ? Offer::Free : Offer::Priced;
}

void ShopResourcesItemObj::ShowOffer()
{
    Offer offer = CurrentOffer();
    bool isPriced = offer == Offer::Priced;
    Object().Get<PerfectButton>()->SetCosts(isPriced || (offer == Offer::Advertisement && AdvertisementSign::Costs()),
                                            int64_t(offer));
    // These signs also show for an advertisement, since that takes nothing from the wallet;
    // ShopGoldItemObj adds its icon to them.
    for (auto& free : {_freeCostSign, _freeBackground, _notification})
        free->SetActive(!isPriced);
    _normalCostSign->SetActive(isPriced);
}

void ShopResourcesItemObj::OnClickObj()
{
    if (CurrentOffer() == Offer::Free)
        OnReward();
    else
        Buy();
    // Taking the item may have raised the count, which can turn a free offer into a priced one.
    ShowOffer();
}

void ShopResourcesItemObj::Buy()
{
    auto& cost = _data->requiredResourceData;
    // Tested before anything is taken, so a refused purchase changes neither the wallet nor the
    // count.
    if (!DataManager::Local<WalletData>().EnoughResource(cost))
        return ShowInsufficientResource(cost);
    DataManager::Local<WalletData>().RemoveResource(cost, SpendSource(), std::to_string(_data->uniquePackId));
    OnReward();
}

// Pays the reward. With `counts` false the count stays, so the next offer is the same as before.
void ShopResourcesItemObj::OnReward(bool counts)
{
    auto arrived = DataManager::Local<WalletData>().AddResource(_data->returnResourceData, ResourceEarnSourceType::Shop,
                                                                true, std::to_string(_data->uniquePackId), true);
    if (counts)
        DataManager::Local<ShopData>().AddCountBuyShopPackageItemById(_data->uniquePackId);
    ToastManager::Instance().ShowToastWithVisualResource(arrived);
}

// Gold

void ShopGoldItemObj::OnCreated()
{
    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        // ShowOffer reads _data, which is empty until SetData has
                                        // run.
                                        if (message.GameStateEventType == GameStateEventType::NewDayReset && _data)
                                            ShowOffer();
                                    });
}

// Call it after SetData, because ShowOffer needs the item's data to choose between the two.
void ShopGoldItemObj::SetReplacement(ShopGoldItemObj& replacement)
{
    _shopGoldItemObjLinkPriority = replacement;
    ShowOffer();
}

ShopResourcesItemObj::Offer ShopGoldItemObj::CurrentOffer() const
{
    int32_t count = DataManager::Local<ShopData>().GetCountBuyShopPackageItemById(_data->uniquePackId);
    // With limitFree at 1 and limitAd at 3, a count of 0 is free, 1 to 3 cost an advertisement,
    // and from 4 on the item has its price.
    return count >= 1 && count <= _data->limitAd ? Offer::Advertisement : ShopResourcesItemObj::CurrentOffer();
}

void ShopGoldItemObj::ShowOffer()
{
    ShopResourcesItemObj::ShowOffer();
    _advertisementIcon->SetActive(CurrentOffer() == Offer::Advertisement);
    if (!_shopGoldItemObjLinkPriority)
        return;
    // Exactly one of the pair is left active, whichever state they were in before.
    bool isGift = CurrentOffer() != Offer::Priced;
    Object().SetActive(isGift);
    _shopGoldItemObjLinkPriority->Object().SetActive(!isGift);
}

void ShopGoldItemObj::OnClickObj()
{
    if (CurrentOffer() != Offer::Advertisement)
        return ShopResourcesItemObj::OnClickObj();
    // The item may be gone when the advertisement ends, so the callback holds a Ref and tests it.
    AdsManager::Instance().ShowRewardAds(TrackingKey::ADS_SHOP_GOLD, EarnSource::AdsFreeInShop,
                                         std::to_string(_data->uniquePackId),
                                         [item = Ref(this)]
                                         {
                                             if (item)
                                                 item->OnSuccessWatchFreeAds();
                                         },
                                         {});
}

// The reward of an advertisement that began before midnight doesn't count for the new day.
void ShopGoldItemObj::OnSuccessWatchFreeAds()
{
    // The offer is asked for again because it may have changed meanwhile. If the count is back at
    // 0, it isn't an advertisement, so the reward is paid without using up the new day's first
    // offer.
    OnReward(CurrentOffer() == Offer::Advertisement);
    auto& gift = _data->returnResourceData;
    AnalyticsEvents::TrackAdsReward("AdsInShop", std::string(ToText(gift.resourceType)), gift.resourceNumber);
    ShowOffer();
}
