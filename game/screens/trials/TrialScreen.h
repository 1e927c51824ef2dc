#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Messenger.h"
#include "game/ui/Modal.h"

// The screen of a trial. Whoever wants to leave is asked first.
class TrialScreen : public Screen<>
{
public:
    Task<> Cleanup() override;

    FIELDS_OF(Screen, _pauseButton, _cheatVictoryButton, _cheatDefeatButton)

protected:
    void OnCreated() override;
    virtual GameStateEventType VictoryEvent() const { return GameStateEventType::ChallengeModeCompleted; }
    virtual const char* LeaveWarning() const;
    virtual void OnGameStateChanged(const GameStateChangedMessage& message) = 0;

private:
    Ref<Button> _pauseButton;
    Ref<Button> _cheatVictoryButton, _cheatDefeatButton;  // for testers
    MessageRegistry _gameStateChangedMessageRegistry;
};

// A trial with a time limit: when the time is up, the fight is lost.
class TimedTrialScreen : public TrialScreen
{
public:
    FIELDS_OF(TrialScreen, _timeFillImage, _timeText, _timeContainer)

protected:
    virtual float GetTimeLimit() const = 0;  // seconds

    void OnGameStateChanged(const GameStateChangedMessage& message) override;
    void OnLateUpdate() override;

private:
    void ShowTime();

    Ref<Image> _timeFillImage;
    Ref<Label> _timeText;
    Ref<CanvasGroup> _timeContainer;
    float _valueCurrentTime = 0, _valueMaxTime = 0;
    bool _isCounting = false;
};

class TowerTrialChallengeMapScreen : public TimedTrialScreen
{
protected:
    float GetTimeLimit() const override;
};

class GoldenChallengeMapScreen : public TimedTrialScreen
{
protected:
    float GetTimeLimit() const override;
};
