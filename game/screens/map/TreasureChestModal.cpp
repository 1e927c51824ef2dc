/*
 * Works out what a chest holds for this player, shows it in a window and pays it out once. The
 * constructor of TreasureChestReward fixes the amounts and records the chest as open in MapData;
 * Claim clears that record, pays into the wallet and lowers the day's remaining count. The claim
 * button, the end of an advertisement, quitting and Cleanup all lead to Claim, and its flag lets
 * only the first call through. ClaimLeftOpen rebuilds a reward from a record that is still there
 * and claims it.
 */
#include "game/screens/map/TreasureChestModal.h"

#include "game/config/WorldTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameExtensions.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/player/AdsManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/MapData.h"
#include "game/player/WalletData.h"
#include "game/ui/ResourceIcons.h"

using LocalizationUtils::GetTreasureChestLocalized;

// The content

TreasureChestReward::TreasureChestReward(const ResourceData& resourceData, ChestType chestSourceType)
    : _finalResourceData(resourceData), _isEmpty(DataManager::Local<MapData>().GetValueCurrentRemaining() <= 0)
{
    auto row = DataManager::Config().Find<WorldChestConfig>(chestSourceType);
    if (!row)
        throw AssetError("nobody knows this kind of chest");
    // Only gold earns a bonus for chests claimed without an advertisement. The division drops the
    // remainder: if a step took 3 chests, 7 of them would give 2 steps, and a scaleAds of 2 would
    // become 2 * (2 + 1) = 6. The steps raise only the amount for an advertisement.
    if (resourceData.resourceType == ResourceType::Gold)
        _bonusSteps = DataManager::Local<MapData>().ChestSkipAds() / Constant::UP_SCALE_CHEST;
    _valueScaleAds = row->scaleAds * (_bonusSteps + 1);
    // Each kind of chest names one resource that doesn't grow with the player's level.
    if (resourceData.resourceType != row->resourceTypeIgnoreScaleLevel)
        _finalResourceData.resourceNumber *=
            row->GetRatioScaleReturnResource(DataManager::Local<WalletData>().PlayerLevel());
    // The record keeps the amount from before the level scaling, because ClaimLeftOpen passes it
    // through this constructor again. Storing the final amount would scale it twice. An empty
    // chest leaves no record, as there is nothing to pay later.
    if (!IsEmpty())
        DataManager::Local<MapData>().SetOpenChest({{resourceData, chestSourceType}});
}

ResourceData TreasureChestReward::Amount(bool byAds) const
{
    // Multiplies a copy, so that asking again, as ShowReward and Claim do, gives the same amount.
    ResourceData amount = _finalResourceData;
    amount.resourceNumber *= byAds ? _valueScaleAds : 1;
    return amount;
}

void TreasureChestReward::Claim(bool byAds)
{
    // The flag is set before anything is paid, so a call that arrives during the steps below
    // already finds it set.
    if (std::exchange(_isClaimed, true) || IsEmpty())
        return;
    auto& chests = DataManager::Local<MapData>();
    chests.SetOpenChest({});
    auto amount = Amount(byAds);
    std::string type = ToText(amount.resourceType);
    // This changes the bonus of later chests only, since this one's was fixed in the constructor.
    // An advertisement starts the count anew; a plain claim of any resource raises it.
    chests.SetChestSkipAds(byAds ? 0 : chests.ChestSkipAds() + 1);
    auto arrived = DataManager::Local<WalletData>().AddResource(
        amount, byAds ? ResourceEarnSourceType::TreasureChestAds : ResourceEarnSourceType::TreasureChest, true,
        byAds ? TrackingKey::WATCH_ADS : TrackingKey::TREASURE_CHEST, true);
    chests.SubtractValueCurrentRemaining();
    ToastManager::Instance().ShowToastWithVisualResource(arrived);
    if (byAds)
        FirebaseManager::TrackAdsReward(ToText(EarnSource::AdsTreasureChest), type, amount.resourceNumber);
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::OpenTreasureChest, "-1", 1});
    FirebaseManager::TrackOpenChest(type, GameExtensions::ToTrackingFormat(amount.resourceType), amount.resourceNumber,
                                    byAds);
}

void TreasureChestReward::ClaimLeftOpen()
{
    // Pays the plain amount, scaled by the level the player has now.
    if (auto chest = DataManager::Local<MapData>().OpenChest())
        TreasureChestReward(chest->resourceData, chest->chestSourceType).Claim(false);
}

