#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

using CoveredTask = std::function<Task<>()>;

// How the way into a scene looks. The first entry whose beginning fits the scene's name is used.
struct SceneLoadingInfo
{
    std::string sceneStartNameFormat = "Scene Name";
    std::string leftSceneName;      // used only on the way from that scene; empty: from all
    float sceneLoadingMinTime = 0;  // seconds before a full bar is shown
    float fadeInDelay = 0;          // seconds until the cover lifts
    float fadeInSpeed = 1;          // opacity per second; 0: at once
    std::vector<LocalizedText> sceneLoadingTips;
    std::vector<SpriteRef> backgrounds;
    FIELDS(sceneStartNameFormat, leftSceneName, sceneLoadingMinTime, fadeInDelay, fadeInSpeed, sceneLoadingTips,
           backgrounds)

    std::string LoadedSceneName;
};

// The loading cover: pictures, tips and a progress bar, then a plain image that clears and shows the new scene. It also
// shows the first words that a new player reads. All covers use real time, so they also move while the game is paused.
class SceneLoaderScreen : public Component
{
public:
    void UpdateSceneLoadingInfo(const SceneLoadingInfo& sceneLoadingInfo);
    Task<> PrepareLoadingSceneAsync();
    void UpdateLoadProgress(float value);  // 0 to 1
    void ResetWhenSceneChanged();          // lifts the cover

    void FadeInFirstSession(std::function<void()> callBackToStartLoadScene);
    void FadeOutFirstSession();

    // Whether the player sees nothing of the scene.
    bool IsCovering() const;

    FIELDS_OF(Component, _beginsDark, _screenInitialFadeInSpeed, _startLoadSceneDelay, _canChangeBackground,
              _backgroundShowTime, _changeBackgroundDelay, _backgroundFadeSpeed, _tipShowTime, _changeTipDelay,
              _tipFadeSpeed, _progressTextFormat, _progressText, _tipText, _backgroundImage, _progressBarSliderImage,
              _backgroundCanvasGroup, _fadeImageCanvas, _rootCanvasGroup, _firstSessionCanvas, _firstSessionText,
              _firstSessionObjectButton, _loadingObject)

protected:
    void OnCreated() override;

private:
    Task<> Lift(CancelToken token);
    Task<> ClearFadeImage(float delay, float speed);
    Task<> CycleBackgrounds(CancelToken token);
    Task<> CycleTips(CancelToken token);
    Task<> FadeTip(float to, CancelToken token);
    void ShowTip(size_t index);

    bool _beginsDark = false;             // until the first scene is there
    float _screenInitialFadeInSpeed = 1;  // used when no loading info tells the speed
    float _startLoadSceneDelay = 1;       // seconds in which the cover appears
    bool _canChangeBackground = true;
    float _backgroundShowTime = 2, _changeBackgroundDelay = 0.5f, _backgroundFadeSpeed = 2;
    float _tipShowTime = 5, _changeTipDelay = 0.1f, _tipFadeSpeed = 2;
    std::string _progressTextFormat = "{0}%";
    Ref<Label> _progressText, _tipText, _firstSessionText;
    Ref<Image> _backgroundImage, _progressBarSliderImage;
    Ref<CanvasGroup> _backgroundCanvasGroup, _fadeImageCanvas, _rootCanvasGroup, _firstSessionCanvas;
    Ref<Button> _firstSessionObjectButton;  // the button to go on; off until the first scene is ready
    Ref<SceneObject> _loadingObject;

    std::optional<SceneLoadingInfo> _sceneLoadingInfo;
    size_t _currentTipIndex = 0, _nextBackgroundIndex = 0;
    CancelSource _cycles;    // the changing pictures and tips; cancelled when the cover lifts
    CancelSource _clearing;  // the fading of the plain image; cancelled when a new load needs the image
};

// A flash that fills the screen, stays while a task runs, and fades. A white flash hides the scene; a glow from the
// middle of the view leaves it visible.
class SceneFlashbangScreen : public Component
{
public:
    Task<> RunFlashbangAsync(CoveredTask flashTask, int64_t flashDelayInMilliseconds, bool isGlow);
    bool IsCovering() const { return _flashbangImage->Object().IsActive() || _glowImage->Object().IsActive(); }
    FIELDS_OF(Component, _flashbangImage, _glowImage, _flashbangDuration)

private:
    Ref<Image> _flashbangImage, _glowImage;
    float _flashbangDuration = 0.6f;  // seconds for both fades together
};

// A loading panel over the running scene while a task rearranges it.
class SceneFakeLoaderScreen : public Component
{
public:
    Task<> RunSceneFakeLoadAsync(CoveredTask fakeLoadSceneTask, int64_t fakeLoadSceneDelayInMilliseconds);
    bool IsCovering() const { return _fakeLoadingPanelCanvasGroup->Object().IsActive(); }
    FIELDS_OF(Component, _fadeImage, _fadeDuration, _fakeLoadingPanelCanvasGroup)

private:
    Ref<Image> _fadeImage;
    float _fadeDuration = 0.4f;
    Ref<CanvasGroup> _fakeLoadingPanelCanvasGroup;
};
