#pragma once

#include "game/player/FeatureUnlockedType.h"

// Whether a feature of the game is open to the player by now. Nothing is remembered: each question looks at the
// progress.
namespace FeatureUnlockChecker
{
bool IsPortalGateUnlocked();
bool IsGachaGateUnlocked();
bool IsRequestBoardUnlocked();
bool IsGachaScaleRecruitUnlocked();  // several at once
bool IsChallengeUnlocked();
bool IsManageTeamUnlocked();
bool IsManageHeroesUnlocked();
bool IsAdventureMapUnlocked();
bool IsCampUnlocked();
bool IsBattlePassActive();
bool IsFlashSaleUnlocked(int32_t uniquePackId);
bool IsGrowPackActive();  // the first time that it could run, asking begins it

bool IsUnlocked(FeatureUnlockedType feature);
}

struct GrowPackUnlockDefinition
{
    static inline bool NewActiveGrowPack = false;  // one has begun and was not yet shown
};
