#pragma once

#include "engine/objects/SceneObject.h"
#include "game/core/GameTypes.h"
#include "game/core/Messenger.h"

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
