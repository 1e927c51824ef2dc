#include "game/screens/map/WorldMapScreen.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Tween.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/PoolManager.h"
#include "game/core/SceneManager.h"
#include "game/core/TimeManager.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/QuestPointer.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/modes/ModeConstant.h"
#include "game/player/FeatureMessages.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/FirebaseManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/presentation/AudioConstants.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/Solo.h"
#include "game/presentation/VisualConstant.h"
#include "game/quests/QuestMessages.h"
#include "game/screens/map/UnlockFeaturesAwaitableModal.h"
#include "game/screens/shop/QuestElement.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr int64_t BACK_ON_THE_MAP_DELAY = 1000;  // milliseconds
constexpr float WITHIN_EARSHOT = 15;             // units: who lives there would come as soon as he has fallen
constexpr float SLOW = 2.4f, SLOWEST = 0.15f;    // real seconds after the last blow, and the pace of time there
constexpr int64_t UNTIL_THE_SMOKE_CLEARS = 2200;
constexpr int64_t BEFORE_LAST_WORDS = 6500, AFTER_LAST_WORDS = 8000;
constexpr float LAST_LIGHT = 3;  // seconds
constexpr Vec2 BELOW_THE_TEAM{0, 64};
constexpr int64_t FOOD_TO_RAISE_A_HERO = 5;
constexpr double BETWEEN_WORDS_ON_REST = 60;  // seconds
constexpr int32_t KNOWS_THE_VALLEY = 5;       // at this level one has found the soup oneself

bool IsInRestStation()
{
    return HeroesControlManager::Instance().IsInRestStation;
}
}

void WorldMapScreen::OnCreated()
{
    On(&WorldMapScreen::OnGameStateChanged);
    On(&WorldMapScreen::OnFeatureUnlocked);
    On(&WorldMapScreen::OnChangeRestState);
    On(&WorldMapScreen::OnRestDelayed);
    On(&WorldMapScreen::OnHeroDied);
    On(&WorldMapScreen::OnPortalTriggered);
    On(&WorldMapScreen::OnStoryQuestUpdate);
    On(&WorldMapScreen::OnCloseFeatureByTutorial);
}

Task<> WorldMapScreen::Initialize(std::shared_ptr<ScreenData>)
{
    QuestElement::GoToQuest = [](auto& quest) { return QuestPointer::Instance().GoToQuest(quest); };
    for (auto& button : _comingSoonButtons)
        button->tapped.Add([this] { ShowToast(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::COMING_SOON)); });
    _storyQuest->lastBegun.Add([this] { Speak(Constant::TUTORIAL_ID_12, Constant::TUTORIAL_ID_12).Forget(); });
    _storyQuest->lastDone.Add([this] { EndTheLastFight().Forget(); });
    _storyQuest->told.Add([this] { RunLastConversation().Forget(); });
    _cancelCampButton->tapped.Add([] { Messenger::Publish(GameStateChangedMessage{GameStateEventType::CampEnd}); });
    UpdateHeroTeamText();
    ShowFeatures();
    if (_challengeButton)
        _challengeButton->Object().SetActive(FeatureUnlockChecker::IsChallengeUnlocked());
    CheckFocusToTeleport();
    if (_offers->Begin() || WindowNavigator::Instance().IsOpenAWindowAbove())
        ShowUpgradeHeroHintWhenBack().Forget();
    else
        ShowUpgradeHeroHint();
    return {};
}

Task<> WorldMapScreen::Cleanup()
{
    _registries.clear();
    QuestElement::GoToQuest = nullptr;
    return {};
}

// News from the valley

void WorldMapScreen::OnGameStateChanged(const GameStateChangedMessage& message)
{
    switch (message.GameStateEventType)
    {
    case GameStateEventType::DataLoaded:
        RunFirstConversation().Forget();
        TellWhereOneHeals().Forget();
        break;
    case GameStateEventType::HeroSpawned:
        UpdateHeroTeamText();
        ShowFeatures();  // only now it is known where the team is
        CheckFocusToTeleport();
        break;
    case GameStateEventType::PlayerLevelChanged:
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
    ShowFeatures();
    CheckFocusToTeleport();
    for (auto& feature : _features)
        if (feature.type == message.FeatureUnlockType)
            PlayUnlockedEffect(feature.button, feature.type).Forget();
}

void WorldMapScreen::OnChangeRestState(const ChangeRestStateMessage& message)
{
    ShowFeatures();
    CheckFocusToTeleport();
    if (!message.IsInRestStation)
        return;
    DataManager::Local().ResetValueCurrentRemainingReviveWorld();
    if (message.IsSomebodyHurt)  // else it is no news
        ShowToast(LocalizationUtils::GetToastLocalized(message.IsBase ? LocalizeKeys::BEGINNER_VILLAGE
                                                                      : LocalizeKeys::REST_IN_CAMP),
                  ToastVisualType::Map);
}

// Who fights beside a camp steps in and out of it.
void WorldMapScreen::OnRestDelayed(const RestDelayedMessage&)
{
    if (Time::ScaledNow() < _nextWordOnRest)
        return;
    _nextWordOnRest = Time::ScaledNow() + BETWEEN_WORDS_ON_REST;
    ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::NO_REST_IN_A_BOSS_FIGHT), ToastVisualType::Map);
}

