/*
 * Offers a revival against a countdown: for gems, for an advertisement, or not at all. Initialize
 * fills in the texts and the time, OnUpdate runs the clock, and the taps, the clock and Cleanup
 * meet in End. End empties ownerModalData; OnUpdate, ReviveForGems and the advertisement's
 * callback read that as already answered, so the first answer wins. GetTerms supplies price,
 * duration and tracking keys, chosen by isOnWorldMap.
 */
#include "game/screens/map/ReviveModal.h"

#include "engine/app/Time.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/player/FirebaseManager.h"
#include "game/player/MapData.h"
#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/AdvertisementSign.h"
#include "game/ui/WindowNavigator.h"

using namespace ReviveConstant;
using LocalizationUtils::GetDungeonGameplayLocalized;

constexpr float LAST_PRESS = 0.15f;  // seconds after the countdown: buttons answer a moment after they are pressed

// Both tables are static, so the reference doesn't depend on the window: ReviveForGems still uses
// it after End.
const ReviveModal::Terms& ReviveModal::GetTerms() const
{
    static const Terms WORLD{.descriptionKey = "you_are_almost_there",
                             .gems = VALUE_REQUIRED_GEM_TO_REVIVE_WORLD,
                             .seconds = VALUE_TIME_KEEP_REVIVE_WORLD,
                             .spendSource = ResourceSpendSourceType::ReviceModal,
                             .adsPlacement = TrackingKey::ADS_REVIVE_WORLD,
                             .adsSource = EarnSource::AdsReviveWorld};
    static const Terms DUNGEON{.descriptionKey = "explore_a_dungeon_to_obtain_rewards",
                               .gems = VALUE_REQUIRED_GEM_TO_REVIVE_DUNGEON,
                               .seconds = VALUE_TIME_KEEP_REVIVE_DUNGEON,
                               .spendSource = ResourceSpendSourceType::DungeonReviceModal,
                               .adsPlacement = TrackingKey::ADS_REVIVE_DUNGEON,
                               .adsSource = EarnSource::AdsDungeonRevive};
    return isOnWorldMap ? WORLD : DUNGEON;
}

Task<> ReviveModal::Initialize(std::shared_ptr<ReviveModalData>)
{
    auto& terms = GetTerms();
    _titleText->SetText(GetDungeonGameplayLocalized("revive"));
    _descriptionText->SetText(GetDungeonGameplayLocalized(terms.descriptionKey) + "!");
    _giveUpText->SetText(GetDungeonGameplayLocalized(LocalizeKeys::GIVE_UP));
    _gemText->SetText(std::to_string(terms.gems));
    // Only on the world map is a price the player can't pay coloured. The colour is set once,
    // here; ReviveForGems asks the wallet again at the tap.
    if (isOnWorldMap && !DataManager::Local<WalletData>().EnoughResource({ResourceType::Gem, 0, terms.gems}))
        _gemText->SetColor(Constant::PriceColor(false));
    ShowAdsLeft();
    _giveUpButton->tapped.Add([this] { End(false); });
    _reviveGemButton->tapped.Add([this] { ReviveForGems(); });
    _reviveAdsButton->tapped.Add([this] { ReviveByAds(); });
    _reviveAdsButton->SetCosts(AdvertisementSign::Costs());
    _valueTimeKeepRevive = float(terms.seconds);
    return {};
}

void ReviveModal::ShowAdsLeft()
{
    std::string text = LocalizationUtils::GetShopLocalized(LocalizeKeys::FREE);
    // In a dungeon no count of advertisements applies, so the label goes without one and the
    // button isn't disabled here.
    if (!isOnWorldMap)
        return _adsText->SetText(text);
    int32_t left = DataManager::Local<MapData>().GetValueCurrentRemainingReviveWorld();
    _adsText->SetText(fmt::format("{} ({}/{})", text, left, VALUE_MAX_WATCH_ADS_REVIVE_WORLD));
    _reviveAdsButton->SetInteractable(left > 0);
}

// Counts in real time, for the game is paused. The countdown waits until the window has arrived, and while another
// window or an advertisement hides it.
void ReviveModal::OnUpdate()
{
    auto* ads = AdsManager::Existing();
    // ownerModalData is empty once an answer was given, so a window that is still closing neither
    // counts on nor gives up again.
    if (!ownerModalData || WindowNavigator::Instance().Top() != this || (ads && ads->IsShowing()))
        return;
    if (_hasEntered)
        _valueTimeKeepRevive -= Time::UnscaledDelta();
    // The time runs on below zero for LAST_PRESS, but the display stops at zero. At -0.1 the bar
    // is empty, the label reads 0 and a late press still counts; at -0.15 the window gives up. The
    // label drops fractions: 4.9 shows as 4.
    float left = std::max(_valueTimeKeepRevive, 0.0f);
    _timeFillImage->fill = left / float(GetTerms().seconds);
    _timeText->SetText(std::to_string(int32_t(left)));
    if (_valueTimeKeepRevive <= -LAST_PRESS)
        End(false);
}

void ReviveModal::ReviveForGems()
{
    auto& terms = GetTerms();
    // A second tap after an answer must not cost gems again.
    if (!ownerModalData)
        return;
    if (!DataManager::Local<WalletData>().EnoughResource({ResourceType::Gem, 0, terms.gems}))
        return ShowToast(LocalizationUtils::GetShortageLocalized(ResourceType::Gem));
    End(true);
    DataManager::Local<WalletData>().RemoveResource({ResourceType::Gem, 0, terms.gems}, terms.spendSource, "Confirm");
}

void ReviveModal::ReviveByAds()
{
    auto& terms = GetTerms();
    // The window may be gone or answered when the reward arrives, so the callback holds a Ref and
    // checks both before it touches anything.
    auto revive = [self = Ref(this)]
    {
        if (!self || !self->ownerModalData)
            return;
        // An attempt is used up only when the reward arrives, not when the advertisement starts.
        if (self->isOnWorldMap)
            DataManager::Local<MapData>().SubtractValueCurrentRemainingReviveWorld();
        self->End(true);
    };
    AdsManager::Instance().ShowRewardAds(terms.adsPlacement, terms.adsSource, "", revive, {});
    FirebaseManager::TrackAdsReward(ToText(terms.adsSource), TrackingKey::REVIVE_HERO, 0);
}

void ReviveModal::End(bool isRevived)
{
    Close(true);
    // The member is emptied before the callback runs: if the callback leads back here, nothing is
    // called twice. The local data keeps the callbacks alive during the call.
    if (auto data = std::exchange(ownerModalData, nullptr))
        (isRevived ? data->reviveSucceededCallbackAction : data->giveUpReviveCallbackAction)();
}

// Closing the window without an answer means giving up.
Task<> ReviveModal::Cleanup()
{
    // After an answer ownerModalData is already empty, and this runs neither callback.
    End(false);
    return {};
}
