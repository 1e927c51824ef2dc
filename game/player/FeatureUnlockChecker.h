#pragma once

#include "game/player/FeatureUnlockedType.h"

struct FlashSale;

// Whether a feature of the game is open to the player. Every answer comes from the player's present progress.
namespace FeatureUnlockChecker
{
bool IsPortalGateUnlocked();
bool IsGachaGateUnlocked();
bool IsRequestBoardUnlocked();
bool IsGachaScaleRecruitUnlocked();  // recruiting several heroes at once
bool IsChallengeUnlocked();
bool IsManageTeamUnlocked();
bool IsManageHeroesUnlocked();
bool IsAdventureMapUnlocked();
bool IsCampUnlocked();
bool IsBattlePassActive();
bool IsFlashSaleActive(const FlashSale& sale);
bool IsGrowPackActive();

bool IsUnlocked(FeatureUnlockedType feature);
}
