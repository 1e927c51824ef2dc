#pragma once

#include "engine/base/Math.h"
#include "game/core/Messenger.h"

enum class GameActionType : int32_t;

struct QuestViewChangedMessage
{
    GameActionType QuestType;
    std::string TargetId;
};

struct StoryQuestUpdateMessage
{
    bool IsComplete;
    Vec2 Position;  // (0, 0) when the quest has no place
};
