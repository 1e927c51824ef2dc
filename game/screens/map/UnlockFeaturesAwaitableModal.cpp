/*
 * Runs the announcement of an unlocked feature. Initialize sets up a grey, locked icon without
 * text, and the modal then waits for FinishedLockShaking, which breaks the lock, shows the text
 * and starts RunDisplay. That leaves time to read, flies the icon to its target and closes the
 * modal; Cleanup cancels it at whatever step it has reached.
 */
#include "game/screens/map/UnlockFeaturesAwaitableModal.h"

#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "game/core/Easing.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/StringExtensions.h"

namespace
{
constexpr Vec2 SCALE_AT_THE_END{0.5f, 0.5f};
constexpr int64_t END_EFFECT_TIME = 200;  // milliseconds
}

void UnlockFeaturesAwaitableModal::Describe(Fields& f)
{
    AwaitableModal::Describe(f);
    f.AddAll(NAMED(_featureImage, _titleText, _descriptionText, _titleContainer, _descriptionContainer, _iconContainer,
                   _lock, _flyingElement, _breakEffect, _endEffect, _flyDuration, _featureIcons));
    // Makes the method callable by name. Until that call comes, the modal stays at its locked
    // picture, for RunDisplay starts nowhere else.
    f.Action("FinishedLockShaking", [this] { FinishedLockShaking(); });
}

Task<> UnlockFeaturesAwaitableModal::Initialize(std::shared_ptr<UnlockedFeatureAwaitableModalData> modalData)
{
    _lock->SetActive(true);
    ShowText(false);
    _featureImage->grey = 1;
    std::string key = StringExtensions::ToSnakeCase(modalData->featureType);
    _titleText->SetText(LocalizationUtils::GetUnlockedFeatureLocalized(key, false));
    _descriptionText->SetText(LocalizationUtils::GetUnlockedFeatureLocalized(key, true));
    auto icon = std::ranges::find(_featureIcons, modalData->featureType, &FeatureIcon::featureType);
    // A feature without an entry gets an empty sprite; the end of the list must not be read.
    _featureImage->SetSprite(icon == _featureIcons.end() ? SpriteRef() : icon->featureSprite);
    return {};
}

Task<> UnlockFeaturesAwaitableModal::Cleanup()
{
    _display.Cancel();
    return {};
}

void UnlockFeaturesAwaitableModal::FinishedLockShaking()
{
    _featureImage->grey = 0;
    _lock->SetActive(false);
    _breakEffect->Play();
    ShowText(true);
    // Either the end of the modal's life or the Cancel in Cleanup stops the display.
    RunDisplay(CancelToken::Either(Life(), _display.Token())).Forget();
}

// The curve would first move the icon backwards. Clamped, it keeps the icon in its place for more than half of the
// time, and then lets it shoot off.
Task<> UnlockFeaturesAwaitableModal::RunDisplay(CancelToken token)
{
    // Seconds become milliseconds: 2 gives 2000.
    co_await DelayUnscaled(int64_t(ownerModalData->timeDisplay * 1000), token);
    ShowText(false);
    Vec2 fromScale = _flyingElement->LocalScale(), from = _flyingElement->Position(), to = from;
    // Without a target the icon only shrinks where it is. A target in the world is converted to
    // canvas coordinates, and its position is taken once, so the flight doesn't follow it.
    if (auto& target = ownerModalData->flyToTransform)
        to = ownerModalData->isUI ? target->Position() : Camera::Main()->WorldToCanvas(target->Position());
    for (float elapsed = 0; elapsed < _flyDuration;)
    {
        co_await NextFrame(token);
        elapsed += Time::UnscaledDelta();
        // The inner clamp cuts off what the last frame overruns, so the flight ends exactly at the
        // target: 0.92 of 0.9 seconds counts as 1.
        float way = Clamp01(Easing::EaseInBack(0, 1, Clamp01(elapsed / _flyDuration)));
        _flyingElement->SetLocalScale(fromScale + (SCALE_AT_THE_END - fromScale) * way);
        _flyingElement->SetPosition(from + (to - from) * way);
    }
    _iconContainer->SetActive(false);
    _endEffect->Object().SetPosition(to);
    _endEffect->Play();
    // Closing at once would cut the end effect short.
    co_await DelayUnscaled(END_EFFECT_TIME, token);
    Close(false);
}

void UnlockFeaturesAwaitableModal::ShowText(bool isShown)
{
    _titleContainer->SetActive(isShown);
    _descriptionContainer->SetActive(isShown);
}
