/*
 * Keeps the map's menu in step with the game and runs the lessons and unlock effects that appear
 * over it. OnCreated subscribes the handlers, Initialize shows the first state, and from then on
 * messages drive the changes. ShowFeatures works out the visibility of the feature buttons anew
 * from the unlock checker and the rest state, so a handler can call it without knowing what
 * changed. Effects and hints are coroutines that wait for a free view of the map and are bound to
 * Life(). The flag _isAnnouncing holds back waiting effects while a feature is being announced.
 */
#include "game/screens/map/WorldMapScreen.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/PoolManager.h"
#include "game/core/SceneManager.h"
#include "game/core/TimeManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityMessages.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/QuestPointer.h"
#include "game/gameplay/TeamMessages.h"
#include "game/modes/ModeConstant.h"
#include "game/player/FeatureMessages.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/FirebaseManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/presentation/VisualConstant.h"
#include "game/screens/map/UnlockFeaturesAwaitableModal.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr int64_t BACK_ON_THE_MAP_DELAY = 1000;  // milliseconds
constexpr int64_t FOOD_TO_RAISE_A_HERO = 5;
constexpr double BETWEEN_WORDS_ON_REST = 60, BETWEEN_WELCOMES = 20;  // seconds

bool IsInRestStation()
{
    return HeroesControlManager::Instance().IsInRestStation;
}
}

void WorldMapScreen::OnCreated()
{
    // On keeps each subscription's handle in _registries, where it stays until Cleanup clears the
    // list.
    On(&WorldMapScreen::OnGameStateChanged);
    On(&WorldMapScreen::OnFeatureUnlocked);
    On(&WorldMapScreen::OnChangeRestState);
    On(&WorldMapScreen::OnRestDelayed);
    On(&WorldMapScreen::OnHeroDied);
    On(&WorldMapScreen::OnCloseFeatureByTutorial);
}

Task<> WorldMapScreen::Initialize(std::shared_ptr<ScreenData>)
{
    for (auto& button : _comingSoonButtons)
        button->tapped.Add([this] { ShowToast(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::COMING_SOON)); });
    // The button only publishes the message. OnGameStateChanged has no case for CampEnd, so
    // nothing on this screen changes by the tap itself.
    _cancelCampButton->tapped.Add([] { Messenger::Publish(GameStateChangedMessage{GameStateEventType::CampEnd}); });
    UpdateHeroTeamText();
    ShowFeatures();
    if (_challengeButton)
        _challengeButton->Object().SetActive(FeatureUnlockChecker::IsChallengeUnlocked());
    // Begin stands first because || skips its right side once the left is true. The other way
    // round, an open window would keep the offers from being started at all.
    if (_offers->Begin() || WindowNavigator::Instance().IsOpenAWindowAbove())
        ShowUpgradeHeroHintWhenBack().Forget();
    else
        ShowUpgradeHeroHint();
    return {};
}

Task<> WorldMapScreen::Cleanup()
{
    _registries.clear();
    return {};
}

// News from the valley

void WorldMapScreen::OnGameStateChanged(const GameStateChangedMessage& message)
{
    switch (message.GameStateEventType)
    {
    case GameStateEventType::DataLoaded:
        RunFirstConversation().Forget();
        break;
    case GameStateEventType::HeroSpawned:
        UpdateHeroTeamText();
        ShowFeatures();  // only now the team's place is known
        break;
    case GameStateEventType::PlayerLevelChanged:
        // The test for an inactive button makes the effect play only on the level change that
        // opens the challenge. Later level changes find the button active and pass by. No feature
        // is handed over, so no announcement comes before the effect.
        if (_challengeButton && !_challengeButton->Object().IsActive() && FeatureUnlockChecker::IsChallengeUnlocked())
        {
            _challengeButton->Object().SetActive(true);
            PlayUnlockedEffect(_challengeButton).Forget();
        }
        break;
    default:
        break;
    }
}

void WorldMapScreen::OnFeatureUnlocked(const FeatureUnlockedMessage& message)
{
    auto& player = DataManager::Local();
    if (message.FeatureUnlockType == FeatureUnlockedType::Gacha)
        player.ResetValueCurrentRemainingAdsRefreshGacha();
    if (message.FeatureUnlockType == FeatureUnlockedType::BaseMainBuilding)
        player.ResetValueCurrentRemainingReviveWorld();
    // Comes before the effects, since PlayUnlockedEffect waits until its button is active, and
    // this call is what activates it.
    ShowFeatures();
    for (auto& feature : _features)
        if (feature.type == message.FeatureUnlockType)
            PlayUnlockedEffect(feature.button, feature.type).Forget();
}

void WorldMapScreen::OnChangeRestState(const ChangeRestStateMessage& message)
{
    // ShowFeatures asks HeroesControlManager and not the message, so the manager's flag must
    // already be up to date when the message is published. It runs on leaving as well as on
    // entering.
    ShowFeatures();
    if (!message.IsInRestStation)
        return;
    // Stands before the check of the welcome, so that every arrival at a rest station resets the
    // counter, even when no toast follows.
    DataManager::Local().ResetValueCurrentRemainingReviveWorld();
    // After a welcome at 100 seconds the next one is due at 120. An arrival at 110 shows nothing,
    // and one at 120 is greeted again.
    if (!message.IsBase || Time::ScaledNow() < _nextWelcome)
        return;
    _nextWelcome = Time::ScaledNow() + BETWEEN_WELCOMES;  // the way along the village leads in and out of it
    ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::BEGINNER_VILLAGE), ToastVisualType::Map);
}

