/*
 * Runs the changes to two stacks of windows, modals above screens, one at a time. A call that
 * opens or closes windows first waits for its turn in `_turns`, looks at the stacks only then, and
 * keeps the turn until its push or pop has ended. A new screen closes the modals before it opens.
 * The back key passes several guards, then closes the top modal, or else the top screen, or at the
 * last screen asks whether to quit.
 */
#include "game/ui/WindowNavigator.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SceneManager.h"
#include "game/presentation/AudioController.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/Intent.h"
#include "game/ui/QuitModal.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/ToastManager.h"
#include "game/ui/WindowIds.h"

namespace
{
// The key need only begin the name: prefab_modal_reward also fits a top window named
// prefab_modal_reward_dungeon. An empty container gives false.
bool IsOnTop(const WindowContainer& container, std::string_view key)
{
    auto* top = container.Top();
    return top && top->Object().Name().starts_with(key);
}

bool HoldsAny(const Ref<WindowContainer>& container, std::string_view name)
{
    return container && std::ranges::any_of(container->Windows(),
                                            [&](Window* window) { return window->Object().Name().starts_with(name); });
}

// Whoever goes back or elsewhere a moment after a window has come by itself wanted to leave something else.
bool IsUnread(const Window* window)
{
    // A window without comesByItself counts as read at once; the others do from ShownSince() +
    // Intent::READING on.
    return window && window->comesByItself && Time::UnscaledNow() < window->ShownSince() + Intent::READING;
}

Ref<WindowContainer> ContainerBelow(Transform& holder, std::string_view name)
{
    SceneObject* found = holder.Find(name);
    return found ? found->Get<WindowContainer>() : nullptr;
}

bool Holds(const WindowContainer& container, Window* window)
{
    return window && std::ranges::count(container.Windows(), window) > 0;
}

WindowContainer& Known(const Ref<WindowContainer>& container, const char* name)
{
    // A throw may be an operand of ?:, and the result is still a reference to the container
    // itself.
    return container ? *container : throw std::runtime_error(fmt::format("this scene has no \"{}\"", name));
}
}

void WindowNavigator::OnCreated()
{
    _modals = ContainerBelow(Holder(), ContainerKey::MODAL_CONTAINER_LAYER_NAME);
    _screens = ContainerBelow(Holder(), ContainerKey::SCREEN_CONTAINER_LAYER_NAME);
    _gameStateChangedMessageRegistry = Messenger::Subscribe(*this, &WindowNavigator::OnGameStateChanged);
    // Ends all windows while their scene still stands complete behind the cover.
    SceneManager::RegisterBeforeChangeScene(
        [self = Ref(*this)]
        {
            if (self)
                for (auto* container : self->Holder().GetAllInChildren<WindowContainer>())
                    container->Cleanup();
        });
    // Set only when the navigator comes to life during a scene change. It holds off the back key
    // until the task below clears it, just before the new scene appears.
    _isSceneTransitioned = SceneManager::IsLoadingScene();
    if (_isSceneTransitioned)
        SceneManager::RegisterCompletedTaskBeforeNewSceneAppeared(
            [self = Ref(*this)](CancelToken) -> Task<>
            {
                if (self)
                    self->_isSceneTransitioned = false;
                return {};
            });
}

WindowContainer& WindowNavigator::Modals() const
{
    return Known(_modals, ContainerKey::MODAL_CONTAINER_LAYER_NAME);
}

WindowContainer& WindowNavigator::Screens() const
{
    return Known(_screens, ContainerKey::SCREEN_CONTAINER_LAYER_NAME);
}

Window* WindowNavigator::Top() const
{
    // IsOpeningAModal() is true only if there is a container, so `_modals` needs no test of its
    // own here.
    return IsOpeningAModal() ? _modals->Top() : _screens ? _screens->Top() : nullptr;
}

Transform& WindowNavigator::TopMostTransform()
{
    return _containersHolderTransformTopMost ? *_containersHolderTransformTopMost : Holder();
}

// Modals

Task<> WindowNavigator::LoadModal(WindowOpenOptions options, std::shared_ptr<ModalData> modalData)
{
    auto turn = co_await _turns.Enter(Life());
    // Tested after the turn has come: at two quick taps on the same button, the second call finds
    // the window of the first on top and opens nothing.
    if (!IsOnTop(Modals(), options.key))
        co_await Modals().Push(options, modalData);
}

Task<> WindowNavigator::PopModal(Ref<Window> modal, bool playAnimation)
{
    auto turn = co_await _turns.Enter(Life());
    auto isOpen = [&] { return Holds(Modals(), modal.Get()); };
    // With modals A, B and C open, a call for A has to wait for B and C. It gives up its turn
    // meanwhile, as they couldn't close otherwise. The loop tests again after each new turn,
    // because another modal may have opened before it came.
    while (isOpen() && Modals().Top() != modal.Get())
    {
        turn.Leave();
        co_await Until([&] { return !isOpen() || Modals().Top() == modal.Get(); }, Life());
        turn = co_await _turns.Enter(Life());
    }
    if (isOpen())
        co_await Modals().Pop(playAnimation);
}

// The caller must have entered _turns.
Task<> WindowNavigator::CloseModals(size_t remaining)
{
    while (Modals().Count() > remaining)
        co_await Modals().Pop(false);
}

