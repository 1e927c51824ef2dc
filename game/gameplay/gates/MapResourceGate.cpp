/*
 * Sells the opening of a gate: InitUnlockPanel reads the price, and updates keep the owned amounts
 * on the panel current. A tap or a watched advertisement leads to HandleActionClickSuccess, which
 * settles the price, saves and starts the animations. Subclasses supply the price, the record of
 * the purchase, the saving and the last step.
 */
#include "game/gameplay/gates/MapResourceGate.h"

#include "game/config/ResourceConstant.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/AdsManager.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/MapData.h"
#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/AdsHelper.h"
#include "game/ui/ToastManager.h"

namespace
{
constexpr int64_t UNTIL_PRICE_ARRIVES = 675;  // milliseconds
constexpr int64_t LARGE_PRICE = 30;  // an advertisement instead of a higher price counts towards the day's limit

float GetCountDownTime(const std::vector<ResourceData>& price)
{
    // The smallest part of the price sets the time, up to a fixed maximum. The price must not be
    // empty, since min needs an element.
    int64_t least = std::ranges::min(price, {}, &ResourceData::resourceNumber).resourceNumber;
    return std::min(float(least) * Constant::STEP_DURATION_REQUIRED_VISUAL_UNLOCK_FOG,
                    Constant::BASE_DURATION_REQUIRED_VISUAL_UNLOCK_FOG);
}

// Who is ahead of the story may lack the room for a price: looking for more would not help him.
std::string TextAbout(const ResourceData& missing)
{
    // Compares the whole part of the price, not the shortfall, with the capacity; a price equal to
    // the capacity still fits.
    bool hasRoom = !Constant::IsResourceTypeThreshold(missing.resourceType) ||
                   missing.resourceNumber <= DataManager::Local<WalletData>().GetResourceCapacity();
    return hasRoom ? LocalizationUtils::GetShortageLocalized(missing.resourceType)
                   : LocalizationUtils::GetToastLocalized("stores_too_small");
}
}

void MapResourceGate::OnUpdate()
{
    MapGate::OnUpdate();
    if (updateEnable)
        GetPanel().ShowOwnedResources();
}

void MapResourceGate::InitUnlockPanel()
{
    updateEnable = true;
    _requireResources = GetRequiredResourcesData();
    _unlockPanel->Init(
        _requireResources, [this] { OnClickUnlockButtonActionCallback(); }, [this] { OnClickAdsButton(); });
}

bool MapResourceGate::ShouldShowAds() const
{
    // An advertisement can stand in for a price of one resource only, and only while the player is
    // short of it.
    if (_requireResources.size() != 1 || HasEnoughResource())
        return false;
    auto& price = _requireResources.front();
    return AdsHelper::CanWatchAdsUnlockMap(price.resourceType, price.resourceNumber);
}

bool MapResourceGate::HasEnoughResource() const
{
    return !_requireResources.empty() && DataManager::Local<WalletData>().EnoughResource(_requireResources);
}

void MapResourceGate::OnClickUnlockButtonActionCallback()
{
    // The first part that the player can't pay decides the message. An empty price also finds
    // nothing missing, hence the check for it below.
    auto missing = std::ranges::find_if(_requireResources, [](auto& price)
                                        { return !DataManager::Local<WalletData>().EnoughResource(price); });
    if (missing != _requireResources.end())
        ToastManager::Instance().Show(TextAbout(*missing));
    else if (!_requireResources.empty() && HasRoom())
        HandleActionClickSuccess(false);
}

void MapResourceGate::OnClickAdsButton()
{
    if (!HasRoom())
        return;
    // By the time the advertisement ends, the gate may be gone or already opened, so both are
    // checked then.
    auto unlock = [self = Ref(this)]
    {
        if (self && self->updateEnable)
            self->HandleActionClickSuccess(true);
    };
    AdsManager::Instance().ShowRewardAds(TrackingKey::ADS_MAP_FOG, EarnSource::AdsMapFog, "0", unlock, {});
}

void MapResourceGate::HandleActionClickSuccess(bool adsUnlock)
{
    updateEnable = false;
    // The panel stays visible during the count-down; with its listener left in place, a second tap
    // could take the price again.
    _unlockPanel->ClearListener();
    // An advertisement takes nothing from the wallet. In place of a price of 31 it is counted, in
    // place of 30 it isn't.
    if (!adsUnlock)
        ConsumeResource();
    else if (_requireResources.front().resourceNumber > LARGE_PRICE)
        DataManager::Local<MapData>().CountAdsUnlock();
    // Comes before the animations, which nobody waits for: the price is already settled, so the
    // unlocking must not depend on their end.
    SaveData();
    ChangeNumber(GetCountDownTime(_requireResources)).Forget();
    CameraSequences::Instance()
        .PlayGateUnlockedAnimation(
            Type(), _requireResources, Position(), [this] { return CompleteUnlockedAnimationAsync(); },
            [this] { BeginToOpen(); })
        .Forget();
}

void MapResourceGate::ConsumeResource()
{
    // Every part of the price is booked under the same source and id.
    auto [source, id] = PaidFor();
    for (auto& resource : _requireResources)
        DataManager::Local<WalletData>().RemoveResource(resource, source, id);
}

Task<> MapResourceGate::ChangeNumber(float seconds)
{
    // With a count-down of 0.5 seconds, the panel goes 675 + 500 = 1175 milliseconds after the
    // start.
    co_await DelayUnscaled(UNTIL_PRICE_ARRIVES, Life());
    _unlockPanel->CountDown(seconds);
    co_await DelayUnscaled(int64_t(seconds * 1000), Life());
    // Updates have stopped with updateEnable, so OnUpdate no longer hides the panel.
    _unlockPanel->SetVisibility(false);
}