// The window

Task<> TreasureChestModal::Initialize(std::shared_ptr<TreasureChestModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("no chest to open");
    _reward = std::make_shared<TreasureChestReward>(modalData->resourceData, modalData->chestSourceType);
    ShowReward();
    ShowCount();
    ShowTimeUntilReset();
    _claimButton->tapped.Add([this] { Claim(); });
    _adsButton->tapped.Add([this] { ClaimByAds(); });
    // A new day changes the count and the countdown, but not the reward: whether it is empty was
    // settled when the window opened.
    _gameStateChangedMessageRegistry = Messenger::Subscribe<GameStateChangedMessage>(
        *this,
        [this](auto& message)
        {
            if (message.GameStateEventType != GameStateEventType::NewDayReset)
                return;
            ShowCount();
            ShowTimeUntilReset();
        });
    return {};
}

void TreasureChestModal::ShowReward()
{
    // Empty takes precedence over missed, in the title as well as in the objects below.
    bool isEmpty = _reward->IsEmpty(), isMissing = ownerModalData->isMissing;
    _titleText->SetText(GetTreasureChestLocalized(isEmpty     ? "failed_to_find_treasure"
                                                  : isMissing ? "missed_treasure"
                                                              : "treasure_discovered"));
    _claimText->SetText(isEmpty ? GetTreasureChestLocalized("tap_to_exit")
                                : LocalizationUtils::GetGeneralLocalized(LocalizeKeys::CLAIM));
    _descriptionText->SetText(GetTreasureChestLocalized("no_more_treasure_for_today"));
    _countLabelText->SetText(GetTreasureChestLocalized("remaining"));
    _missedText->Object().SetActive(!isEmpty && isMissing);
    _adsButton->Object().SetActive(!isEmpty);
    for (auto& object : {_rewardHolder, _chestIcon})
        object->SetActive(!isEmpty);
    for (auto& object : {_emptyHolder, _emptyChestIcon})
        object->SetActive(isEmpty);
    // A chest with content plays exactly one of the two effects, an empty one neither.
    _normalEffect->SetActive(!isEmpty && !_reward->HasBonus());
    _bonusEffect->SetActive(!isEmpty && _reward->HasBonus());

    auto show = [](const ReturnResourcesItem& item, const ResourceData& amount)
    {
        item.iconReturnResources->SetSprite(ResourceIcons::Of(amount));
        item.valueReturnResourcesText->SetText(std::to_string(amount.resourceNumber));
    };
    show(_returnResourcesItem, _reward->Amount(false));
    show(_adsReturnResourcesItem, _reward->Amount(true));
    _scaleAdsText->SetText("X" + std::to_string(_reward->ScaleAds()));
}

void TreasureChestModal::ShowCount()
{
    // A count below zero is shown as 0.
    _countValueText->SetText(fmt::format("{}/{}", std::max(DataManager::Local<MapData>().GetValueCurrentRemaining(), 0),
                                         Constant::VALUE_MAX_REMAINING_TREASURE_CHEST));
}

void TreasureChestModal::ShowTimeUntilReset()
{
    _timeRemainElement->SetTimeRemain(TimeManager::Instance().EndOfThis(Constant::TIME_OF_A_DAY_IN_SECONDS));
}

void TreasureChestModal::Claim()
{
    // Cleanup claims again when the window goes, which then does nothing.
    _reward->Claim(false);
    Close(true);
}

void TreasureChestModal::ClaimByAds()
{
    // The callbacks share ownership of the reward and test self, since the window may be gone when
    // they run. The second one pays the plain amount.
    auto end = [reward = _reward, self = Ref(this)](bool byAds)
    {
        reward->Claim(byAds);
        if (self)
            self->Close(true);
    };
    AdsManager::Instance().ShowRewardAds(
        TrackingKey::ADS_TREASURE_CHEST, EarnSource::AdsTreasureChest, "", [end] { end(true); }, [end] { end(false); });
}

// A player who quits gets the content at once.
void TreasureChestModal::OnApplicationQuit()
{
    // Quitting may come before Initialize has made a reward.
    if (_reward)
        _reward->Claim(false);
}

Task<> TreasureChestModal::Cleanup()
{
    // Covers a window that closes without either button; after an earlier claim this has no
    // effect.
    _reward->Claim(false);
    _gameStateChangedMessageRegistry.Dispose();
    return {};
}
