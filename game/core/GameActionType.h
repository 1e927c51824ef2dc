#pragma once

#include "engine/base/Enum.h"

#include <array>

// The deeds that quests count. The numbers are stored: never renumber, only add.
ENUM(GameActionType, None = 0, KillEnemy, GatherResource, SaveHero, ConstructBuilding, Recruit, Login,
     OpenTreasureChest, Hunt, SetupCamp, UpgradeHero, LevelUpTrainingGround, RefreshPub, ChallengeDungeon,
     ChallengeTower, ClearRift, ActiveCamp, UnlockMapFog, ConstructTeleportation, HuntElite, Equip, UpdatePlayerPowerUI,
     EarnResource)

namespace Constant
{
// Deeds that are done in the village.
constexpr std::array LIST_GAME_ACTION_TYPE_SUGGEST_GO_HOME{GameActionType::ConstructBuilding, GameActionType::Recruit};
}
