/*
 * Runs the pub, where guests arrive and the player recruits one of them, at a chosen multiplier.
 * Initialize either shows the guests already stored or, if new ones are due, goes through Refresh,
 * which draws new guests, resets the choice and starts the animated welcome. The chosen way drives
 * the fragments on the cards and the prices of both recruiting and rerolling. While the window is
 * blocked or gone, new guests are postponed by a flag and an ended timer instead of being lost.
 */
#include "game/screens/heroes/GachaModal.h"

#include "engine/objects/Hooks.h"
#include "engine/objects/WhileHere.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/TimeManager.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/WorldTimers.h"
#include "game/player/FeatureMessages.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/HeroesData.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletData.h"
#include "game/presentation/AudioController.h"
#include "game/screens/heroes/RefreshGachaModal.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/PriceWarning.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/StorePage.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr int64_t BETWEEN_CARDS = 300;  // milliseconds
constexpr float LEVEL_FILL_TIME = 0.2f;

// For new guests who can't come in now, since the window is busy or closed. They come later, also after a restart: the
// player may have paid for them.
void LetGuestsWait()
{
    DataManager::Local<HeroesData>().EndTimeRefreshGacha();
    // Stays set until Refresh has really brought new guests in and clears it.
    DataManager::Transitioned().IsAvailableRefreshGacha = true;
}
}

Task<> GachaModal::Initialize(std::shared_ptr<ModalData>)
{
    auto& player = DataManager::Local<HeroesData>();
    // The level follows from the number of recruits so far. Without one the window could show
    // neither progress nor a description, so it fails early.
    _currentGachaRarityConfigItem = DataManager::Config().GetGachaRarityItem(player.TotalRecruit());
    if (!_currentGachaRarityConfigItem)
        throw AssetError("the pub has no level");
    // The starting point for TellOfFirstRecruit, so it must be taken before anything can be
    // recruited here.
    _lastRecruit = player.TotalRecruit();
    for (auto& object : _listObjectAnimateOnRecruit)
        _placesOfObjects.push_back(object->Place());

    InitButtons();
    // Has to run before the cards are filled: RewardScale and Way depend on the chosen way, which
    // is set in there.
    InitToggles();
    UpdateLevelGacha();
    _gameStateChangedMessageRegistry = Messenger::Subscribe<GameStateChangedMessage>(
        [this](const GameStateChangedMessage& message) { OnGameStateChanged(message); });
    if (HeroGacha::IsRefreshGacha())
        co_return Refresh();
    auto& guests = player.UserGachaHeros();
    for (size_t i = 0; i < _cards.size(); i++)
        _cards[i]->Init(i < guests.size() ? *guests[i] : UserGachaHeroData(), RewardScale(), false);
    DisplayTimeRefresh();
    ShowButtonRecruitReroll(HeroGacha::IsReroll());
    RunTutorial();
}

// A recruitment that has begun is completed, however the window closes.
Task<> GachaModal::Cleanup()
{
    // Stops the running show first, so it can't go on changing the cards while the recruitment is
    // completed below.
    _show.Cancel();
    _gameStateChangedMessageRegistry.Dispose();
    RunHook("Cleanup", *this,
            [this]
            {
                // Completed before the first recruit is announced, because the recruit made here
                // may be that first one.
                CompleteRecruit();
                TellOfFirstRecruit();
                // Uses Existing instead of Instance, so closing does not bring a navigator into
                // being when there is none.
                if (auto* windows = WindowNavigator::Existing(); windows && _isGoodMoment && StorePage::CanBeReviewed())
                    windows->LoadModal({ModalId::RATE_US_MODAL}).Forget();
            });
    return {};
}

void GachaModal::OnClose()
{
    Close(true);
    TellOfFirstRecruit();
}

// The first recruit opens the window that manages heroes.
void GachaModal::TellOfFirstRecruit()
{
    int32_t recruits = DataManager::Local<HeroesData>().TotalRecruit();
    // Both OnClose and Cleanup call this, yet the message goes out once: the first call sees 0
    // become 1 and stores 1, and the next one finds 1 as the old value.
    if (std::exchange(_lastRecruit, recruits) <= 0 && recruits > 0)
        Messenger::Publish(FeatureUnlockedMessage{FeatureUnlockedType::ManagerHero});
}

