#pragma once

#include "game/core/Messenger.h"

enum class GameActionType : int32_t;

// A deed that quests count. It has a file of its own because half the game publishes it; other messages stand with
// their subjects.
struct GameActionNotifiedMessage
{
    ::GameActionType GameActionType;
    std::string TargetId;  // the enemy, building, resource or the like; may be empty
    int64_t Value = 0;     // the amount
};
