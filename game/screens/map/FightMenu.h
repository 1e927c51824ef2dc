#pragma once

#include "engine/interface/Canvas.h"

// Buttons that grow thin while a boss fights: his marks lie on the ground below them.
class FightMenu : public CanvasGroup
{
protected:
    void OnUpdate() override;
};
