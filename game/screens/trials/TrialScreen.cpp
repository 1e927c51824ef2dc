/*
 * Runs the screen of a trial: its buttons turn into game state messages, and a timed trial adds a
 * countdown that ends in defeat. The clock starts when the challenge is loaded, stops when it is
 * completed, and is checked late in the frame. Subclasses supply only the time limit, which they
 * look up by the floor or stage the player has gone to.
 */
#include "game/screens/trials/TrialScreen.h"

#include "engine/app/Time.h"
#include "engine/drawing/Tween.h"
#include "game/config/ModeTables.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/TransitionedData.h"
#include "game/modes/TrialGameResourceManager.h"
#include "game/player/DataManager.h"

using LocalizationUtils::GetDungeonGameplayLocalized;

namespace
{
constexpr float FADE = 0.2f;  // seconds

std::function<void()> Publishing(GameStateEventType event)
{
    return [event] { Messenger::Publish(GameStateChangedMessage{event}); };
}
}

// The screen must listen from the first moment, because a small floor may be loaded before Initialize runs.
void TrialScreen::OnCreated()
{
    _gameStateChangedMessageRegistry = Messenger::Subscribe(*this, &TrialScreen::OnGameStateChanged);
    auto giveUp = Publishing(GameStateEventType::GameQuit);
    _pauseButton->tapped.Add(
        [this, giveUp]
        {
            ToastManager::Instance()
                .ShowPopupNotification(GetDungeonGameplayLocalized(LeaveWarning()),
                                       {GetDungeonGameplayLocalized(LocalizeKeys::STAY), {}},
                                       {GetDungeonGameplayLocalized(LocalizeKeys::GIVE_UP), giveUp})
                .Forget();
        });
    _cheatVictoryButton->tapped.Add(
        [win = Publishing(VictoryEvent())]
        {
            // The victory is booked before it is published, because the navigator reads the earned
            // rewards when it opens the result window.
            TrialGameResourceManager::Instance().EarnVictory();
            win();
        });
    _cheatDefeatButton->tapped.Add(giveUp);
}

const char* TrialScreen::LeaveWarning() const
{
    return LocalizeKeys::DUNGEON_WARNING_QUIT;
}

Task<> TrialScreen::Cleanup()
{
    _gameStateChangedMessageRegistry.Dispose();
    return {};
}

// Against the clock

void TimedTrialScreen::OnGameStateChanged(const GameStateChangedMessage& message)
{
    // Stops the clock on a win, so that no defeat follows during the celebration.
    if (message.GameStateEventType == GameStateEventType::ChallengeModeCompleted)
        _isCounting = false;
    if (message.GameStateEventType != GameStateEventType::ChallengeModeLoaded)
        return;
    _valueCurrentTime = _valueMaxTime = GetTimeLimit();
    _isCounting = true;
    ShowTime();
    Tweens::Fade(_timeContainer->Object(), 1, FADE);
}

// After all blows of the frame, so that a win in the last moment counts.
void TimedTrialScreen::OnLateUpdate()
{
    auto& game = GameManager::Instance();
    if (!_isCounting || game.IsGameOver())
        return;
    // The defeat comes one frame after the clock runs out: with 0.01 seconds left and a frame of
    // 0.02, this frame shows 0 and the next one loses.
    if (_valueCurrentTime > 0)
    {
        _valueCurrentTime -= Time::Delta();
        return ShowTime();
    }
    // Counting stops first, so the defeat is published once. The moment is set before the message,
    // so listeners who ask for it find the game lost.
    _isCounting = false;
    game.SetGameMomentType(GameMomentType::LostGame);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::GameLost});
}

void TimedTrialScreen::ShowTime()
{
    // The clock may have gone below zero by part of a frame. The text drops fractions, so 59.9
    // shows as 59 and the last second as 0.
    float left = std::max(_valueCurrentTime, 0.0f);
    _timeFillImage->fill = _valueMaxTime > 0 ? left / _valueMaxTime : 0;
    _timeText->SetText(std::to_string(int32_t(left)));
}

// Winning a tower floor and going onward raises this floor index, so the next screen gets the next
// floor's time.
float TowerTrialChallengeMapScreen::GetTimeLimit() const
{
    auto& past = DataManager::Transitioned();
    return DataManager::Config()
        .GetTowerTrialFloorInfoData(past.GoneToTowerTrialChallengeModeType, past.GoneToTowerTrialChallengeFloorIndex)
        ->time;
}

float GoldenChallengeMapScreen::GetTimeLimit() const
{
    auto stage = DataManager::Config().Find<GoldenChallengeInfoConfig>(
        DataManager::Transitioned().GoneToGoldenChallengeStageIndex);
    // Without a row the limit is 0; ShowTime guards its division against that.
    return stage ? stage->time : 0;
}
