/*
 * Hides the scene behind screen covers while it is loaded or rearranged. For the loading cover,
 * UpdateSceneLoadingInfo stores the info and starts the picture and tip loops,
 * PrepareLoadingSceneAsync fades the panel in, and ResetWhenSceneChanged swaps the panel for a
 * plain image that then clears. Two cancel sources keep runs apart: renewing _cycles stops the
 * loops, renewing _clearing stops work on the plain image. The flash and the fake loader each fade
 * in, run a given task through RunCovered, fade out and only then pass on the task's error.
 */
#include "game/core/TransitionCovers.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Tween.h"
#include "game/core/GameManager.h"

namespace
{
constexpr float FIRST_TEXT_FADE_IN = 3, FIRST_TEXT_FADE_OUT = 0.75f, FIRST_COVER_FADE_OUT = 1;
constexpr float DARKENING = 0.25f;               // seconds from a bright cover to the plain image that clears
constexpr float CLEARING = 2;                    // alpha a second
constexpr double LONGEST_WAIT_FOR_PICTURES = 3;  // seconds

void SetAlpha(Image& image, float alpha)
{
    image.SetColor(image.GetColor().WithAlpha(alpha));
}

// Calls `show` with 0 to 1 over that many seconds of real time.
Task<> Fade(float seconds, std::function<void(float)> show, CancelToken token)
{
    // A length of 0 shows the end state at once and skips the loop, so nothing is divided by zero.
    if (seconds <= 0)
        show(1);
    for (float t = 0; t < seconds;)
    {
        // Time is added before the call, so the last call gets exactly 1: with 0.25 seconds and
        // frames of 0.1 the values are 0.4, 0.8 and 1.
        t += Time::UnscaledDelta();
        show(Clamp01(t / seconds));
        co_await NextFrame(token);
    }
}

// Waits, so that the scene does not appear picture by picture.
Task<> WaitForPictures(CancelToken token)
{
    double latest = Time::UnscaledNow() + LONGEST_WAIT_FOR_PICTURES;
    co_await Until([latest] { return Atlases::AreComplete() || Time::UnscaledNow() > latest; }, token);
}

// Runs a cover's task and keeps its error until the cover is gone.
Task<std::exception_ptr> RunCovered(CoveredTask task, int64_t delay, CancelToken token)
{
    std::exception_ptr error;
    // An error in the task skips the delay. An empty task is allowed and leaves only the delay.
    try
    {
        if (task)
            co_await task();
        co_await DelayUnscaled(delay, token);
    }
    catch (...)
    {
        error = std::current_exception();
    }
    // The catch above also takes the exception of a cancelled wait. Throwing here stops the
    // caller, which would otherwise go on to fade the images of a screen whose life has ended.
    token.ThrowIfCancelled();
    co_return error;
}
}

// The loading cover

void SceneLoaderScreen::OnCreated()
{
    UpdateLoadProgress(0);
    _fadeImageCanvas->alpha = 1;
    _fadeImageCanvas->Object().SetActive(_beginsDark);
    // Lift switches this object off while the plain image still has to clear, so the image must
    // not be its child.
    _fadeImageCanvas->Object().SetParent(Object().Parent(), false);
    _firstSessionCanvas->Object().SetAsLastSibling();
    _firstSessionObjectButton->tapped.Add([this] { FadeOutFirstSession(); });
    Object().SetActive(false);
}

void SceneLoaderScreen::UpdateSceneLoadingInfo(const SceneLoadingInfo& sceneLoadingInfo)
{
    _clearing.Renew();
    // The old loops must end before the info is replaced: they index into its lists and divide by
    // their size, which may now be 0.
    _cycles.Renew();
    _sceneLoadingInfo = sceneLoadingInfo;
    CancelToken token = CancelToken::Either(Life(), _cycles.Token());
    auto& backgrounds = _sceneLoadingInfo->backgrounds;
    if (_canChangeBackground && backgrounds.size() == 1)
        _backgroundImage->SetSprite(backgrounds[0]);
    else if (_canChangeBackground && backgrounds.size() > 1)
        CycleBackgrounds(token).Forget();
    _tipText->SetColor(_tipText->GetColor().WithAlpha(0));
    if (!_sceneLoadingInfo->sceneLoadingTips.empty())
        CycleTips(token).Forget();
    UpdateLoadProgress(0);
    if (!Object().IsActive())  // a cover that is still lifting stays as it is
        _rootCanvasGroup->alpha = 0;
    Object().SetActive(true);
}