void WindowNavigator::PopTopmostModal()
{
    RunPopTopmostModalAsync(false).Forget();
}

// The turn decides which modal closes: it is the one on top then, not the one on top at the call.
Task<> WindowNavigator::RunPopTopmostModalAsync(bool playAnimation)
{
    auto turn = co_await _turns.Enter(Life());
    co_await Modals().Pop(playAnimation);
}

void WindowNavigator::PopAllModals()
{
    RunPopAllModalsAsync().Forget();
}

Task<> WindowNavigator::RunPopAllModalsAsync()
{
    auto turn = co_await _turns.Enter(Life());
    co_await CloseModals();
}

void WindowNavigator::PopAllAboveModals(Window& modal)
{
    if (Holds(Modals(), &modal))
        RunPopAllAboveModalsAsync(modal).Forget();
}

void WindowNavigator::PopAllAboveModals(SceneObject& modal)
{
    if (auto* window = modal.Get<Window>())
        PopAllAboveModals(*window);
}

Task<> WindowNavigator::RunPopAllAboveModalsAsync(Ref<Window> modal)
{
    auto turn = co_await _turns.Enter(Life());
    auto open = Modals().Windows();
    // Looks the modal up again, as it may have closed before the turn came. With A, B, C and D
    // open from the bottom up, B has index 1, so 2 modals remain, and D and C close.
    if (auto found = std::ranges::find(open, modal.Get()); found != open.end())
        co_await CloseModals(size_t(found - open.begin()) + 1);
}

// Screens

Task<> WindowNavigator::LoadScreen(WindowOpenOptions options, std::shared_ptr<ScreenData> screenData)
{
    auto turn = co_await _turns.Enter(Life());
    // Both tests come before CloseModals, so a refused call leaves the modals open. The request is
    // dropped, not kept for later.
    if (IsOnTop(Screens(), options.key) || IsUnread(Top()))
        co_return;
    co_await CloseModals();
    co_await Screens().Push(options, screenData);
}

Task<> WindowNavigator::PopScreen(bool playAnimation)
{
    auto turn = co_await _turns.Enter(Life());
    if (IsOpeningMoreThanAScreen())
        co_await Screens().Pop(playAnimation);
}

Task<> WindowNavigator::PopToRootScreen()
{
    auto turn = co_await _turns.Enter(Life());
    co_await CloseModals();
    // Stops at one screen, the scene's own: from four screens, three close.
    while (IsOpeningMoreThanAScreen())
        co_await Screens().Pop(false);
}

bool WindowNavigator::IsShowingModal(std::string_view name) const
{
    return HoldsAny(_modals, name);
}

bool WindowNavigator::IsShowingScreen(std::string_view name) const
{
    return HoldsAny(_screens, name);
}

bool WindowNavigator::IsShowingOnlyScreen(std::string_view name) const
{
    return !IsOpeningAModal() && _screens && IsOnTop(*_screens, name);
}

// News from the game

void WindowNavigator::OnReviveSucceeded()
{
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::ReviveMapTriggered});
}

void WindowNavigator::OnGameStateChanged(const GameStateChangedMessage& message)
{
    if (message.GameStateEventType == GameStateEventType::DataLoaded && _screens)
        _screens->Preload(std::make_shared<ScreenData>()).Forget();
    if (message.GameStateEventType != GameStateEventType::PressBackKey)
        return;
    // The order matters: a tutorial refuses the key with a toast, then a blocker takes it as a
    // tap. Only after these may it reach a window, and a press during another change is dropped.
    if (HardTutorialPanel::IsTeaching())
        ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::CANT_BACK_THIS_TIME));
    else if (auto* blocker = ScreenInteractionBlocker::Existing(); blocker && blocker->IsBlocking())
        blocker->Tap();  // the blocker lies above all windows
    else if (!_turns.IsBusy() && !_isBackKeyOperated && !_isSceneTransitioned && !SceneManager::IsLoadingScene() &&
             !IsUnread(Top()))
        CallBackKeyOperationAsync().Forget();
}

Task<> WindowNavigator::CallBackKeyOperationAsync()
{
    _isBackKeyOperated = true;
    // Clears the flag however the coroutine ends, by an error too; if it stayed set, the back key
    // would do nothing more.
    AtEnd end{[this] { _isBackKeyOperated = false; }};
    co_await HandleBackKeyOperationAsync();
}

Task<> WindowNavigator::HandleBackKeyOperationAsync()
{
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::UI_CANCEL, Life()).Forget();
    // Must not enter `_turns` itself, since each of the three calls below waits for its own turn.
    if (IsOpeningAModal())
        co_await RunPopTopmostModalAsync(false);
    else if (IsOpeningMoreThanAScreen())
        co_await PopScreen(false);
    else
    {
        // The cast of a null pointer gives null, so a missing screen leads to the general
        // question, as does an empty warning.
        auto* screen = dynamic_cast<BaseScreen*>(_screens ? _screens->Top() : nullptr);
        std::string warning = screen ? screen->QuitWarning() : "";
        if (warning.empty())
            warning = LocalizationUtils::GetGeneralLocalized(LocalizeKeys::ASK_QUIT);
        co_await LoadModal({ModalId::QUIT_GAME, false}, std::make_shared<QuitModalData>(std::move(warning)));
    }
}
