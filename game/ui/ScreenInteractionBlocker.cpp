#include "game/ui/ScreenInteractionBlocker.h"

#include "engine/app/Time.h"
#include "game/ui/ToastManager.h"

void ScreenInteractionBlocker::OnCreated()
{
    Show(false);
    if (_panelInteractButton)
        _panelInteractButton->tapped.Add([this] { Tap(); });
}

void ScreenInteractionBlocker::Block(float minTime, std::function<void()> clickAction)
{
    Show(true);
    _clickCallBack = std::move(clickAction);
    _toastDisplayMin = minTime;
    _toastDisplayTime = Time::Now();
}

void ScreenInteractionBlocker::Unblock()
{
    Show(false);
    _clickCallBack = nullptr;
}

void ScreenInteractionBlocker::Show(bool isShown)
{
    if (_blockInteractionPanel)
        _blockInteractionPanel->SetActive(isShown);
    if (_panelInteractButton)
        _panelInteractButton->Object().SetActive(isShown);
}

void ScreenInteractionBlocker::Tap()
{
    if (Time::Now() - _toastDisplayTime < _toastDisplayMin)
        ToastManager::Instance().Show("You request is processing!", ToastVisualType::Text);
    else if (auto action = _clickCallBack)
        action();
}
