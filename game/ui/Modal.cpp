/*
 * Pairs what a window takes at its beginning with what it gives back at its end: the stopped game
 * flow, the navigator's knowledge of it, and the opener's callback. Modals and screens share this
 * and differ in how they tell the navigator and how they are popped. Close only asks the navigator
 * to pop; the release happens later, through CleanupInternal.
 */
#include "game/ui/Modal.h"

#include "game/core/GameManager.h"
#include "game/presentation/AudioController.h"
#include "game/ui/WindowNavigator.h"

void BaseWindow::Begin(std::shared_ptr<ClosableData> data, bool stopsGame)
{
    if (_backButton)
        _backButton->tapped.Add([this] { OnClose(); });
    _data = std::move(data);
    _stopsGame = stopsGame;
    if (_stopsGame)
        GameManager::Instance().StopGameFlow();
    if (auto* navigator = WindowNavigator::Existing())
        TellNavigator(*navigator, true);
}

Task<> BaseWindow::CleanupInternal()
{
    AtEnd release{[this] { Release(); }};  // runs even if Cleanup fails, so that the game goes on
    co_await Cleanup();
}

void BaseWindow::Release()
{
    // Only a window that stopped the game lets it continue, so a preloaded screen leaves the flow
    // alone.
    if (_stopsGame)
        if (auto* game = GameManager::Existing())
            game->ContinueGameFlow();
    if (auto* navigator = WindowNavigator::Existing())
        TellNavigator(*navigator, false);
    // The callback comes last, when the game runs again and the navigator knows of the closing, so
    // it may open the next window. Emptying the field first keeps it from running twice.
    if (auto data = std::exchange(_data, nullptr); data && data->OnClosedCallbackAction)
        data->OnClosedCallbackAction();
}

void BaseWindow::ShowToast(std::string toastMessage, ToastVisualType toastVisualType)
{
    ToastManager::Instance().Show(std::move(toastMessage), toastVisualType);
}

void BaseModal::Begin(std::shared_ptr<ModalData> modalData)
{
    BaseWindow::Begin(std::move(modalData), true);
    // Positive and Normal share the last sound.
    const char* sound = modalType == ModalType::Negative ? AudioConstants::POPUP_NEGATIVE
                        : modalType == ModalType::Revive ? AudioConstants::REVIVE_PROMPT
                                                         : AudioConstants::POPUP_POSITIVE;
    AudioController::Instance().PlaySoundEffectAsync(sound, Life()).Forget();
}

void BaseModal::TellNavigator(WindowNavigator& navigator, bool isOpen)
{
    isOpen ? navigator.SetUpModalOnInitialized(isDisplayedFullScreen) : navigator.SetUpModalOnCleanUp();
}

void BaseModal::Close(bool playAnimation)
{
    // A window that is inactive or disabled ignores the request.
    if (IsActiveAndEnabled())
        WindowNavigator::Instance().PopModal(this, playAnimation).Forget();
}

void BaseScreen::TellNavigator(WindowNavigator& navigator, bool isOpen)
{
    isOpen ? navigator.SetUpScreenOnInitialized(isDisplayedFullScreen) : navigator.SetUpScreenOnCleanUp();
}

void BaseScreen::Close(bool playAnimation)
{
    if (IsActiveAndEnabled())
        WindowNavigator::Instance().PopScreen(playAnimation).Forget();
}
