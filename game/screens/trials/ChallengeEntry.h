#pragma once

#include <optional>

enum class ChallengeType : int32_t;

// How the player gets from a challenge's window to its fight: not more often a day than it allows, and with a team of
// its own.
namespace ChallengeEntry
{
std::optional<int32_t> AttemptsLeft(ChallengeType challengeType);  // none to count for one without a limit
bool HasAttempt(ChallengeType challengeType);                      // else the player is told so

// Lets the player choose who comes along. The first time that is the world's team.
void ChooseTeam(ChallengeType challengeType, int32_t challengeModeId);
}
