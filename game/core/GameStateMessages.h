#pragma once

#include "game/core/Messenger.h"

ENUM(GameStateEventType, DataLoaded = 0, HeroSpawned, GameQuit, GameLost, DungeonCompleted, NewDayReset, NewWeekReset,
     DungeonPreviousFloorCompleted, DungeonFloorCompleted, ReviveMapTriggered, GiveUpWorldMapTriggered, FlashSaleEnd,
     PlayerLevelChanged, RefreshGachaCompleted, DungeonFloorLoaded, PressBackKey, GameFlowStopped, HeroTeamPickUpdated,
     ChallengeModeLoaded, ChallengeModeCompleted, CampStart, CampEnd)

// Half the game listens to it: other messages stand with their subjects.
struct GameStateChangedMessage
{
    ::GameStateEventType GameStateEventType;
};
