#pragma once

// The old door to the fourteen parts of the player's progress. Each stands with its subject.

#include "game/player/AccountData.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/player/MiningData.h"
#include "game/player/QuestsData.h"
#include "game/player/SettingsData.h"
#include "game/player/ShopData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/TrackingData.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletData.h"
