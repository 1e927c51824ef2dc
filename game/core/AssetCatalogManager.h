#pragma once

#include "engine/drawing/Atlas.h"

// Brings the game's content up to date at start-up. All content comes with the game, so nothing is fetched; only the
// progress bar moves as if something were.
namespace AssetCatalogManager
{
// Reports the progress: half a step more after the check, and another whole step at the end.
Task<> UpdateCatalogsAsync(float progressStart, float progressStep, std::function<void(float)> report);

// Loads an atlas that something on the screen needs.
void OnAtlasRequested(const std::string& key, Atlases::Answer callback);
}
