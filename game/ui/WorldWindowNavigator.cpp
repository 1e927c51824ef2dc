/*
 * Hides the header panel while the newest open window is displayed full screen. Begin adds an
 * entry and End removes the newest, so each End needs a Begin before it.
 */
#include "game/ui/WorldWindowNavigator.h"

#include "game/core/CanvasGroupExtensions.h"
#include "game/core/Keys.h"

void WorldWindowNavigator::Begin(bool isDisplayedFullScreen)
{
    _headerPanelVisibilityStatusesStack.push_back(!isDisplayedFullScreen);
    CanvasGroupExtensions::SetActive(*_headerPanelCanvasGroup, !isDisplayedFullScreen);
}

// The newest one that is still open decides.
void WorldWindowNavigator::End()
{
    // With the entries true and false, End removes the false and shows the header again.
    bool isVisible = _headerPanelVisibilityStatusesStack.back();
    _headerPanelVisibilityStatusesStack.pop_back();
    if (!_headerPanelVisibilityStatusesStack.empty())
        isVisible = _headerPanelVisibilityStatusesStack.back();
    if (_headerPanelCanvasGroup)
        CanvasGroupExtensions::SetActive(*_headerPanelCanvasGroup, isVisible);
}

void WorldWindowNavigator::CheckShowRateUs()
{
    // Clears the flag before opening, so one request opens the modal once.
    if (std::exchange(ShowRateUs, false))
        LoadModal({ModalId::RATE_US_MODAL}).Forget();
}
