#pragma once

#include "engine/base/Log.h"
#include "game/core/Messenger.h"

// Publishes what has changed in the player's progress. If a listener fails, the change still goes on to its end: the
// player may have paid for it.
template<IMessage T> void Tell(const T& message)
{
    try
    {
        Messenger::Publish(message);
    }
    catch (const std::exception& error)
    {
        Log::Error("a listener to {} failed: {}", ClassName<T>(), error.what());
    }
}
