#pragma once

#include <optional>

enum class ChallengeType : int32_t;

// The way from a challenge's window to its fight. Limits the attempts a day, and lets the player choose a team for it.
namespace ChallengeEntry
{
std::optional<int32_t> AttemptsLeft(ChallengeType challengeType);  // none for a challenge without a limit
bool HasAttempt(ChallengeType challengeType);                      // if there is none, a toast tells the player

// Opens the choice of the team. The first time, the world's team is chosen.
void ChooseTeam(ChallengeType challengeType, int32_t challengeModeId);
}