Task<> SceneLoaderScreen::PrepareLoadingSceneAsync()
{
    UpdateLoadProgress(0);
    auto group = _rootCanvasGroup;
    float from = group->alpha = std::max(group->alpha, 0.01f);  // hidden pictures don't load
    co_await WaitForPictures(Life());
    // A new cover rises from 0.01; one that was still up keeps its opacity and does not flicker.
    co_await Fade(
        _startLoadSceneDelay,
        [group, from](float t)
        {
            if (group)
                group->alpha = Lerp(from, 1, ApplyEase(Ease::InOutCubic, t));
        },
        Life());
    // UpdateSceneLoadingInfo stopped the clearing halfway, so it is finished here, now that the
    // cover is opaque. From full opacity it takes half a second.
    if (_fadeImageCanvas->Object().IsActive())  // the image was still clearing
        ClearFadeImage(0, CLEARING).Forget();
}

void SceneLoaderScreen::UpdateLoadProgress(float value)
{
    _progressBarSliderImage->fill = value;
    _progressText->SetText(FillPlaceholders(_progressTextFormat, {fmt::format("{:.0f}", value * 100)}));
}

void SceneLoaderScreen::ResetWhenSceneChanged()
{
    // Renewed first, because a token taken before would be cancelled by it. This also stops a
    // clearing that would fight Lift over the image's opacity.
    _clearing.Renew();
    Lift(CancelToken::Either(Life(), _clearing.Token())).Forget();
}

Task<> SceneLoaderScreen::Lift(CancelToken token)
{
    auto image = _fadeImageCanvas;
    if (!image->Object().IsActive())
    {
        if (!Object().IsActive())
            co_return;  // the game began with this scene, so there is no cover to lift
        image->alpha = 0;
    }
    image->Object().SetActive(true);
    // An image that is still clearing at 0.4 darkens from 0.4, not from 0. With no cover below, as
    // at a dark start, it goes straight to 1.
    if (Object().IsActive() && image->alpha < 1)
        co_await Fade(DARKENING, [image, from = image->alpha](float t) { image->alpha = Lerp(from, 1, t); }, token);
    image->alpha = 1;

    _cycles.Renew();
    // The loop may have stopped in the middle of a fade, and a single picture in the next load
    // does not fade in by itself.
    _backgroundCanvasGroup->alpha = 1;
    Object().SetActive(false);
    // The first session still shows its words and the button has not been offered: the game now
    // waits until a tap calls FadeOutFirstSession.
    if (_firstSessionCanvas->Object().IsActive() && !_firstSessionObjectButton->Object().IsActive())
    {
        _firstSessionObjectButton->Object().SetActive(true);
        _loadingObject->SetActive(false);
        GameManager::Instance().StopGameFlow();
    }
    if (_sceneLoadingInfo)
        co_await ClearFadeImage(_sceneLoadingInfo->fadeInDelay, _sceneLoadingInfo->fadeInSpeed);
    else
        co_await ClearFadeImage(0, _screenInitialFadeInSpeed);
}

Task<> SceneLoaderScreen::ClearFadeImage(float delay, float speed)
{
    CancelToken token = CancelToken::Either(Life(), _clearing.Token());
    if (delay > 0)
        co_await DelayUnscaled(int64_t(delay * 1000), token);
    // Comes on top of the delay. A speed of 0 skips the loop below and drops the image at once.
    co_await WaitForPictures(token);
    while (speed > 0 && _fadeImageCanvas->alpha > 0)
    {
        _fadeImageCanvas->alpha = std::max(_fadeImageCanvas->alpha - speed * Time::UnscaledDelta(), 0.0f);
        co_await NextFrame(token);
    }
    _fadeImageCanvas->Object().SetActive(false);
}

Task<> SceneLoaderScreen::CycleBackgrounds(CancelToken token)
{
    auto& alpha = _backgroundCanvasGroup->alpha;
    for (;;)
    {
        // A cover is often short, so the next one goes on with the next picture.
        auto& backgrounds = _sceneLoadingInfo->backgrounds;
        _backgroundImage->SetSprite(backgrounds[_nextBackgroundIndex++ % backgrounds.size()]);
        // The reference changes the canvas group directly. At speed 2 a full fade takes half a
        // second; the clamp ends each loop exactly at 1 or 0.
        for (; alpha < 1; co_await NextFrame(token))
            alpha = std::min(alpha + _backgroundFadeSpeed * Time::UnscaledDelta(), 1.0f);
        co_await DelayUnscaled(int64_t(_backgroundShowTime * 1000), token);
        for (; alpha > 0; co_await NextFrame(token))
            alpha = std::max(alpha - _backgroundFadeSpeed * Time::UnscaledDelta(), 0.0f);
        co_await DelayUnscaled(int64_t(_changeBackgroundDelay * 1000), token);
    }
}

void SceneLoaderScreen::ShowTip(size_t index)
{
    _currentTipIndex = index;
    _tipText->SetText(_sceneLoadingInfo->sceneLoadingTips[index]);
}

Task<> SceneLoaderScreen::FadeTip(float to, CancelToken token)
{
    for (float alpha = _tipText->GetColor().a; alpha != to; co_await NextFrame(token))
    {
        float step = _tipFadeSpeed * Time::UnscaledDelta();
        alpha = alpha < to ? std::min(alpha + step, to) : std::max(alpha - step, to);
        _tipText->SetColor(_tipText->GetColor().WithAlpha(alpha));
    }
}

