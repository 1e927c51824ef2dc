#pragma once

#include "engine/drawing/Atlas.h"

// Brings the game's content up to date at start-up.
namespace AssetCatalogManager
{
// Downloads what a newer catalogue names and this device lacks. When that fails, the game starts with the content at
// hand. Reports the progress: half a step more after the check, and another whole step at the end.
Task<> UpdateCatalogsAsync(float progressStart, float progressStep, std::function<void(float)> report);

// Loads an atlas that something on the screen needs.
void OnAtlasRequested(const std::string& key, Atlases::Answer callback);
}
