#include "game/ui/PerfectButton.h"

#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "game/core/StringExtensions.h"
#include "game/player/FirebaseManager.h"
#include "game/presentation/AudioController.h"

namespace
{
constexpr double PROCEED_ON_CLICK_DELAY = 0.1;    // seconds
constexpr double PREVENT_SPAM_DELAY_TIME = 0.15;  // seconds
constexpr double HASTE = 0.5;                     // seconds; too short for the player to have noticed the refusal
constexpr float CARE = 0.5f;                      // seconds; the least caution of buttons that pay
constexpr double READING = 0.3;                   // seconds; the least that it takes to see a new price

// No sound for buttons whose screen plays its own.
const char* SoundOf(ButtonType type)
{
    switch (type)
    {
    case ButtonType::Back:
    case ButtonType::Cancel:
    case ButtonType::Close:
    case ButtonType::No:
        return AudioConstants::UI_CANCEL;
    case ButtonType::PlayGameSplashArt:
    case ButtonType::PlayStage:
    case ButtonType::ReplayInStage:
    case ButtonType::NextStage:
        return AudioConstants::START_GAME;
    case ButtonType::Ok:
    case ButtonType::Yes:
    case ButtonType::Confirm:
    case ButtonType::Continue:
        return AudioConstants::UI_CONFIRM;
    case ButtonType::Pause:
        return AudioConstants::GAME_PAUSE;
    case ButtonType::Upgrade:
    case ButtonType::GachaBasicX1:
    case ButtonType::GachaBasicX10:
    case ButtonType::GachaPremiumX1:
    case ButtonType::GachaPremiumX10:
    case ButtonType::Unidentified:
        return nullptr;
    default:
        return AudioConstants::UI_CLICK;
    }
}
}

void PerfectButton::OnEnabled()
{
    _blockedUntil = 0;
    _readAt = 0;
    ChangeMeaning();
}

void PerfectButton::SetCaution(float seconds)
{
    if (std::exchange(_caution, seconds) != seconds)
        ChangeMeaning();
}

float PerfectButton::Caution() const
{
    return _pays ? std::max(_caution, CARE) : _caution;
}

// Also counts for a press that has already begun.
void PerfectButton::ChangeMeaning()
{
    _pressedAt = PointerEvent::NEVER;
    _isStray = Caution() > 0;
}

void PerfectButton::SetAction(std::function<void()> action)
{
    _action = std::move(action);
    tapped.Clear();
    tapped.Add(
        [this]
        {
            auto answer = _answered ? _answered : _action;  // a copy, as the action may replace itself
            answer();
        });
}

void PerfectButton::OnPress(PointerEvent& event)
{
    _pressed = _action;
    double now = Time::UnscaledNow(), pause = now - event.pressedBefore;
    _isBlind = now < _readAt;
    bool wasMine = event.pressedBefore == _pressedAt;
    _goesOn = wasMine && pause < HASTE;
    _isStray = wasMine ? _isStray && _goesOn : pause < Caution();
    _pressedAt = now;
    Button::OnPress(event);
}

void PerfectButton::OnTap(PointerEvent&)
{
    if (!IsInteractable() || Time::UnscaledNow() < _blockedUntil || _isBlind)
        return;
    _blockedUntil = Time::UnscaledNow() + PREVENT_SPAM_DELAY_TIME;
    if (_isStray)
        ShakeHead();
    else
        Press();
}

bool PerfectButton::Press()
{
    if (!IsActiveAndEnabled())
        return false;
    _readAt = INFINITY;
    ClickSoon().Forget();
    return true;
}

Task<> PerfectButton::ClickSoon()
{
    auto meant = std::move(_pressed);
    double rest = _pays && !_goesOn ? READING : 0;
    // A pool may take the button back meanwhile. The next press, wherever it is, finds this one answered.
    co_await Until([soon = Time::UnscaledNow() + PROCEED_ON_CLICK_DELAY]
                   { return Time::UnscaledNow() >= soon || Input::PointerWentDown(); }, Use());
    _readAt = Time::UnscaledNow() + rest;
    if (!IsActiveAndEnabled())  // the answer to another press has taken the button away
        co_return;
    _answered = std::move(meant);
    AtEnd done{[this] { _answered = nullptr; }};
    Click();
}

void PerfectButton::Click()
{
    Button::Click();
    if (buttonSourceType != ButtonSourceType::Other)
        FirebaseManager::TrackButtonClick(StringExtensions::ToSnakeCase(ToText(buttonSourceType)),
                                          StringExtensions::ToSnakeCase(ToText(buttonType)), 0);
    // The sound goes on when the press closes the window.
    auto& audio = AudioController::Instance();
    if (const char* sound = SoundOf(buttonType))
        audio.PlaySoundEffectAsync(sound, audio.Life()).Forget();
}