// A team that fights beside a camp steps in and out of it, so this toast comes only now and then.
void WorldMapScreen::OnRestDelayed(const RestDelayedMessage&)
{
    // The limit starts at 0, so the first delay is announced at once. A toast at 30 seconds then
    // silences the following ones until 90.
    if (Time::ScaledNow() < _nextWordOnRest)
        return;
    _nextWordOnRest = Time::ScaledNow() + BETWEEN_WORDS_ON_REST;
    ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::NO_REST_IN_A_BOSS_FIGHT), ToastVisualType::Map);
}

// The team can be changed only where it rests. The portal home is of use only elsewhere.
void WorldMapScreen::ShowFeatures()
{
    for (auto& [button, type] : _features)
        button->Object().SetActive(FeatureUnlockChecker::IsUnlocked(type) &&
                                   (type != FeatureUnlockedType::ManagerTeam || IsInRestStation()));
    IsInRestStation() ? _portalButton->Hide() : _portalButton->Show();
}

// Most features are unlocked inside a window, or while their button is hidden, so this waits. A feature with a text is
// announced before its button shines.
Task<> WorldMapScreen::PlayUnlockedEffect(Ref<Button> button, std::optional<FeatureUnlockedType> feature)
{
    auto& windows = WindowNavigator::Instance();
    // The conditions are polled together, so all of them must hold at the same moment. The button
    // for ManagerTeam, unlocked away from a rest station, stays hidden, and its effect waits until
    // the team rests.
    co_await Until(
        [&]
        {
            return button->Object().IsActiveInHierarchy() && !SceneManager::IsSceneCovered() &&
                   !windows.IsOpenAWindowAbove() && !_isAnnouncing && !CameraManager::Instance().IsCameraViewLocked();
        },
        Life());
    if (feature)
    {
        _isAnnouncing = true;
        // Lowers the flag however this block is left, also when a wait is cut short; a flag left
        // up would hold back all later effects. The screen may be gone by then, so the reference
        // is tested first.
        AtEnd end{[self = Ref(*this)]
                  {
                      if (self)
                          self->_isAnnouncing = false;
                  }};
        auto news = std::make_shared<UnlockedFeatureAwaitableModalData>();
        news->featureType = *feature;
        news->flyToTransform = button->Object();
        co_await windows.LoadModal({UnlockFeaturesAwaitableModal::KEY}, news);
        // Waits until the modal no longer shows, so that the effect is not spent underneath it.
        co_await Until([&] { return !windows.IsShowingModal(UnlockFeaturesAwaitableModal::KEY); }, Life());
    }
    auto* effect = co_await PoolManager::Get(VFXKey::BUTTON_UNLOCKED_EFFECT, Life());
    effect->SetParent(&button->Object(), false);
    // Set after the effect has its new parent, so that the zero place counts from the button.
    effect->Get<RectTransform>()->SetPlace({});
}

void WorldMapScreen::UpdateHeroTeamText()
{
    // With 2 heroes in the valley and 4 selected this reads "2/4", so it has to be refreshed on
    // every spawn and death.
    _heroTeamText->SetText(
        fmt::format("{}/{}", EntitiesManager::Instance().Heroes().size(), DataManager::Local().NumberHeroSelected()));
}

// A hand points at the portal when the story goes on in the village and no portal is open yet.
void WorldMapScreen::OnUpdate()
{
    _focusToTeleport->SetActive(!IsInRestStation() && !DataManager::Local().HasOutBasePortalGate() &&
                                QuestPointer::LeadsHome());
}

// Lessons for newcomers

Task<> WorldMapScreen::RunFirstConversation()
{
    // Comes before the check, so that the panel is also hidden for players who have had this
    // lesson.
    _conversation->Hide();
    auto& player = DataManager::Local();
    if (player.IsTutorialCompleted(TutorialType::TutorialWorldMap))
        co_return;
    co_await DelayUnscaled(Constant::WORLD_MAP_DIALOG_DELAY_IN_MILLISECOND, Life());
    // Marked as completed after the first delay but before the words appear. If the screen goes
    // away during that delay, the lesson comes again next time; once the words have begun, it is
    // not repeated, even when cut short.
    player.UpdatePassTutorialMap();
    player.CompletedTutorial(TutorialType::TutorialWorldMap);
    _conversation->Say(Constant::TUTORIAL_ID_11);
    FirebaseManager::TrackTutorialEvent(TrackingKey::MAIN_WORLD, TrackingKey::SHOW_CONVERSATION,
                                        Constant::TUTORIAL_ID_11,
                                        TimeManager::Instance().TotalElapsedTimeSinceStartUp());
    co_await DelayUnscaled(Constant::WORLD_MAP_DIALOG_DELAY_IN_MILLISECOND, Life());
    _conversation->Hide();
}

Task<> WorldMapScreen::ShowUpgradeHeroHintWhenBack()
{
    // The hint comes no sooner than this delay, even if no window is open, and after it waits for
    // the last window above to close.
    co_await Delay(BACK_ON_THE_MAP_DELAY, Life());
    co_await Until([] { return !WindowNavigator::Instance().IsOpenAWindowAbove(); }, Life());
    ShowUpgradeHeroHint();
}

// A player who has recruited somebody and never raised a hero is shown the button for it.
void WorldMapScreen::ShowUpgradeHeroHint()
{
    // There may be no tutorial panel, and then the hint is dropped. The other conditions are
    // tested at each call: a player whose best hero has level 1 can get the hint, one with a hero
    // of level 2 cannot.
    auto* teacher = HardTutorialPanel::Existing();
    if (teacher && FeatureUnlockChecker::IsManageHeroesUnlocked() &&
        DataManager::Local().EnoughResource({ResourceType::Food, 0, FOOD_TO_RAISE_A_HERO}) &&
        Singleton::Of<PlayerService>().GetHighestLevelHero() <= 1)
        teacher->FocusUntilPressed(*_manageHeroesButton);
}
