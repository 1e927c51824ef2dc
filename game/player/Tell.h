#pragma once

#include "engine/base/Log.h"
#include "game/core/Messenger.h"

// Publishes what has changed in the player's progress. A listener that fails must not stop halfway what he has paid
// for.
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
