#pragma once

#include "engine/drawing/Camera.h"

namespace ScreenUtility
{
// Outside what the main camera shows, or exactly on its edge.
inline bool IsPositionOffScreen(Vec2 position)
{
    Camera* camera = Camera::Main();
    Vec2 view = camera ? camera->WorldToView(position) : Vec2{};
    return view.x <= 0 || view.x >= 1 || view.y <= 0 || view.y >= 1;
}
}
