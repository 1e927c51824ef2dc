#include "game/ui/WindowButton.h"

#include "engine/interface/Button.h"
#include "game/ui/WindowNavigator.h"

void WindowButton::OnCreated()
{
    if (auto* button = Object().Get<Button>())
        button->tapped.Add(
            [this]
            {
                auto& windows = WindowNavigator::Instance();
                (screen.empty() ? windows.LoadModal({window}) : windows.LoadScreen({screen})).Forget();
            });
}
