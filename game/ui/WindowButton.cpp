/*
 * Checks the key of a button's window while content is read and opens that window at each tap.
 * When both keys are set, `screen` wins over `window`, in the check as in the tap.
 */
#include "game/ui/WindowButton.h"

#include "engine/content/Templates.h"
#include "engine/interface/Button.h"
#include "game/ui/WindowNavigator.h"

void WindowButton::ExpectWindow(Fields& f, const std::string& key)
{
    if (f.IsReading() && f.Scope() && !Templates::Exists(key))
        f.Scope()->Report("there is no window \"" + key + "\"");
}

void WindowButton::Describe(Fields& f)
{
    Component::Describe(f);
    f.AddAll(NAMED(window, screen));
    ExpectWindow(f, screen.empty() ? window : screen);
    if (f.IsReading() && f.Scope() && !Object().Get<Button>())
        f.Scope()->Report("WindowButton stands on no button");
}

void WindowButton::OnCreated()
{
    if (auto* button = Object().Get<Button>())
        button->tapped.Add(
            [this]
            {
                // Reads the keys at the tap, not at creation, so a later change to either one
                // counts.
                auto& windows = WindowNavigator::Instance();
                (screen.empty() ? windows.LoadModal({window}) : windows.LoadScreen({screen})).Forget();
            });
}
