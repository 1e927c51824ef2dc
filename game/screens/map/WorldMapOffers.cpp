#include "game/screens/map/WorldMapOffers.h"

#include "engine/app/Time.h"
#include "engine/content/Localization.h"
#include "engine/content/Templates.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/core/TimeUtility.h"
#include "game/gameplay/TeamMessages.h"
#include "game/player/BattlePassUtil.h"
#include "game/player/DataMessages.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/FirebaseManager.h"
#include "game/player/GrowPackUtil.h"
#include "game/player/HeroMessages.h"
#include "game/player/OfferConstant.h"
#include "game/player/OfferMessages.h"
#include "game/player/ServiceMessages.h"
#include "game/player/ShopData.h"
#include "game/screens/shop/GrowPackModal.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr int64_t CLOCKS_DIFFER = 10'000;  // milliseconds that the server's clock may differ from the game's
constexpr int64_t DAY = Constant::TIME_OF_A_DAY_IN_SECONDS;
constexpr const char* FLASH_SALE_BUTTON = "flash_sale_button";

ShopData& Progress()
{
    return DataManager::Local<ShopData>();
}
}

void WorldMapOffers::OnCreated()
{
    On(&WorldMapOffers::OnGameStateChanged);
    On(&WorldMapOffers::OnGameActionNotified);
    On(&WorldMapOffers::OnAddHeroFragment);
    On(&WorldMapOffers::OnChangeRestState);
    On(&WorldMapOffers::OnDataUpdated);
    On(&WorldMapOffers::OnFetchRemoteConfig);
    On(&WorldMapOffers::OnEndFlashSale);
    On(&WorldMapOffers::OnNextPackPriorityRemind);
}

bool WorldMapOffers::Begin()
{
    _timeLastCheckPack = Time::RealNow();
    _growPackButton->tapped.Add([this] { OnClickGrowPackButton(); });
    Localization::Changed().Add(*this,  // the letter that stands for days depends on the language
                                [this]
                                {
                                    ShowBattlePassButton();
                                    ShowGrowPackButton();
                                });
    ShowBattlePassButton();
    ShowGrowPackButton();
    ShowFlashSales();
    return RemindOfGrowPack() || RemindOfFlashSales();
}

void WorldMapOffers::OnUpdate()
{
    if (_calm.IsNow() && _reminder)
        std::exchange(_reminder, nullptr)();
}

void WorldMapOffers::OnGameStateChanged(const GameStateChangedMessage& message)
{
    if (message.GameStateEventType == GameStateEventType::PlayerLevelChanged)
    {
        ShowBattlePassButton();
        ShowFlashSales();
    }
    else if (message.GameStateEventType == GameStateEventType::NewDayReset)
    {
        ShowBattlePassButton();
        ShowGrowPackButton();
        if (!BattlePassUtil::IsUnlocked())
            AskForNextSeason().Forget();
    }
}

void WorldMapOffers::OnGameActionNotified(const GameActionNotifiedMessage& message)
{
    if (message.GameActionType == GameActionType::UnlockMapFog)
        ShowGrowPackButton();
}

void WorldMapOffers::OnChangeRestState(const ChangeRestStateMessage& message)
{
    if (message.IsInRestStation)
        RemindOfOneKind();
}

// Offers may run longer, or again, because a wrong clock was corrected.
void WorldMapOffers::OnDataUpdated(const DataUpdatedMessage& message)
{
    if (message.DataUpdatedType != DataUpdatedType::Shop)
        return;
    ShowFlashSales();
    ShowGrowPackButton();
}

void WorldMapOffers::OnFetchRemoteConfig(const FetchRemoteConfigSuccess&)
{
    ShowBattlePassButton();
    ShowGrowPackButton();
    RemindOfGrowPack();
}

void WorldMapOffers::OnEndFlashSale(const EndFlashSaleMessage& message)
{
    if (auto found = _flashSaleButtons.find(message.UniquePackId); found != _flashSaleButtons.end())
        found->second->Object().SetActive(false);
}

// Shows the days left, and towards the end a countdown.
void WorldMapOffers::ShowTimeLeft(int64_t seconds, int64_t countsDownBelow, Label& days, TimeRemainElement& time,
                                  std::function<void()> onFinish)
{
    bool countsDown = seconds < countsDownBelow;
    days.Object().SetActive(!countsDown);
    time.Object().SetActive(countsDown);
    days.SetText(TimeUtility::TextOfDays(seconds / DAY));
    time.Cancel();
    if (countsDown)
        time.SetTimeRemain(TimeManager::Instance().NowInSeconds() + seconds, TimeFormatType::AutoDetect,
                           std::move(onFinish));
}

