#pragma once

struct GameActionNotifiedMessage;
struct QuestConfigItem;

// Counts what the player does towards a quest. The quest's row says what is needed, and the player's record how much is
// done.
namespace QuestProgress
{
// Starts a quest; what the player has already may count.
void Begin(const QuestConfigItem& quest);
void Count(const QuestConfigItem& quest, const GameActionNotifiedMessage& done);
}
