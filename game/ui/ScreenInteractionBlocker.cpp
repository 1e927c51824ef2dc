/*
 * Covers the screen while at least one block is held. Block adds an entry and returns a handle
 * whose end removes it; Tap looks through the entries from the newest.
 */
#include "game/ui/ScreenInteractionBlocker.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "game/ui/ToastManager.h"

void ScreenInteractionBlocker::OnCreated()
{
    Show(false);
    if (_panelInteractButton)
        _panelInteractButton->tapped.Add([this] { Tap(); });
}

std::shared_ptr<void> ScreenInteractionBlocker::Block(float minTime, std::function<void()> clickAction)
{
    auto added = _blocked.insert(_blocked.end(), {Time::Now(), minTime, std::move(clickAction)});
    Show(true);
    // The list keeps this iterator valid while other blocks come and go, so handles may end in any
    // order. The Ref covers a handle that outlives the blocker.
    return std::make_shared<AtEnd<std::function<void()>>>(
        [self = Ref(this), added]
        {
            if (!self)
                return;
            self->_blocked.erase(added);
            self->Show(!self->_blocked.empty());
        });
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
    auto latest =
        std::find_if(_blocked.rbegin(), _blocked.rend(), [](auto& one) { return one.clickAction || one.minTime > 0; });
    if (latest == _blocked.rend())
        return;
    // With a minTime of 2, a tap after 1.5 s shows the toast and one after 2 s runs the action.
    if (Time::Now() - latest->since < latest->minTime)
        ToastManager::Instance().Show("You request is processing!");
    else if (auto action = latest->clickAction)  // a copy, as the action may end its block
        action();
}
