#pragma once

#include "game/core/Messenger.h"

enum class GameActionType : int32_t;

// A deed that quests count. Half the game speaks of them: other messages stand with their subjects.
struct GameActionNotifiedMessage
{
    ::GameActionType GameActionType;
    std::string TargetId;  // what it was done to; may be empty
    int64_t Value = 0;     // how much
};
