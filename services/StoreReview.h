#pragma once

#include "engine/tasks/Task.h"

#include <string>

// The store's own small window in which a player rates the game. It may decide not to show itself.
class StoreReview
{
public:
    virtual ~StoreReview() = default;

    // Both return the name of an error, or an empty text.
    virtual Task<std::string> Request() = 0;
    virtual Task<std::string> Launch() = 0;
};