void GachaModal::InitButtons()
{
    _recruitButton->tapped.Add([this] { OnClickRecruit(); });
    _rerollButton->tapped.Add([this] { OnClickReroll(); });
    _closeRerollButton->tapped.Add([this] { Refresh(); });
    _refreshButton->tapped.Add([this] { OnClickRefreshButton(); });
    _levelIconButton->tapped.Add([this] { _levelDescription->SetActive(!_levelDescription->IsActive()); });
    _cheatShowIdHero->tapped.Add([this] { OnClickCheatShowIdHero(); });
}

void GachaModal::OnClickCheatShowIdHero()
{
    // The first card decides for all, so they end up in the same state even if they differed
    // before.
    bool isShowing = _cards.front()->IsShowingIdHero();
    for (auto& card : _cards)
        card->ShowIdHero(!isShowing);
}

void GachaModal::OnClickRefreshButton()
{
    // No refresh is offered during an animation or recruitment, as its cards would be replaced
    // underneath it.
    if (IsBlocked())
        return;
    // Holds a reference that turns empty when the window is gone. The callback may run after that,
    // and the refresh the player has earned must then be kept for later.
    auto refresh = [self = Ref(this)]
    {
        if (self)
            self->Refresh();
        else  // the window was closed before the advertisement ended
            LetGuestsWait();
    };
    WindowNavigator::Instance()
        .LoadModal({ModalId::REFRESH_GACHA}, std::make_shared<RefreshGachaModalData>(std::move(refresh)))
        .Forget();
}

void GachaModal::OnGameStateChanged(const GameStateChangedMessage& message)
{
    // A new day can change the price of a reroll but not the guests, so only the price is drawn
    // again.
    if (message.GameStateEventType == GameStateEventType::NewDayReset)
        InitUIPriceReroll();
    else if (message.GameStateEventType == GameStateEventType::RefreshGachaCompleted)
        Refresh();
}

void GachaModal::RunTutorial()
{
    auto& player = DataManager::Local<HeroesData, WalletData>();
    auto* teacher = HardTutorialPanel::Existing();
    // The lesson is for a player who has recruited nobody yet and can pay for the chosen way;
    // otherwise it would point at a button he can't use. It starts at most once at a time.
    if (!teacher || _isShowingTut || player.TotalRecruit() != 0 || !player.EnoughResource(Way().requiredResourceData))
        return;
    _isShowingTut = true;
    auto leader = Singleton::Of<PlayerService>().GetLeaderHeroFragment();
    teacher->ShowDialog(LocalizationUtils::GetTutorialLocalized(LocalizeKeys::TUT_GACHA_DESCRIPTION), "priest",
                        leader ? leader->id : "", true, true,
                        WhileHere(*this, [this, teacher] { teacher->FocusUntilPressed(*_recruitButton); }));
}

// The lesson ends at the way out, for the new hero waits outside.
void GachaModal::EndTutorial()
{
    // The flag is cleared only if the tutorial panel exists, and clearing it in the same step
    // keeps a second call from pointing at the exit again.
    if (auto* teacher = HardTutorialPanel::Existing(); teacher && std::exchange(_isShowingTut, false))
        teacher->FocusUntilPressed(*_backButton, []
                                   { Messenger::Publish(CloseFeatureByTutorialMessage{FeatureUnlockedType::Gacha}); });
}

// Ways to recruit

void GachaModal::InitToggles()
{
    // The order of the toggles defines the index that is used for _ways, for _way and for the
    // stored choice. Changing that order changes what a stored index means.
    for (auto& [id, toggle] : _toggles)
    {
        auto way = DataManager::Config().Find<ResourceGachaHeroConfig>(id);
        if (!way)
            throw AssetError("the pub can't recruit " + id);
        // The ratio is cut to a whole number for display: 10 becomes "10x".
        for (auto* label : toggle->Object().GetAllInChildren<Label>(true))
            label->SetText(std::to_string(int32_t(way->rewardRatioScale)) + "x");
        toggle->AddListener(
            [this, i = _ways.size()](bool isOn)
            {
                if (isOn)
                    LoadToggleByIndex(i);
            });
        _ways.push_back(way);
    }
    if (!FeatureUnlockChecker::IsGachaScaleRecruitUnlocked())
        _toggleContainer->SetLocalScale({0, 0});
    // Forces the stored index into range: with 3 ways, -1 becomes 0 and 7 becomes 2. At least one
    // toggle has to be set up for this.
    _way = std::min(size_t(std::max(DataManager::Local<HeroesData>().IndexMultiplierCardHeroGacha(), 0)),
                    _ways.size() - 1);
}

