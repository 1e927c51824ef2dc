#pragma once

#include "engine/drawing/Painter.h"
#include "engine/objects/SceneObject.h"

// The interface as a whole. All its places are canvas units: y up from the lower left of the screen, which is always
// 1080 high and at least 1920 wide.
namespace Interface
{
Vec2 Size();

// The elements that catch presses at a point, the topmost first.
std::vector<SceneObject*> ElementsAt(Vec2 point);
SceneObject* TopmostAt(Vec2 point);

// The application's steps of a frame.
void HandleEvents();  // what Input::Events() holds
void LayOut();
void Paint(Painter& painter);  // which begins in canvas units
void Clear();
}
