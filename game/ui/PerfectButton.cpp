#include "game/ui/PerfectButton.h"

#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "game/core/StringExtensions.h"
#include "game/player/FirebaseManager.h"
#include "game/presentation/AudioController.h"

namespace
{
constexpr double PROCEED_ON_CLICK_DELAY = 0.1;    // seconds
constexpr double PREVENT_SPAM_DELAY_TIME = 0.15;  // seconds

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
    _intent.Change(Time::UnscaledNow());
}

void PerfectButton::SetCosts(bool costs, int64_t what)
{
    if (_costs == costs && _price == what)
        return;
    if (_costs == false)
    {
        _freeUntil = Time::UnscaledNow();
        _paid.clear();
    }
    if (!_paid.contains(what))
        _intent.Change(Time::UnscaledNow());
    _costs = costs;
    _price = what;
}

void PerfectButton::OnPress(PointerEvent& event)
{
    _pressed = _action;
    _intent.Press(Time::UnscaledNow(), std::max(event.pressedBefore, _freeUntil));  // he may come for what was free
    Button::OnPress(event);
}

void PerfectButton::OnTap(PointerEvent&)
{
    if (!IsInteractable() || Time::UnscaledNow() < _blockedUntil)
        return;
    _blockedUntil = Time::UnscaledNow() + PREVENT_SPAM_DELAY_TIME;
    if (_costs == true)
    {
        if (!_intent.IsMeant())
            return ShakeHead();
        _paid.insert(_price);
    }
    Press();
}

bool PerfectButton::Press()
{
    if (!IsActiveAndEnabled())
        return false;
    ClickSoon().Forget();
    return true;
}

Task<> PerfectButton::ClickSoon()
{
    auto action = _pressed;
    // A pool may take the button back meanwhile. The next press, wherever it is, finds this one answered.
    co_await Until([soon = Time::UnscaledNow() + PROCEED_ON_CLICK_DELAY]
                   { return Time::UnscaledNow() >= soon || Input::PointerWentDown(); }, Use());
    if (!IsActiveAndEnabled())  // the answer to another press has taken the button away
        co_return;
    Do(std::move(action));
}

void PerfectButton::Click()
{
    Do(_action);
}

// Gets a copy, as the action may replace itself.
void PerfectButton::Do(std::function<void()> action)
{
    Button::Click();
    if (action)
        action();
    if (buttonSourceType != ButtonSourceType::Other)
        FirebaseManager::TrackButtonClick(StringExtensions::ToSnakeCase(ToText(buttonSourceType)),
                                          StringExtensions::ToSnakeCase(ToText(buttonType)), 0);
    // The sound goes on when the press closes the window.
    auto& audio = AudioController::Instance();
    if (const char* sound = SoundOf(buttonType))
        audio.PlaySoundEffectAsync(sound, audio.Life()).Forget();
}
