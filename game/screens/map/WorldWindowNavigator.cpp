/*
 * Leads a lost game through the offer to revive and, if that is declined, to the result window,
 * whose callback publishes the message for giving up. It also shows or fades the header as windows
 * come and go. Begin pushes one entry for each window and End pops one, so the two must be called
 * in pairs.
 */
#include "game/screens/map/WorldWindowNavigator.h"

#include "game/core/CanvasGroupExtensions.h"
#include "game/core/GameStateMessages.h"
#include "game/core/SceneManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/MapManager.h"
#include "game/player/FirebaseManager.h"
#include "game/presentation/AudioController.h"
#include "game/screens/map/ReviveModal.h"
#include "game/screens/map/WorldResultModal.h"
#include "game/ui/WindowIds.h"

namespace
{
constexpr float FADE_TIME = 0.2f;  // seconds, as long as a window takes to open
}

void WorldWindowNavigator::OnGameStateChanged(const GameStateChangedMessage& message)
{
    WindowNavigator::OnGameStateChanged(message);
    if (message.GameStateEventType == GameStateEventType::GameLost)
        Tweens::Call(Object(), FALL, [this] { OfferRevive().Forget(); });
}

// A team that fell on the way home is alive again there, and needs no offer.
Task<> WorldWindowNavigator::OfferRevive()
{
    co_await Until([] { return !SceneManager::IsSceneCovered(); }, Life());
    // Looked up after the wait, not before, because the heroes may have returned while the scene
    // was covered.
    if (auto* roster = EntitiesManager::Existing(); roster && !roster->Heroes().empty())
        co_return;
    LoadModal({ModalId::WORLD_REVIVE},
              std::make_shared<WorldReviveModalData>([this] { OnReviveSucceeded(); }, [this] { OnGiveUpRevive(); }))
        .Forget();
    // Without an active area no event is sent, as front() needs an element.
    if (auto areas = MapManager::Instance().GetActiveMapAreaIds(); !areas.empty())
        FirebaseManager::TrackDiedEvent(FirebaseManager::HeroTeam(), TrackingKey::WORLD_MAP, areas.front());
}

void WorldWindowNavigator::OnGiveUpRevive()
{
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::DEFEAT, Life()).Forget();
    auto giveUp = [] { Messenger::Publish(GameStateChangedMessage{GameStateEventType::GiveUpWorldMapTriggered}); };
    LoadModal({ModalId::WORLD_RESULT}, std::make_shared<WorldResultModalData>(giveUp)).Forget();
}

void WorldWindowNavigator::Begin(bool isDisplayedFullScreen)
{
    _headerPanelVisibilityStatusesStack.push_back(!isDisplayedFullScreen);
    ShowHeader(!isDisplayedFullScreen);
}

// The newest window that is still open decides.
void WorldWindowNavigator::End()
{
    // The stack must not be empty here. With [true, false], closing the newest window leaves true,
    // and the header returns. If the entry was the only one, its own value stands.
    bool isVisible = _headerPanelVisibilityStatusesStack.back();
    _headerPanelVisibilityStatusesStack.pop_back();
    if (!_headerPanelVisibilityStatusesStack.empty())
        isVisible = _headerPanelVisibilityStatusesStack.back();
    ShowHeader(isVisible);
}

void WorldWindowNavigator::ShowHeader(bool isVisible)
{
    if (!_headerPanelCanvasGroup)
        return;
    CanvasGroupExtensions::SetActiveWithoutAlpha(*_headerPanelCanvasGroup, isVisible);
    // Stops a fade that is still running, so that two of them don't pull the header in opposite
    // directions when windows change quickly.
    _fading.Kill();
    _fading = Tweens::Fade(_headerPanelCanvasGroup->Object(), isVisible, FADE_TIME);
}
