/*
 * Leads the loading screen through its three states: progress, invitation to tap, and fading out.
 * The owner calls InitLoading first, then reports progress and finishes; the tap does the rest and
 * ends in the owner's callback.
 */
#include "game/ui/InitializerLoadingPanel.h"

#include "engine/app/Application.h"
#include "engine/drawing/Tween.h"
#include "game/ui/InputManager.h"

#include <cmath>

void InitializerLoadingPanel::InitLoading(std::function<void()> disappearActionCallback)
{
    _disappearActionCallback = std::move(disappearActionCallback);
    _versionText->SetText("v-" + Application::Version());
    _rootCanvasGroup->alpha = 1;
    _rootCanvasGroup->Object().SetActive(true);
    _informationPanel->SetActive(true);
    _tapToStartPanel->SetActive(false);
    _tapToStartButton->tapped.Clear();
    _tapToStartButton->tapped.Add([this] { Disappear(); });
    UpdateLoading(0);
}

void InitializerLoadingPanel::UpdateLoading(float value)
{
    // Rounds down, so 0.456 reads 45% and 100% appears only at a full 1.
    _progressBarText->SetText(std::to_string(int32_t(std::floor(value * 100))) + "%");
    _progressBarSlider->fill = value;
}

void InitializerLoadingPanel::FinishLoading()
{
    _informationPanel->SetActive(false);
    _tapToStartPanel->SetActive(true);
}

void InitializerLoadingPanel::Disappear()
{
    // A second tap during the fade would otherwise start another fade and run the callback twice.
    _tapToStartButton->tapped.Clear();
    if (auto* input = InputManager::Existing())
        input->SetEnabled(false);  // the player can't go back from here
    Tweens::Fade(_rootCanvasGroup->Object(), 0, _disappearFadeOutDuration)
        .OnComplete(
            [this]
            {
                _rootCanvasGroup->Object().SetActive(false);
                if (_disappearActionCallback)
                    _disappearActionCallback();
            });
}
