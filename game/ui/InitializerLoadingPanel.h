#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// The loading screen at the game's start: "use loading_panel". It shows the progress, then the invitation to begin.
class InitializerLoadingPanel : public Component
{
public:
    // The action runs when the player has pressed the start button and the panel has faded out.
    void InitLoading(std::function<void()> disappearActionCallback);
    void UpdateLoading(float value);  // 0 to 1
    void FinishLoading();

    FIELDS_OF(Component, _disappearFadeOutDuration, _rootCanvasGroup, _progressBarSlider, _progressBarText,
              _versionText, _tapToStartButton, _informationPanel, _tapToStartPanel)

private:
    void Disappear();

    float _disappearFadeOutDuration = 0.5f;  // seconds
    Ref<CanvasGroup> _rootCanvasGroup;
    Ref<Image> _progressBarSlider;
    Ref<Label> _progressBarText, _versionText;
    Ref<Button> _tapToStartButton;
    Ref<SceneObject> _informationPanel, _tapToStartPanel;
    std::function<void()> _disappearActionCallback;
};
