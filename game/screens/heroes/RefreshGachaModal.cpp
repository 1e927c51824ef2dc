/*
 * Lets the player pay for new guests, watch an advertisement for them or give up. ShowPrice picks
 * the price and keeps it in _price, and OnClickRefresh charges that same value, so the player pays
 * what was shown. Both ways to refresh run the callback from the modal data, while giving up or a
 * failed advertisement closes the window with true.
 */
#include "game/screens/heroes/RefreshGachaModal.h"

#include "engine/objects/WhileHere.h"
#include "game/config/ShopTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/player/AdsManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/HeroesData.h"
#include "game/player/WalletData.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/ui/PriceWarning.h"

Task<> RefreshGachaModal::Initialize(std::shared_ptr<RefreshGachaModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("nobody waits for new guests");
    ShowPrice();
    ShowAds();
    _giveUpButton->tapped.Add([this] { Close(true); });
    _refreshButton->tapped.Add([this] { OnClickRefresh(); });
    _adsButton->tapped.Add([this] { OnClickRefreshWithAds(); });
    return {};
}

void RefreshGachaModal::ShowPrice()
{
    auto& player = DataManager::Local<WalletData>();
    auto info = DataManager::Config().FindOnly<GachaInfoConfig>();
    if (!info)
        throw AssetError("nobody knows what new guests cost");
    // Starts from the ticket's price each time, so a switch to gems is undone once there are
    // enough tickets.
    _price = info->requiredResourceRefreshData;
    std::string owned;
    if (player.EnoughResource(_price))
        owned = "x" + std::to_string(player.GetResource(_price.resourceType, _price.resourceId));
    else
        _price = {ResourceType::Gem, 0, info->gemNumberRelapceRefresh};
    // The :: below is needed because the member of the same name hides the free function.
    _ownedText->SetText(owned);
    ::ShowPrice(_price, *_priceIcon, *_priceText);
}

void RefreshGachaModal::ShowAds()
{
    int32_t left = DataManager::Local<HeroesData>().GetValueCurrentRemainingAdsRefreshGacha();
    _adsText->SetText(fmt::format("{} ({}/{})", LocalizationUtils::GetShopLocalized(LocalizeKeys::FREE), left,
                                  DataManager::Config().LimitAdsRefreshGacha()));
    _adsButton->SetInteractable(left > 0);
}

void RefreshGachaModal::OnClickRefresh()
{
    if (_isDone)
        return;
    auto& player = DataManager::Local<WalletData>();
    if (!player.EnoughResource(_price))
        return ShowInsufficientResource(_price);
    // Set before the callback runs, so a second tap cannot refresh or pay again. A shortage
    // returns earlier and leaves the button usable.
    _isDone = true;
    ownerModalData->refreshCallbackAction();
    player.RemoveResource(_price, ResourceSpendSourceType::RefreshGacha, "Confirm");
}

void RefreshGachaModal::OnClickRefreshWithAds()
{
    // Holds its own copy of the callback and a Ref to the window, so a watched advertisement still
    // counts and brings new guests after the window has gone.
    auto refresh = [self = Ref(this), callback = ownerModalData->refreshCallbackAction]
    {
        // Comes before ShowAds, which reads the number again.
        DataManager::Local<HeroesData>().SubtractValueCurrentRemainingAdsRefreshGacha();
        if (self)
            self->ShowAds();
        callback();
    };
    auto fail = WhileHere(*this, [this] { Close(true); });
    AdsManager::Instance().ShowRewardAds(TrackingKey::ADS_REFRESH_GACHA, EarnSource::AdsRefreshGacha, "", refresh,
                                         fail);
    FirebaseManager::TrackAdsReward(ToText(EarnSource::AdsRefreshGacha), TrackingKey::REFRESH_GACHA, 0);
}
