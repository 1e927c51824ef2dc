/*
 * Runs rewarded advertisements in a loop: load, show, load the next. InitAsync joins handlers to
 * the service's events, and those drive the rest: a failed load is tried again after growing
 * pauses, and a hidden or failed display loads the next one. A request leaves its two callbacks in
 * fields, from which End later takes them. Without the service nothing is loaded, and requests
 * fail unless the player skips advertisements.
 */
#include "game/player/AdsManager.h"

#include "game/core/GameConfig.h"
#include "game/core/GameExtensions.h"
#include "game/core/GameManager.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/AccountData.h"
#include "game/player/AppsFlyerManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/ShopData.h"
#include "game/player/TrackingData.h"
#include "game/ui/ToastManager.h"
#include "services/OnlineServices.h"

namespace
{
constexpr int32_t LONGEST_PAUSE = 6;  // pauses between attempts grow up to 2 to this power, in seconds

RewardedAds* Ads()
{
    return OnlineServices::Instance().rewardedAds.get();
}

const std::string& AdUnit()
{
    return GameConfig::Instance().rewardedAdUnitAndroid;
}
}

Task<> AdsManager::InitAsync()
{
    // Handlers from an earlier call go first, so that no event is handled twice. The new ones are
    // added before Initialize, so that none of its events is missed.
    _events.clear();
    if (auto* ads = Ads())
    {
        ads->SetPrivacy({.hasConsent = true, .collectsLocation = true});
        _events.push_back(ads->Initialized.Add(
            [this]
            {
                _isInitialized = true;
                LoadRewardedAd();
            }));
        _events.push_back(ads->Loaded.Add(
            [this]
            {
                _retryAttempt = 0;
                Messenger::Publish(AdvertisementLoadedMessage{});
            }));
        _events.push_back(ads->LoadFailed.Add([this] { LoadAgain().Forget(); }));
        _events.push_back(ads->Displayed.Add([this] { StandStill(true); }));
        _events.push_back(ads->Hidden.Add(
            [this]
            {
                StandStill(false);
                LoadRewardedAd();
            }));
        _events.push_back(ads->DisplayFailed.Add(
            [this]
            {
                Fail();
                LoadRewardedAd();
            }));
        _events.push_back(ads->Rewarded.Add(
            [this](const RewardedAds::Reward& reward)
            {
                End(true);
                AppsFlyerManager::Instance().TrackAdsComplete(DataManager::Local<AccountData>().CurrentPlayerId(),
                                                              "reward", reward.network, reward.placement,
                                                              fmt::to_string(reward.revenue), "$");
                FirebaseManager::TrackAdsImpression(reward.revenue, reward.placement);
            }));
        ads->Initialize(GameConfig::Instance().adSdkKey);
    }
    co_await NextFrame(Life());
}

void AdsManager::OnDestroyed()
{
    StandStill(false);
}

void AdsManager::LoadRewardedAd()
{
    if (Ads())
        Ads()->Load(AdUnit());
}

Task<> AdsManager::LoadAgain()
{
    _retryAttempt++;
    // Attempt 1 waits 1000 << 1 = 2000 ms, attempt 3 waits 8000, and from attempt 6 on it stays at
    // 64000. A successful load sets the count back to 0.
    co_await DelayUnscaled(1000 << std::min(_retryAttempt, LONGEST_PAUSE), Life());
    LoadRewardedAd();
}

bool AdsManager::IsRewardAdsAvailable() const
{
    return DataManager::Local<ShopData>().HasApplySkipAds() || (Ads() && Ads()->IsReady(AdUnit()));
}

void AdsManager::SetUserId(const std::string& userId)
{
    if (_isInitialized && Ads())
        Ads()->SetUserId(userId);
}

void AdsManager::ShowRewardAds(const std::string& placement, EarnSource earnSource, const std::string&,
                               Callback onSuccess, Callback onFailed)
{
    // Stored before the first way out, because End and Fail look for them in the fields.
    _onViewAdsSuccess = std::move(onSuccess);
    _onViewAdsFailed = std::move(onFailed);
    if (DataManager::Local<ShopData>().HasApplySkipAds())
    {
        ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::CALL_SKIP_ADS));
        return End(true);
    }
    // With skipping ruled out above, passing this check means that the service exists and has an
    // advertisement ready, so the call to Show needs no null check.
    if (!IsRewardAdsAvailable())
        return Fail();
    Ads()->Show(AdUnit(), placement);
    DataManager::Local<TrackingData>().SetNumberAdsCount();
    FirebaseManager::TrackAdsClick("click", GameExtensions::ToTrackingFormat(earnSource));
}

// Calls at most one of the two callbacks of a request.
void AdsManager::End(bool hasSucceeded)
{
    // Both fields are emptied before the call, so that a callback can start a new request without
    // having its callbacks wiped, and a later event finds nothing to call twice.
    auto success = std::exchange(_onViewAdsSuccess, nullptr);
    auto failed = std::exchange(_onViewAdsFailed, nullptr);
    auto& callback = hasSucceeded ? success : failed;
    // An exception from the callback is logged and goes no further, so that what follows End still
    // runs, such as the toast in Fail or the tracking of a reward.
    try
    {
        if (callback)
            callback();
    }
    catch (const std::exception& error)
    {
        Log::Error("what follows an advertisement failed: {}", error.what());
    }
}

void AdsManager::Fail()
{
    End(false);
    ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized("ads_fail"));
}

// Pauses the game while an advertisement covers the screen.
void AdsManager::StandStill(bool still)
{
    // Acts only on a change, so that being hidden and then destroyed continues the game once, not
    // twice.
    if (std::exchange(_standsStill, still) == still)
        return;
    // The game manager may already be gone when this object is destroyed, so continuing asks for
    // an existing one.
    if (still)
        GameManager::Instance().StopGameFlow();
    else if (auto* game = GameManager::Existing())
        game->ContinueGameFlow();
}
