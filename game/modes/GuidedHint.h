#pragma once

#include "engine/base/Event.h"
#include "game/modes/SoftTutorial.h"

class Button;

// Guides the player's first steps in a window: a character says something, then a light falls on the one button to
// press, until the player presses it. Ends with the window that holds it. In scenes without a tutorial panel nothing
// happens.
class GuidedHint
{
public:
    static bool IsDone(SoftTutorialStep step);
    static void Complete(SoftTutorialStep step);

    explicit GuidedHint(Component& window) : _window(window) {}
    ~GuidedHint() { CloseFocus(); }

    void Say(const char* textKey, std::function<void()> then, const char* partnerId = "sword_master");
    void PointAt(Button& button);  // does nothing for a hidden button
    void CloseFocus();

private:
    Component& _window;
    bool _isTalking = false;
    Ref<Button> _pointedAt;
    Listening _pressed;
};
