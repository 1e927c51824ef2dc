#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Canvas.h"
#include "game/core/Messenger.h"
#include "game/ui/WindowNavigator.h"

struct GameStateChangedMessage;

// The valley's: the counters at the top of the screen go while a window wants nothing beside it.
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
    std::vector<bool> _headerPanelVisibilityStatusesStack;  // what each open window wants
    Tween _fading;
};
