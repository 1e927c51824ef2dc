#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Canvas.h"
#include "game/core/Messenger.h"
#include "game/ui/WindowNavigator.h"

struct GameStateChangedMessage;

// The valley's navigator. The counters at the top of the screen disappear while the newest window fills the screen.
class WorldWindowNavigator : public WindowNavigator
{
public:
    void SetUpModalOnInitialized(bool isDisplayedFullScreen) override { Begin(isDisplayedFullScreen); }
    void SetUpModalOnCleanUp() override { End(); }
    void SetUpScreenOnInitialized(bool isDisplayedFullScreen) override { Begin(isDisplayedFullScreen); }
    void SetUpScreenOnCleanUp() override { End(); }

    FIELDS_OF(WindowNavigator, _headerPanelCanvasGroup)

protected:
    void OnGameStateChanged(const GameStateChangedMessage& message) override;

private:
    Task<> OfferRevive();
    void OnGiveUpRevive();
    void Begin(bool isDisplayedFullScreen);
    void End();
    void ShowHeader(bool isVisible);

    Ref<CanvasGroup> _headerPanelCanvasGroup;
    std::vector<bool> _headerPanelVisibilityStatusesStack;  // for each open window, whether the counters stay visible
    Tween _fading;
};
