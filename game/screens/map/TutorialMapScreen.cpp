/*
 * Shows the tutorial's lines when messages ask for them, and reports when the last have been
 * spoken. An ordinary line hides after a fixed time, while TUTORIAL_ID_8 starts a closing sequence
 * that ends in HandleEndDialogs, which sets IsEndTutorialDialog for others to read. The next-map
 * button works apart from this: it marks the map as passed and loads the world map.
 */
#include "game/screens/map/TutorialMapScreen.h"

#include "game/config/ModeTables.h"
#include "game/core/SceneManager.h"
#include "game/core/TimeManager.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/MapManager.h"
#include "game/modes/ModeConstant.h"
#include "game/modes/TutorialMessages.h"
#include "game/player/AccountData.h"
#include "game/player/AppsFlyerManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/TutorialData.h"

namespace
{
constexpr float DIALOG_TIME = 5;  // seconds of game time
// Counts the line TUTORIAL_ID_8 itself, so the ids run from it to two above it.
constexpr int32_t LAST_WORDS = 3;

double SecondsPlayed()
{
    return TimeManager::Instance().TotalElapsedTimeSinceStartUp();
}
}

Task<> TutorialMapScreen::Initialize(std::shared_ptr<ScreenData>)
{
    _nextMapButton->tapped.Add([this] { OnClickNextMap(); });
    // RunLastWords waits only for the text to stop running, so completing it at once also lets the
    // next line come.
    _nextTutorialButton->tapped.Add([this] { _conversation->ShowAll(); });
    _nextTutorialButton->Object().SetActive(false);
    _conversation->Hide();
    _tutorialDialogTriggeredMessageRegistry =
        Messenger::Subscribe(*this, &TutorialMapScreen::OnTutorialDialogTriggered);
    FirebaseManager::TrackTutorialEvent("loading", "complete", 2, SecondsPlayed());
    FirebaseManager::TrackTutorialEvent("moving", TrackingKey::USER_MOVE, 1, SecondsPlayed());
    return {};
}

Task<> TutorialMapScreen::Cleanup()
{
    _tutorialDialogTriggeredMessageRegistry.Dispose();
    return {};
}

void TutorialMapScreen::OnTutorialDialogTriggered(const TutorialDialogTriggeredMessage& message)
{
    // Once the last words have begun, further triggers are dropped; they would replace a line or
    // start the sequence again.
    if (message.TutorialDialogTriggerType != TutorialTriggerType::ShowDialog || _isEnding)
        return;
    // The previous line's timer would hide the new one too early: a line that comes 3 seconds
    // after another would vanish after 2.
    _hiding.Kill();
    if (message.Id == Constant::TUTORIAL_ID_8)
    {
        RunLastWords().Forget();
        return;
    }
    Show(message.Id);
    _hiding = Tweens::Call(Object(), DIALOG_TIME, [this] { _conversation->Hide(); }).SetUnscaled(false);
}

// If the line is missing, the tutorial ends.
void TutorialMapScreen::Show(int32_t dialogId)
{
    // The row is read only after Say has succeeded, as the search may find none.
    auto line = DataManager::Config().Find<TutorialDialogConfig>(dialogId);
    if (_conversation->Say(dialogId))
        FirebaseManager::TrackTutorialEvent(TrackingKey::CHARACTER_TALK + line->heroId, TrackingKey::SHOW_CONVERSATION,
                                            dialogId, SecondsPlayed());
    else
    {
        DataManager::Local<TutorialData>().CompletedTutorial(TutorialType::TutorialMap);
        Close(true);
    }
}

Task<> TutorialMapScreen::RunLastWords()
{
    _isEnding = true;
    _nextTutorialButton->Object().SetActive(true);
    for (int32_t i = 0; i < LAST_WORDS; i++)
    {
        Show(Constant::TUTORIAL_ID_8 + i);
        // Life ends the wait if the screen goes away in the middle of a line.
        co_await Until([this] { return !_conversation->IsTextRunning(); }, Life());
    }
    HandleEndDialogs();
}

void TutorialMapScreen::HandleEndDialogs()
{
    DataManager::Transitioned().IsEndTutorialDialog = true;
    if (auto* attribution = AppsFlyerManager::Existing())
        attribution->TrackCompleteTutorial(DataManager::Local<AccountData>().CurrentPlayerId(), "tutorial", "complete");
    auto* map = MapManager::Existing();
    // Without a map or an active area there is no place to report, and the event is left out.
    if (auto areas = map ? map->GetActiveMapAreaIds() : std::vector<std::string>(); !areas.empty())
        FirebaseManager::TrackDiedEvent(FirebaseManager::HeroTeam(), "tutorial", areas.front());
}

void TutorialMapScreen::OnClickNextMap()
{
    // Marked before the load starts, so the next scene finds the tutorial map already passed.
    DataManager::Local<TutorialData>().UpdatePassTutorialMap();
    SceneManager::LoadSceneAsync(SceneName::WORLD_MAP_SCENE_NAME).Forget();
}
