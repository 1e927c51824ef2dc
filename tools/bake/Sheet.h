#pragma once

#include <string>

// Shows the pictures of a baked atlas side by side with their names, as the game would draw them at `zoom` pixels for
// each art pixel. A small cross marks the anchor, a circle each light.
void DrawSheet(const std::string& atlas, const std::string& png, float zoom);
