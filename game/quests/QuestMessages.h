#pragma once

#include "engine/objects/SceneObject.h"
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
    Vec2 Position;
    Ref<::Transform> Transform;
};
