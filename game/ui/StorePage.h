#pragma once

#include "engine/tasks/Task.h"

// The game's page in the store that it came from.
namespace StorePage
{
bool Exists();
void Open();

// Lets the player rate the game in the store's own small window, or on the store's page when there is no such window.
Task<> RequestReview();
bool CanBeReviewed();
}
