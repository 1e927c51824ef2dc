/*
 * Runs a chain of gifts of which only the first shown can be taken. Show reads the chain's index
 * from the shop data and asks for as many gifts as there are slots. Take claims at once or after
 * an advertisement, Claim moves the index on and pays out, and then Show draws the window again
 * from the new index. A separate small component offers the pack that removes advertisements.
 */
#include "game/screens/shop/GrowPackModal.h"

#include "engine/content/Templates.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Tweens.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/player/AdsManager.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/ui/AdvertisementSign.h"

namespace
{
constexpr float ARRIVAL_RISE = 70, ARRIVAL_SECONDS = 1, ARRIVAL_FADE_SECONDS = 2;
}

// One gift

void GrowPackElementUI::Show(const GrowPackElementData& data, bool isLocked, std::function<void()> onClickNotLock)
{
    // Cells are only ever added. When the element later shows a gift with fewer rewards,
    // Packs::ShowRewards hides the spare ones.
    while (_cells.size() < data.rewards.size())
        _cells.emplace_back(Templates::Instantiate(_rewardCell, _rewardHolder.Get()).Get<ReturnResourcesObj>());
    Packs::ShowRewards(_cells, data.rewards);
    _advertisementIcon->SetActive(data.elementType == ElementType::Ads);
    _actionText->SetText(
        LocalizationUtils::GetGeneralLocalized(data.elementType == ElementType::Pack ? "get" : "claim"));
    _locked->SetActive(isLocked);
    _actionButton->SetCosts(data.elementType == ElementType::Ads && AdvertisementSign::Costs());
    _actionButton->SetAction(
        [isLocked, onClickNotLock = std::move(onClickNotLock)]
        {
            if (isLocked)
                ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::UNLOCK_PREVIOUS_STEP));
            else
                onClickNotLock();
        });
}

// The chain

Task<> GrowPackModal::Initialize(std::shared_ptr<GrowPackModalData> modalData)
{
    if (!modalData || !modalData->data)
        throw std::invalid_argument("the window of the growing gifts was opened without them");
    _timeRemainElement->SetTimeRemain(modalData->timeStart + modalData->data->duration, TimeFormatType::AutoDetect,
                                      [this] { Close(true); });
    // Remembered before any animation moves the slot. LetTheLastArrive returns to this place even
    // if an earlier arrival was cut off halfway.
    _lastSlotPlace = _lastSlotGroup->Place();
    Show();
    return {};
}

void GrowPackModal::Show()
{
    auto& chain = *ownerModalData->data;
    auto gifts =
        chain.GetListActive(DataManager::Local<ShopData>().GrowPackIndex(chain.dataId), int32_t(_elements.size()));
    for (size_t i = 0; i < _elements.size(); i++)
    {
        _elements[i]->Object().SetActive(i < gifts.size());
        // Only the gift in slot 0 is unlocked. A tap on a later one gives a toast and never
        // reaches Take.
        if (i < gifts.size())
            _elements[i]->Show(*gifts[i], i > 0, [this, gift = gifts[i]] { Take(*gift); });
    }
    // This also happens straight from Initialize, when the chain has no active gift left.
    if (gifts.empty())
        Close(true);
    _notificationMarker->SetActive(!gifts.empty() && gifts.front()->elementType != ElementType::Pack);
}

void GrowPackModal::Take(const GrowPackElementData& element)
{
    // The window may close while an advertisement runs.
    auto claim = [window = Ref(this), chain = ownerModalData->data, &element,
                  from = _elements.front()->Object().Get<RectTransform>()->WorldBox().Centre()]
    {
        // Claim is static and gets all it needs from the captured values, so the reward is paid
        // even if the window is gone. Only the redrawing below needs the window.
        Claim(*chain, element, from);
        if (!window)
            return;
        window->Show();
        window->LetTheLastArrive();
    };
    if (element.elementType == ElementType::Ads)
        AdsManager::Instance().ShowRewardAds("grow_pack", EarnSource::GrowPack, std::to_string(element.elementId),
                                             std::move(claim), {});
    else
        claim();
}

void GrowPackModal::Claim(const GrowPackData& chain, const GrowPackElementData& element, Vec2 from)
{
    auto next = chain.GetListActive(DataManager::Local<ShopData>().GrowPackIndex(chain.dataId), 1);
    // The gift is compared by its address, so GetListActive must point to the same element as when
    // the window was drawn.
    if (next.empty() || next.front() != &element)  // a double tap has claimed the gift already
        return;
    // Moving the index is what makes a second claim of the same gift fail the check above.
    DataManager::Local<ShopData>().IncGrowIndex(chain.dataId);
    auto arrived = DataManager::Local<WalletData>().AddResource(element.rewards, ResourceEarnSourceType::GrowPack, true,
                                                                std::string(ToText(element.elementType)), true);
    ToastManager::Instance().ShowToastWithVisualResource(arrived, from);
}

void GrowPackModal::LetTheLastArrive()
{
    auto& group = _lastSlotGroup->Object();
    // Stops the group's running tweens first, or an arrival still under way would work against the
    // values set below.
    Tweens::KillOf(group);
    group.Get<CanvasGroup>()->alpha = 0;
    // The slot starts 70 units away in y and reaches its place after one second, while it is still
    // fading in for another.
    _lastSlotGroup->SetPlace(_lastSlotPlace - Vec2{0, ARRIVAL_RISE});
    Tweens::Fade(group, 1, ARRIVAL_FADE_SECONDS);
    Tweens::Place(*_lastSlotGroup, _lastSlotPlace, ARRIVAL_SECONDS);
}

// No more advertisements

void MiniRemoveAdsPack::OnCreated()
{
    _contentText->SetText(LocalizationUtils::GetTreasureChestLocalized("permanently_remove_ads"));
    _removeAdsButton->tapped.Add([this] { Obtain(); });
}

void MiniRemoveAdsPack::OnEnabled()
{
    // Checked whenever the component is enabled, as the pack may have been obtained elsewhere
    // since the last time.
    _removeAdsButton->Object().SetActive(!DataManager::Local<ShopData>().HasApplySkipAds());
}

void MiniRemoveAdsPack::Obtain()
{
    ToastManager::Instance().Show(LocalizationUtils::GetShopLocalized("iap_pack_0"));
    // The rewards stay empty, because Packs::Obtain only sets a flag for this pack and pays out no
    // resources.
    Packs::Obtain({Packs::REMOVE_ADS, {}});
    _removeAdsButton->Object().SetActive(false);
}
