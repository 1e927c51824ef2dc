#pragma once

#include "engine/interface/Canvas.h"

// Buttons that turn almost transparent while a boss fights, because his marks on the ground lie below them.
class FightMenu : public CanvasGroup
{
protected:
    void OnUpdate() override;
};
