/*
 * Carries the tutorial's triggers to their listeners, which pick what concerns them by type and
 * id.
 */
#pragma once

#include "engine/base/Math.h"
#include "game/core/Messenger.h"

ENUM(TutorialTriggerType, ShowDialog = 0, MoveCamera = 2, SaveHero = 3, DropHero = 4)

struct TutorialDialogTriggeredMessage
{
    int32_t Id;
    TutorialTriggerType TutorialDialogTriggerType;
    Vec2 SpawnPosition;
};
