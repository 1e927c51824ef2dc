#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// The picture while the game starts: how far it is, then the invitation to begin. "use loading_panel"
class InitializerLoadingPanel : public Component
{
public:
    // The action runs once the player has begun and the panel has faded away.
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
