#pragma once

#include "engine/drawing/Painter.h"
#include "engine/objects/SceneObject.h"

// The interface as a whole. All places in it are canvas units from the lower left of the screen, y up. The screen is
// always 1080 units high and at least 1920 wide.
namespace Interface
{
Vec2 Size();

// The objects that catch presses at a point, the topmost first.
std::vector<SceneObject*> ElementsAt(Vec2 point);
SceneObject* TopmostAt(Vec2 point);

// The application calls these in each frame.
void HandleEvents();  // handles all of Input::Events()
void LayOut();
void Paint(Painter& painter);  // expects a painter that works in canvas units
void Clear();
}