void GachaModal::LoadToggleByIndex(size_t index)
{
    _way = index;
    // Stored at once, so the choice is still there when the window is opened again.
    DataManager::Local<HeroesData>().SetIndexMultiplierCardHeroGacha(int32_t(index));
    for (auto& card : _cards)
    {
        card->SetNumberCard(int32_t(index));
        card->ScaleRecruitUI(RewardScale());
    }
    auto& price = Way().requiredResourceData;
    _recruitPriceIcon->SetSprite(ResourceIcons::Of(price));
    // The old price is where the counter starts, so going from 100 to 1000 counts up. On the first
    // call there is none, and the price is shown without counting.
    int64_t last = std::exchange(_lastValueRecruitResourceRequiredText, price.resourceNumber);
    _recruitPriceText->UpdateText(last > 0 ? last : price.resourceNumber, price.resourceNumber);
    // The component is added once and reused afterwards; only its price changes with the way.
    _recruitPriceText->Object().GetOrAdd<PriceWarning>().price = price;
}

// Switches between the two states of the window: choosing a guest, or paying for another one after
// a recruitment. While a reroll is offered, the multiplier can't be changed and refreshing is off.
void GachaModal::ShowButtonRecruitReroll(bool isReroll)
{
    _recruitButton->Object().SetActive(!isReroll);
    _toggleContainer->SetActive(!isReroll);
    _rerollButton->Object().SetActive(isReroll);
    _closeRerollButton->Object().SetActive(isReroll);
    _refreshButton->SetInteractable(!isReroll);
    _refreshGreyEffect->amount = isReroll ? 1 : 0;
    _descriptionText->SetText(
        LocalizationUtils::GetGachaLocalized(isReroll ? LocalizeKeys::YOU_CAN_RECRUIT_AN_ADDITIONAL_HERO
                                                      : LocalizeKeys::OBTAIN_ONE_OF_THE_AVAILABLE_HEROES));
    _toggles[_way].toggle->Click();
    // Called directly as well, so the cards and price are set even if the click leaves the toggle
    // as it was and no listener runs.
    LoadToggleByIndex(_way);
    InitUIPriceReroll();
}

void GachaModal::InitUIPriceReroll()
{
    auto [price, fullNumber, isSale] = HeroGacha::GetRerollPrice(Way());
    ShowPrice(price, *_rerollPriceIcon, *_rerollPriceText);
    // Shows the full price next to the reduced one, and is therefore visible only during a sale.
    _discountText->SetText(std::to_string(fullNumber));
    _discountText->Object().SetActive(isSale);
}

// The pub's level

void GachaModal::UpdateLevelGacha()
{
    // A level that has just been filled stays visible until the next recruitment.
    int32_t recruits = DataManager::Local<HeroesData>().TotalRecruit();
    auto& level = _currentGachaRarityConfigItem;
    // With a level of 10 recruits, the tenth leaves it in place as 10/10, and the eleventh moves
    // on to the next one.
    if (level->totalRecruit < recruits)
        level = DataManager::Config().GetGachaRarityItem(recruits);
    bool isLast = level->id == DataManager::Config().Loaded<GachaRarityConfig>()->items.back().id;
    // A level without a look of its own keeps the previous icon, texts and colours; the
    // description below is updated in any case.
    if (auto found = std::ranges::find(_levelGachas, level->id, &LevelGachaUI::idLevelGacha);
        found != _levelGachas.end())
    {
        auto& look = *found;
        _levelText->SetText(
            LocalizationUtils::GetGachaLocalized(LocalizeKeys::LEVEL_GACHA) + ". " +
            (isLast ? LocalizationUtils::GetGachaLocalized(LocalizeKeys::MAX) : std::to_string(level->id + 1)));
        _levelCountText->SetText(isLast ? std::to_string(recruits)
                                        : fmt::format("{}/{}", recruits, level->totalRecruit));
        _levelIcon->SetSprite(look.iconLevelGacha);
        _levelSlider->color = look.colorSlider;
        _levelSliderBackground->color = look.colorBGSlider;
        // Ends a fill that is still running, or two of them would pull at the same slider.
        _levelFilling.Kill();
        // 5 recruits of 10 fill half the slider. The divisor is at least 1, so a level that needs
        // 0 recruits causes no division by zero, and the last level is shown full.
        float share = isLast ? 1 : Clamp01(float(recruits) / float(std::max(level->totalRecruit, 1)));
        _levelFilling = Tweens::Fill(*_levelSlider, share, LEVEL_FILL_TIME);
    }
    _levelDescriptionText->SetText(
        isLast ? LocalizationUtils::GetGachaLocalized("finest_guests")
               : LocalizationUtils::GetGachaLocalized(LocalizeKeys::HIGHER_TIER_HEROES_AFTER_RECRUITS,
                                                      std::max(level->totalRecruit - recruits, 0)));
}

