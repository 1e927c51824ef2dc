#include "game/screens/map/WorldMapOffers.h"

#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/core/TimeUtility.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/player/BattlePassUtil.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/FirebaseManager.h"
#include "game/player/OfferConstant.h"
#include "game/player/ShopData.h"
#include "game/screens/shop/FlashSaleModal.h"
#include "game/screens/shop/GrowPackModal.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr int64_t CLOCKS_DIFFER = 10'000;  // milliseconds that the server's clock may differ from the game's
constexpr int64_t DAY = Constant::TIME_OF_A_DAY_IN_SECONDS;
constexpr const char* FLASH_SALE_BUTTON = "flash_sale_button";
constexpr const FlashSale* GROWING_GIFTS = nullptr;  // stands for them where a flash sale could be named

ShopData& Progress()
{
    return DataManager::Local<ShopData>();
}

// Counts through all scenes: who comes home from each floor of a tower is left in peace.
bool IsTimeForReminder()
{
    auto last = DataManager::Transitioned().LastOfferTime;
    return !last || Time::RealNow() - *last > Constant::TIME_TO_NEXT_PACK_ON_BASE;
}
}

void WorldMapOffers::OnCreated()
{
    Listen(*this, &WorldMapOffers::OnGameStateChanged);
    Listen(*this, &WorldMapOffers::OnChangeRestState);
    _growPackButton->tapped.Add([this] { OpenGrowPack(); });
}

bool WorldMapOffers::Begin()
{
    _growPack = GrowPackUtil::FindRunning();  // perhaps for hours: only what begins now opens in any case
    Show();
    if (IsTimeForReminder() && !_reminder)
        RemindOfGrowPack() || RemindOfFlashSales();
    return _reminder.has_value();
}

void WorldMapOffers::OnUpdate()
{
    if (!GameplayDataManager::IsDataLoaded())
        return;
    Show();
    if (!_calm.IsNow() || !_reminder)
        return;
    if (auto* sale = *std::exchange(_reminder, {}); sale == GROWING_GIFTS)
        OpenGrowPack();
    else if (FeatureUnlockChecker::IsFlashSaleActive(*sale))  // the player may have taken it meanwhile
        OpenFlashSale(*sale);
}

void WorldMapOffers::Show()
{
    ShowBattlePass();
    ShowGrowPack();
    ShowFlashSales();
}

void WorldMapOffers::OnGameStateChanged(const GameStateChangedMessage& message)
{
    if (message.GameStateEventType == GameStateEventType::NewDayReset && !BattlePassUtil::IsUnlocked())
        AskForNextSeason().Forget();
}

// What has begun on the way has waited for this rest.
void WorldMapOffers::OnChangeRestState(const ChangeRestStateMessage& message)
{
    if (!message.IsInRestStation || !IsTimeForReminder() || _reminder)
        return;
    if (nextPopupPack % 2 == 1)
        RemindOfGrowPack() || RemindOfFlashSales();
    else
        RemindOfFlashSales() || RemindOfGrowPack();
}

// Shows the days left, and towards the end a countdown.
void WorldMapOffers::ShowTimeLeft(int64_t end, int64_t countsDownFor, Label& days, TimeRemainElement& time)
{
    int64_t seconds = end - TimeManager::Instance().NowInSeconds();
    bool countsDown = seconds < countsDownFor;
    days.Object().SetActive(!countsDown);
    time.Object().SetActive(countsDown);
    days.SetText(TimeUtility::TextOfDays(seconds / DAY));
    time.SetTimeRemain(end);
}

// The season

void WorldMapOffers::ShowBattlePass()
{
    bool isActive = FeatureUnlockChecker::IsBattlePassActive();
    _battlePassButton->Object().SetActive(isActive);
    if (isActive)
        ShowTimeLeft(TimeManager::ConvertToSeconds(BattlePassUtil::EndTime()), DAY, *_battlePassDayText,
                     *_battlePassTimeRemain);
}

// A new season begins at midnight by the server's clock, so the question waits until that has struck, too.
Task<> WorldMapOffers::AskForNextSeason()
{
    co_await DelayUnscaled(CLOCKS_DIFFER, Life());
    if (auto* settings = FirebaseManager::Existing())
        co_await settings->FetchData();
}

// Flash sales

// Of the offers for levels, and of those for heroes, only the one that began last has a button.
void WorldMapOffers::ShowFlashSales()
{
    for (auto& sale : FLASH_SALES)
    {
        if (!FeatureUnlockChecker::IsFlashSaleActive(sale))
            continue;
        if (!Progress().IsFlashSaleStartedDictionary(sale.packId))
        {
            Progress().SaveTimeFlashSaleStart(sale.packId);
            _reminder = &sale;
        }
        auto& button = _flashSaleButtons[sale.packId];
        if (!button)
        {
            button = Templates::Instantiate(FLASH_SALE_BUTTON, _flashSaleHolder.Get()).Get<FlashSaleButton>();
            button->Init(sale, [this, &sale] { OpenFlashSale(sale); });
        }
    }
    for (auto& [id, button] : _flashSaleButtons)
    {
        auto& sale = *FlashSale::Find(id);
        button->Object().SetActive(FeatureUnlockChecker::IsFlashSaleActive(sale) && Progress().IsNewestOfItsKind(sale));
    }
}

bool WorldMapOffers::RemindOfFlashSales()
{
    bool isAnyAvailable = false;
    for (auto& sale : FLASH_SALES)
        if (FeatureUnlockChecker::IsFlashSaleActive(sale))
        {
            isAnyAvailable = true;
            if (Progress().IsFlashSalePackTriggerNearest(sale.packId))
                _reminder = &sale;
        }
    return isAnyAvailable;
}

void WorldMapOffers::OpenFlashSale(const FlashSale& sale)
{
    WindowNavigator::Instance().LoadModal({ModalId::FLASH_SALE}, std::make_shared<FlashSaleModalData>(sale)).Forget();
    NoteOpened(&sale);
}

// The growing gifts

void WorldMapOffers::ShowGrowPack()
{
    if (auto chain = GrowPackUtil::FindUnlocked(); chain && !Progress().GrowPackStartTime(chain->dataId))
        Progress().StartGrowPack(chain->dataId, TimeManager::Instance().NowInSeconds());
    bool wasRunning = bool(_growPack.chain);
    _growPack = GrowPackUtil::FindRunning();
    _growPackButton->Object().SetActive(bool(_growPack.chain));
    if (!_growPack.chain)
        return;
    ShowTimeLeft(_growPack.timeStart + _growPack.chain->duration, 2 * DAY, *_growPackDayText, *_growPackTimeRemain);
    if (!wasRunning)
        RemindOfGrowPack();
}

bool WorldMapOffers::RemindOfGrowPack()
{
    if (_growPack.chain)
        _reminder = GROWING_GIFTS;
    return bool(_growPack.chain);
}

void WorldMapOffers::OpenGrowPack()
{
    if (!_growPack.chain)
        return;
    auto data = std::make_shared<GrowPackModalData>();
    data->data = _growPack.chain;
    data->timeStart = _growPack.timeStart;
    WindowNavigator::Instance().LoadModal({ModalId::GROW_PACK}, std::move(data)).Forget();
    NoteOpened(GROWING_GIFTS);
}

// What the player has looked at himself doesn't open again by itself.
void WorldMapOffers::NoteOpened(const FlashSale* offer)
{
    if (_reminder == offer)
        _reminder.reset();
    DataManager::Transitioned().LastOfferTime = Time::RealNow();
    nextPopupPack++;
}