void WorldMapOffers::ShowBattlePassButton()
{
    auto& button = _battlePassButton->Object();
    button.SetActive(FeatureUnlockChecker::IsBattlePassActive());
    if (button.IsActive())
        ShowTimeLeft(TimeManager::ConvertToSeconds(BattlePassUtil::EndTime()) - TimeManager::Instance().NowInSeconds(),
                     DAY, *_battlePassDayText, *_battlePassTimeRemain, [this] { ShowBattlePassButton(); });
}

// A new season begins at midnight by the server's clock, so the question waits until that has struck, too.
Task<> WorldMapOffers::AskForNextSeason()
{
    co_await DelayUnscaled(CLOCKS_DIFFER, Life());
    if (auto* settings = FirebaseManager::Existing())
        co_await settings->FetchData();
}

// Flash sales

// Begins those whose conditions have been met, perhaps while the team was in another scene.
void WorldMapOffers::ShowFlashSales()
{
    for (auto& sale : FLASH_SALES)
        if (FeatureUnlockChecker::IsFlashSaleActive(sale))
        {
            if (!Progress().IsFlashSaleStartedDictionary(sale.packId))
            {
                Progress().SaveTimeFlashSaleStart(sale.packId);
                RemindOfFlashSale(sale);
            }
            CreateFlashSaleButton(sale.packId);
        }
    CheckShowFlashSaleButton();
}

bool WorldMapOffers::RemindOfFlashSales()
{
    bool isAnyAvailable = false;
    for (auto& sale : FLASH_SALES)
        if (FeatureUnlockChecker::IsFlashSaleActive(sale))
        {
            isAnyAvailable = true;
            if (Progress().IsFlashSalePackTriggerNearest(sale.packId))
                RemindOfFlashSale(sale);
        }
    return isAnyAvailable;
}

// The player may have taken the offer before the moment comes.
void WorldMapOffers::RemindOfFlashSale(const FlashSale& sale)
{
    _reminder = [this, &sale]
    {
        if (FeatureUnlockChecker::IsFlashSaleActive(sale))
            _flashSaleButtons[sale.packId]->Open();
    };
}

void WorldMapOffers::CreateFlashSaleButton(int32_t packId)
{
    auto& button = _flashSaleButtons[packId];
    if (!button)
        button = Templates::Instantiate(FLASH_SALE_BUTTON, _flashSaleHolder.Get()).Get<FlashSaleButton>();
    button->Init(packId, [this] { CheckShowFlashSaleButton(); });
}

// Of the offers for levels, and of those for heroes, only the one that began last has a button.
void WorldMapOffers::CheckShowFlashSaleButton()
{
    for (auto& [id, button] : _flashSaleButtons)
    {
        auto& sale = *FlashSale::Find(id);
        button->Object().SetActive(FeatureUnlockChecker::IsFlashSaleActive(sale) && Progress().IsNewestOfItsKind(sale));
    }
}

// The growing gifts

void WorldMapOffers::ShowGrowPackButton()
{
    auto running = FeatureUnlockChecker::IsGrowPackActive() ? GrowPackUtil::FindRunning() : GrowPackUtil::Running();
    if (running.chain && !_growPackButton->Object().IsActive())
        RemindOfGrowPack();  // it is new
    _growPackButton->Object().SetActive(bool(running.chain));
    if (running.chain)
        ShowTimeLeft(running.timeStart + running.chain->duration - TimeManager::Instance().NowInSeconds(), 2 * DAY,
                     *_growPackDayText, *_growPackTimeRemain, [this] { ShowGrowPackButton(); });
}

bool WorldMapOffers::RemindOfGrowPack()
{
    if (!FeatureUnlockChecker::IsGrowPackActive() || !GrowPackUtil::FindRunning().chain)
        return false;
    _reminder = [this] { OnClickGrowPackButton(); };
    return true;
}

void WorldMapOffers::OnClickGrowPackButton()
{
    auto running = GrowPackUtil::FindRunning();
    if (!running.chain)
        return;
    auto data = std::make_shared<GrowPackModalData>();
    data->data = running.chain;
    data->timeStart = running.timeStart;
    WindowNavigator::Instance().LoadModal({ModalId::GROW_PACK}, std::move(data)).Forget();
    nextPopupPack++;
}

// Offers that open by themselves

// Called when the team rests. Rests bring an offer only now and then.
void WorldMapOffers::RemindOfOneKind()
{
    if (Time::RealNow() - _timeLastCheckPack <= Constant::TIME_TO_NEXT_PACK_ON_BASE)
        return;
    _timeLastCheckPack = Time::RealNow();
    ShowGrowPackButton();
    ShowFlashSales();
    if (nextPopupPack % 2 == 1)
        RemindOfGrowPack() || RemindOfFlashSales();
    else
        RemindOfFlashSales() || RemindOfGrowPack();
}