Task<> SceneLoaderScreen::CycleTips(CancelToken token)
{
    ShowTip(size_t(Random::Range(0, int32_t(_sceneLoadingInfo->sceneLoadingTips.size()))));
    for (;;)
    {
        co_await FadeTip(1, token);
        co_await DelayUnscaled(int64_t(_tipShowTime * 1000), token);
        co_await FadeTip(0, token);
        co_await DelayUnscaled(int64_t(_changeTipDelay * 1000), token);
        size_t count = _sceneLoadingInfo->sceneLoadingTips.size();
        // A step from 1 to count - 1 never leads back to the same tip: with 4 tips, index 3 and
        // step 2 give 5 % 4 = 1. A single tip takes step 1 and, modulo 1, stays at 0.
        ShowTip((_currentTipIndex + size_t(Random::Range(1, std::max(int32_t(count), 2)))) % count);  // another one
    }
}

void SceneLoaderScreen::FadeInFirstSession(std::function<void()> callBackToStartLoadScene)
{
    _firstSessionCanvas->blocksPresses = true;
    _firstSessionCanvas->Object().SetActive(true);
    _firstSessionText->SetColor(_firstSessionText->GetColor().WithAlpha(0));
    Tweens::Fade(_firstSessionText->Object(), 1, FIRST_TEXT_FADE_IN)
        .SetUnscaled()
        .OnComplete(
            [this, callback = std::move(callBackToStartLoadScene)]
            {
                _loadingObject->SetActive(true);
                callback();
            });
}

void SceneLoaderScreen::FadeOutFirstSession()
{
    _firstSessionObjectButton->Object().SetActive(false);
    GameManager::Instance().ContinueGameFlow();
    _firstSessionCanvas->blocksPresses = false;  // the player can act before the cover has cleared
    Tweens::Fade(_firstSessionText->Object(), 0, FIRST_TEXT_FADE_OUT).SetUnscaled();
    Tweens::Fade(_firstSessionCanvas->Object(), 0, FIRST_COVER_FADE_OUT)
        .SetUnscaled()
        .OnComplete([this] { _firstSessionCanvas->Object().SetActive(false); });
}

bool SceneLoaderScreen::IsCovering() const
{
    constexpr float SEE_THROUGH = 0.5f;
    auto covers = [](const CanvasGroup& canvas) { return canvas.Object().IsActive() && canvas.alpha > SEE_THROUGH; };
    // The loading panel counts whenever it is on, even at opacity 0. The plain image counts only
    // above half: clearing at speed 1, it stops counting after half a second.
    return Object().IsActive() || covers(*_fadeImageCanvas) ||
           (_firstSessionCanvas->Object().IsActive() && _firstSessionCanvas->blocksPresses);
}

// The covers over a running scene. They lift however their task ends.

Task<> SceneFlashbangScreen::RunFlashbangAsync(CoveredTask flashTask, int64_t flashDelayInMilliseconds, bool isGlow)
{
    auto image = isGlow ? _glowImage : _flashbangImage;
    image->Object().SetActive(true);
    SetAlpha(*image, 0);
    // Half the time for each fade, so 0.6 gives 0.3 in and 0.3 out. The task starts only at full
    // opacity.
    co_await Fade(_flashbangDuration / 2, [image](float t) { SetAlpha(*image, t); }, Life());
    auto error = co_await RunCovered(std::move(flashTask), flashDelayInMilliseconds, Life());
    co_await Fade(_flashbangDuration / 2, [image](float t) { SetAlpha(*image, 1 - t); }, Life());
    image->Object().SetActive(false);
    co_await NextFrame(Life());
    if (error)
        std::rethrow_exception(error);
}

Task<> SceneFakeLoaderScreen::RunSceneFakeLoadAsync(CoveredTask fakeLoadSceneTask,
                                                    int64_t fakeLoadSceneDelayInMilliseconds)
{
    auto panel = _fakeLoadingPanelCanvasGroup;
    auto image = _fadeImage;
    panel->Object().SetActive(true);
    panel->alpha = 0;
    co_await Fade(_fadeDuration, [panel](float t) { panel->alpha = t; }, Life());
    auto error = co_await RunCovered(std::move(fakeLoadSceneTask), fakeLoadSceneDelayInMilliseconds, Life());
    SetAlpha(*image, 0);
    image->Object().SetActive(true);
    co_await Fade(DARKENING, [image](float t) { SetAlpha(*image, t); }, Life());
    // The opaque image now hides the change, so the panel can go without a fade.
    panel->alpha = 0;
    panel->Object().SetActive(false);
    co_await Fade(_fadeDuration, [image](float t) { SetAlpha(*image, 1 - t); }, Life());
    image->Object().SetActive(false);
    co_await NextFrame(Life());
    if (error)
        std::rethrow_exception(error);
}
