#pragma once

#include "game/core/Messenger.h"

ENUM(GameStateEventType, DataLoaded = 0, HeroSpawned, GameQuit, GameLost, DungeonCompleted, NewDayReset, NewWeekReset,
     DungeonPreviousFloorCompleted, DungeonFloorCompleted, ReviveMapTriggered, GiveUpWorldMapTriggered, FlashSaleEnd,
     PlayerLevelChanged, RefreshGachaCompleted, DungeonFloorLoaded, PressBackKey, GameFlowStopped, HeroTeamPickUpdated,
     ChallengeModeLoaded, ChallengeModeCompleted, CampStart, CampEnd)

// This message has a file of its own because half the game listens to it; others stand with their subjects.
struct GameStateChangedMessage
{
    ::GameStateEventType GameStateEventType;
};