void WorldMapScreen::OnPortalTriggered(const PortalTriggeredMessage& message)
{
    CheckFocusToTeleport();
    if (message.PortalTriggerType == PortalTriggerType::TriggerPortalButton)
        _focusToTeleport->SetActive(false);
}

// The team changes only where it rests, and the portal leads from everywhere else.
void WorldMapScreen::ShowFeatures()
{
    for (auto& [button, type] : _features)
        button->Object().SetActive(FeatureUnlockChecker::IsUnlocked(type) &&
                                   (type != FeatureUnlockedType::ManagerTeam || IsInRestStation()));
    IsInRestStation() ? _portalButton->Hide() : _portalButton->Show();
}

// Most features open inside a window, or while their button is away. What has words is announced with them first.
Task<> WorldMapScreen::PlayUnlockedEffect(Ref<Button> button, std::optional<FeatureUnlockedType> feature)
{
    auto& windows = WindowNavigator::Instance();
    co_await Until(
        [&] { return button->Object().IsActiveInHierarchy() && !windows.IsOpenAWindowAbove() && !_isAnnouncing; },
        Life());
    if (feature)
    {
        _isAnnouncing = true;
        AtEnd end{[self = Ref(*this)]
                  {
                      if (self)
                          self->_isAnnouncing = false;
                  }};
        auto news = std::make_shared<UnlockedFeatureAwaitableModalData>();
        news->featureType = *feature;
        news->flyToTransform = button->Object();
        co_await windows.LoadModal({UnlockFeaturesAwaitableModal::KEY}, news);
        co_await Until([&] { return !windows.IsShowingModal(UnlockFeaturesAwaitableModal::KEY); }, Life());
    }
    auto* effect = co_await PoolManager::Get(VFXKey::BUTTON_UNLOCKED_EFFECT, Life());
    effect->SetParent(&button->Object(), false);
    effect->Get<RectTransform>()->SetPlace({});
}

void WorldMapScreen::UpdateHeroTeamText()
{
    _heroTeamText->SetText(
        fmt::format("{}/{}", EntitiesManager::Instance().Heroes().size(), DataManager::Local().NumberHeroSelected()));
}

// A hand points at the portal when the story goes on at home and no way back is open.
void WorldMapScreen::CheckFocusToTeleport()
{
    _focusToTeleport->SetActive(!IsInRestStation() && !DataManager::Local().HasOutBasePortalGate() &&
                                _storyQuest->SuggestsGoingHome());
}

// Lessons for newcomers

Task<> WorldMapScreen::RunFirstConversation()
{
    _conversation->Hide();
    auto& player = DataManager::Local();
    if (player.IsTutorialCompleted(TutorialType::TutorialWorldMap))
        co_return;
    co_await DelayUnscaled(Constant::WORLD_MAP_DIALOG_DELAY_IN_MILLISECOND, Life());
    player.UpdatePassTutorialMap();
    player.CompletedTutorial(TutorialType::TutorialWorldMap);
    _conversation->Say(Constant::TUTORIAL_ID_11);
    FirebaseManager::TrackTutorialEvent(TrackingKey::MAIN_WORLD, TrackingKey::SHOW_CONVERSATION,
                                        Constant::TUTORIAL_ID_11,
                                        TimeManager::Instance().TotalElapsedTimeSinceStartUp());
    co_await DelayUnscaled(Constant::WORLD_MAP_DIALOG_DELAY_IN_MILLISECOND, Life());
    _conversation->Hide();
}

// When a fight has left somebody badly hurt for the first time.
Task<> WorldMapScreen::TellWhereOneHeals()
{
    auto& player = DataManager::Local();
    if (player.IsTutorialCompleted(TutorialType::Wounds) || player.CheckPlayerLevel(KNOWS_THE_VALLEY))
        co_return;
    auto isHurt = [](auto* hero) { return hero->Model().CurrentHp() < hero->Model().MaxHp() / 2; };
    co_await Until(
        [&]
        {
            return !IsInRestStation() && !_conversation->Object().IsActive() &&
                   std::ranges::none_of(EntitiesManager::Instance().EnemyModels(),
                                        [](auto& enemy) { return EnemyEntity::IsFighting(*enemy); }) &&
                   std::ranges::any_of(EntitiesManager::Instance().Heroes(), isHurt);
        },
        Life());
    player.CompletedTutorial(TutorialType::Wounds);
    co_await Speak(Constant::TUTORIAL_ID_16, Constant::TUTORIAL_ID_16);
}

