#pragma once

#include "engine/base/Enum.h"

// The numbers are stored: never renumber, only add.
ENUM(ChallengeType, TowerTrial = 1, Golden, AncientRuin, VillageDefense, Rift)
ENUM(TowerTrialChallengeModeType, TowerOfTrials = 0, TowerOfStrength, TowerOfAgility, TowerOfIntelligence)
