#pragma once

#include "engine/interface/Button.h"

// A pin on the map. Its tip marks the place. Only a pin that leads somewhere can be pressed.
class MinimapPointerElement : public Component
{
public:
    void Init(std::function<void()> clickAction = {}, bool closeMinimapAfterTookAction = false);
    void SetAnchorPosition(Vec2 anchoredPosition);

    FIELDS_OF(Component, _clickButton)

private:
    Ref<Button> _clickButton;
};