Task<> WorldMapScreen::Speak(int32_t from, int32_t to)
{
    for (int32_t line = from; line <= to && _conversation->Say(line); line++)
        co_await Until([this] { return !_conversation->IsTextRunning(); }, Life());
    _conversation->Hide();
}

// Whoever fights for him, or could come now, falls with him: nobody loses this one any more. Then there is only he, and
// after him his lantern.
Task<> WorldMapScreen::EndTheLastFight()
{
    Solo solo;
    co_await NextFrame(Life());
    auto team = WorldMapTeam::Middle();
    auto couldCome = [&](auto& enemy)
    { return team && enemy.isActive && !enemy.IsDead() && Distance(enemy.position, *team) < WITHIN_EARSHOT; };
    for (auto& enemy : std::vector(EntitiesManager::Instance().EnemyModels()))
        if (EnemyEntity::IsFighting(*enemy) || couldCome(*enemy))
            enemy->DeductHp(1);
    co_await SlowDown();
    co_await Delay(UNTIL_THE_SMOKE_CLEARS, Life());
    co_await Speak(Constant::TUTORIAL_ID_13, Constant::TUTORIAL_ID_13);
}

// Time all but stops, and finds its pace again. A window may stop it meanwhile.
Task<> WorldMapScreen::SlowDown()
{
    AtEnd goOn{[]
               {
                   if (Time::Scale() > 0)
                       Time::SetScale(1);
               }};
    float share = 0;
    for (double begin = Time::UnscaledNow(); share < 1; share = float(Time::UnscaledNow() - begin) / SLOW)
    {
        if (Time::Scale() > 0)
            Time::SetScale(std::lerp(SLOWEST, 1.0f, std::pow(share, 4.0f)));
        co_await NextFrame(Life());
    }
}

// The team comes home. Those who spoke in the night when the fog came have the last words, at the latest the next time.
Task<> WorldMapScreen::RunLastConversation()
{
    if (DataManager::Local().IsTutorialCompleted(TutorialType::LastWords))
        co_return;
    co_await Until(
        [this]
        {
            bool hasFallen = GameManager::Instance().IsGameOver();  // then it comes home at once
            return !SceneManager::IsSceneCovered() && !WindowNavigator::Instance().IsOpenAWindowAbove() &&
                   (hasFallen || !_conversation->Object().IsActive());
        },
        Life());
    Solo solo;
    if (!IsInRestStation())
    {
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::GiveUpWorldMapTriggered});
        co_await Until(IsInRestStation, Life());
        co_await Delay(BACK_ON_THE_MAP_DELAY, Life());
    }
    Solo song{AudioConstants::HOMECOMING};
    auto& valley = Templates::Instantiate("story_end", _finale.Get());
    co_await Delay(BEFORE_LAST_WORDS, Life());
    auto& bubble = *_conversation->Object().Get<RectTransform>();
    Vec2 usual = bubble.Place();
    bubble.SetPlace(BELOW_THE_TEAM);
    co_await Speak(Constant::TUTORIAL_ID_14, Constant::TUTORIAL_ID_15);
    bubble.SetPlace(usual);
    DataManager::Local().CompletedTutorial(TutorialType::LastWords);
    co_await Delay(AFTER_LAST_WORDS, Life());
    Tweens::Fade(valley, 0, LAST_LIGHT);
    co_await Delay(int64_t(LAST_LIGHT * 1000), Life());
    valley.Destroy();
}

Task<> WorldMapScreen::ShowUpgradeHeroHintWhenBack()
{
    co_await Delay(BACK_ON_THE_MAP_DELAY, Life());
    co_await Until([] { return !WindowNavigator::Instance().IsOpenAWindowAbove(); }, Life());
    ShowUpgradeHeroHint();
}

// A player who has recruited somebody and never raised a hero is shown where that is done.
void WorldMapScreen::ShowUpgradeHeroHint()
{
    auto* teacher = HardTutorialPanel::Existing();
    if (teacher && FeatureUnlockChecker::IsManageHeroesUnlocked() &&
        DataManager::Local().EnoughResource(ResourceType::Food, 0, FOOD_TO_RAISE_A_HERO) &&
        Singleton::Of<PlayerService>().GetHighestLevelHero() <= 1)
        teacher->FocusUntilPressed(*_manageHeroesButton);
}
