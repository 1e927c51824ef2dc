/*
 * Runs the sequences that take the camera from the team, with Show as their common path: it waits
 * for a free view, locks it, moves there, awaits what happens and moves back. A non-null
 * _fingersOff marks the view as locked here, and both unlocking and the scene's end release it
 * through LetTimeGoOn. The gate and mine sequences wrap their event in a function and hand it to
 * Show. GoToPosition takes no lock, so a later sequence can end its journey through
 * _goingToPosition.
 */
#include "game/gameplay/CameraSequences.h"

#include "engine/base/AtEnd.h"
#include "game/core/GameManager.h"
#include "game/core/PoolManager.h"
#include "game/core/SceneManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/ProximityManager.h"
#include "game/entities/RewardVisuals.h"
#include "game/presentation/AudioConstants.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/InputManager.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr int64_t MOST_ICONS = 5;  // icons that fly to a gate for each resource
constexpr int64_t ICON_DELAY = 150, DELAY_BEFORE_GOING = 1000;

// One sequence or journey has the view at a time. The player must see the place, and be free to use a window: the last
// hero may fall while the price flies, and soon a revival is offered.
bool MustWait()
{
    auto* windows = WindowNavigator::Existing();
    return CameraManager::Instance().IsCameraViewLocked() || GameManager::Instance().IsGameOver() ||
           SceneManager::IsSceneCovered() || (windows && (windows->IsOpenAWindowAbove() || windows->IsChanging()));
}
}

// The view

void CameraSequences::LockViewRegion()
{
    // A second stop of the game would outlast the single unlock, so a view that is held already is
    // left alone.
    if (_fingersOff)
        return;
    GameManager::Instance().StopGameFlow();
    _fingersOff = ScreenInteractionBlocker::Instance().Block();
    Camera().LockCameraView();
}

// Does nothing when the scene's end has already let time go on.
void CameraSequences::UnlockViewRegion(bool resetAfterCinema)
{
    if (!LetTimeGoOn())
        return;
    Camera().UnlockCameraView(resetAfterCinema);
    ProximityManager::Instance().AddConditionPositionCheckVisible({}, false);
}

// Empties _fingersOff and tells whether it was held, so the game is continued once for each stop,
// whether the unlock or the scene's end comes first.
bool CameraSequences::LetTimeGoOn()
{
    if (!std::exchange(_fingersOff, nullptr))
        return false;
    GameManager::Instance().ContinueGameFlow();
    return true;
}

Task<> CameraSequences::Show(Vec2 place, bool isClose, ActionTask whatHappensThere, Action before)
{
    // Nothing suspends between the last check and the lock, so of two waiting sequences one gets
    // the view and the other keeps waiting.
    while (MustWait())
        co_await NextFrame(Life());
    _goingToPosition.Renew();
    LockViewRegion();
    // Stands before `before` and all the moves, so an exception or an early return in any of them
    // still releases the view.
    AtEnd end{[this] { UnlockViewRegion(true); }};
    if (before)
        before();
    co_await Camera().MoveToAsync(place);
    if (isClose)
        co_await Camera().ZoomToAsync(OrthographicType::ZoomIn);
    co_await whatHappensThere();
    if (HasLeft())
        co_return;  // the flash has outlasted the scene, and the camera belongs to another one
    if (isClose)
        co_await Camera().ZoomToAsync(OrthographicType::Normal);
    co_await Camera().MoveBackToHeroesGroupAsync();
}

// Gates

Task<> CameraSequences::PlayGateUnlockedAnimation(UnlockedGateType type, std::vector<ResourceData> requiredResources,
                                                  Vec2 gate, ActionTask actionTask, Action actionCustomCall)
{
    co_await DisplayUnlockFogVisualAsync(std::move(requiredResources), gate);
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::VICTORY, Life()).Forget();
    bool isFog = type == UnlockedGateType::Fog;
    // Owns `actionTask`, because this coroutine ends before Show calls the function.
    auto open = [this, isFog, actionTask = std::move(actionTask)]
    {
        return isFog ? SceneManager::LoadFlashbangAsync(actionTask, SceneManager::FLASH, true)
                     : RunAfter(_timeDelayZoomBackInMiliSecond, actionTask, Life());
    };
    // Not awaited, so the caller's task ends once the price has arrived. Only fog is shown close.
    Show(gate, isFog, std::move(open), std::move(actionCustomCall)).Forget();
}

// Takes its arguments by value, so they live in its own frame through the delay.
Task<> CameraSequences::RunAfter(int64_t milliseconds, ActionTask actionTask, CancelToken token)
{
    co_await DelayUnscaled(milliseconds, token);
    co_await actionTask();
}

// The leader may move meanwhile: each icon leaves from where he is at that moment.
Task<> CameraSequences::DisplayUnlockFogVisualAsync(std::vector<ResourceData> requiredResources, Vec2 gate)
{
    auto fingersOff = ScreenInteractionBlocker::Instance().Block();
    // Without a leader the icons start at the gate; if he falls midway, they start from his last
    // place.
    Vec2 from = gate;
    // Prices of 3 and 12 give 3 + 5 = 8 icons, sent over 8 * 150 = 1200 ms.
    for (auto& resource : requiredResources)
        for (int64_t i = 0; i < std::min(resource.resourceNumber, MOST_ICONS); i++)
        {
            if (auto* leader = EntitiesManager::Instance().MainHeroTransform())
                from = leader->Position();
            PoolManager::Take(VFXKey::REQUIRED_VISUAL, from)
                .GetOrAdd<RequiredResourceVisual>()
                .Init(from, gate, ResourceIcons::Of(resource.resourceType));
            co_await DelayUnscaled(ICON_DELAY, Life());
        }
    co_await DelayUnscaled(RequiredResourceVisual::GetTimeMoveInMiliSecond(), Life());
}

// Others

Task<> CameraSequences::PlayUpgradeMiningVisualCameraAnimationAsync(Vec2 gate, float delayOnZoomInCompleted,
                                                                    Action onZoomInCompleted,
                                                                    Action onZoomOutBackCompleted)
{
    auto grow = [this, delayOnZoomInCompleted, onZoomInCompleted = std::move(onZoomInCompleted)]
    {
        if (onZoomInCompleted)
            onZoomInCompleted();
        // Seconds become milliseconds, 1.5 to 1500; the empty task makes this a mere delay.
        return RunAfter(int64_t(delayOnZoomInCompleted * 1000), [] { return Task<>(); }, Life());
    };
    co_await Show(gate, true, std::move(grow));
    if (onZoomOutBackCompleted)
        onZoomOutBackCompleted();
}

Task<> CameraSequences::GoToPosition(Vec2 target, Action callBack)
{
    co_await Delay(DELAY_BEFORE_GOING, Life());
    _goingToPosition.Renew();
    // Steering would draw the view back to the team.
    if (auto* stick = InputManager::Instance().MovementInput())
        stick->Reset();  // this also stops the team
    co_await Camera().MoveToAsync(target, _goingToPosition.Token());
    if (callBack)
        callBack();
}