// New guests

void GachaModal::DisplayTimeRefresh()
{
    // The display takes a point in time, not a duration, so the remaining seconds are added to the
    // present.
    _timeRemain->SetTimeRemain(TimeManager::Instance().NowInSeconds() +
                               DataManager::Local<HeroesData>().GetRefreshGachaRemainingTime());
}

void GachaModal::Refresh()
{
    // Replacing the guests in the middle of a show or recruitment would pull them away from under
    // it, so they are marked as waiting.
    if (IsBlocked())
        return LetGuestsWait();
    auto& windows = WindowNavigator::Instance();
    // The window that offers a refresh may still lie on top; it is closed so that the arrival can
    // be seen.
    if (windows.IsShowingModal(ModalId::REFRESH_GACHA))
        windows.PopAllAboveModals(*this);
    // Must come before DisplayTimeRefresh, which reads the remaining time of the stay that begins
    // here.
    WorldTimers::Instance().BeginGuestsStay();
    DisplayTimeRefresh();
    // Draws the new guests. WelcomeGuests reads them from the player's data, so this has to happen
    // before it starts.
    HeroGacha::ProcessGachaHeroDataToShow();
    DataManager::Transitioned().IsAvailableRefreshGacha = false;
    // New guests start with the first way, whatever was chosen before. ShowButtonRecruitReroll
    // below then applies it to the toggles, cards and prices.
    _way = 0;
    for (auto& card : _cards)
    {
        // Hides the old guests before the new ones arrive.
        card->ShowLight(false, false);
        card->HideCanvasGroup();
    }
    ShowButtonRecruitReroll(false);
    WelcomeGuests().Forget();
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::RefreshPub, "-1", 1});
}

// The door opens, and three lights come in and turn into the guests. Nobody can be recruited before, so the buttons
// come after them.
Task<> GachaModal::WelcomeGuests()
{
    // Held as a local, so the window is released when the coroutine ends, also when it is
    // cancelled halfway.
    auto blocked = Block();
    ObjectAnimateOnRecruit(true, 0);
    // A copy of the list, so it keeps its length and order across the waits below.
    auto guests = DataManager::Local<HeroesData>().UserGachaHeros();
    for (size_t i = 0; i < std::min(guests.size(), _guests.size()); i++)
    {
        // The colour reveals each guest's rarity before his card does. The table needs an entry
        // for every rarity, since at throws otherwise.
        Color color = _guestColors.at(size_t(guests[i]->rarityType));
        _guests[i]->GetInChildren<Image>(true)->color = color;
        _guests[i]->GetInChildren<CanvasParticles>(true)->tint = color;
    }
    _figureParent->SetActive(true);
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::GACHA_REFRESH, Life()).Forget();
    // Waits for the length of the figure's animation, turned into milliseconds: 1.5 seconds give
    // 1500. Closing the window cancels the show and with it this wait.
    co_await DelayUnscaled(int64_t(_figure->seconds * 1000), Show());
    _figureParent->SetActive(false);
    for (size_t i = 0; i < std::min(guests.size(), _cards.size()); i++)
    {
        // The first card comes at once and the following ones 300 milliseconds apart, so three
        // guests take 600 in all.
        if (i > 0)
            co_await DelayUnscaled(BETWEEN_CARDS, Show());
        _cards[i]->Init(*guests[i], RewardScale(), true);
    }
    ObjectAnimateOnRecruit(false, COME_BACK_TIME);
    co_await DelayUnscaled(BETWEEN_CARDS, Show());
    // Comes last, because the tutorial points at the recruit button, which must be back in its
    // place by then.
    RunTutorial();
}
