/*
 * Sets up a pin's press handlers and its place; Init can be called again, since it drops the
 * earlier handlers.
 */
#include "game/screens/map/MinimapPointerElement.h"

#include "game/ui/WindowNavigator.h"

void MinimapPointerElement::Init(std::function<void()> clickAction, bool closeMinimapAfterTookAction)
{
    _clickButton->Object().Get<Image>()->catchesPresses = bool(clickAction);  // else presses pass through
    _clickButton->tapped.Clear();
    if (clickAction)
        _clickButton->tapped.Add(std::move(clickAction));
    // Added after the action, which is thus registered ahead of the step that leaves the map.
    if (closeMinimapAfterTookAction)
        _clickButton->tapped.Add([] { WindowNavigator::Instance().PopToRootScreen().Forget(); });
}

void MinimapPointerElement::SetAnchorPosition(Vec2 anchoredPosition)
{
    Object().Get<RectTransform>()->SetPlace(anchoredPosition);
}
