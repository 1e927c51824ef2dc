#pragma once

#include "engine/tasks/Task.h"

// The page of this game in the store it came from.
namespace StorePage
{
bool Exists();
void Open();

// Lets the player rate the game in the store's own small window; on its page when there is none.
Task<> RequestReview();
bool CanBeReviewed();
}
