#pragma once

#include "engine/base/Event.h"

#include <string>

// Messages from outside, also while the game is not running. On this device nobody sends any.
struct PushMessages
{
    Event<const std::string&> TokenReceived;
};
