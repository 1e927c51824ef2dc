#pragma once

#include "engine/drawing/Atlas.h"

// Brings the game's content up to date at start-up. All of it comes with the game, so nothing is fetched; only the
// start's progress goes on as if it were.
namespace AssetCatalogManager
{
// Tells the progress: half a step on when the check is done, a whole one more at the end.
Task<> UpdateCatalogsAsync(float progressStart, float progressStep, std::function<void(float)> report);

// Brings the pictures that something on the screen lacks.
void OnAtlasRequested(const std::string& key, Atlases::Answer callback);
}
