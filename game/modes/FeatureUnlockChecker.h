#pragma once

#include <cstdint>

// Whether a feature of the game is open to the player by now. Nothing is remembered: each question looks at the
// progress.
namespace FeatureUnlockChecker
{
bool IsGachaGateUnlocked();
bool IsGachaScaleRecruitUnlocked();  // several at once
bool IsFlashSaleUnlocked(int32_t uniquePackId);
bool IsBattlePassActive();
}
