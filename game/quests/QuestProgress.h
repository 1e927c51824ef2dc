#pragma once

struct GameActionNotifiedMessage;
struct QuestConfigItem;

// Counts what the player does towards a quest: its row says what it asks for, the player's record how far he is.
namespace QuestProgress
{
// Things that he has already count, too.
void Begin(const QuestConfigItem& quest);
void Count(const QuestConfigItem& quest, const GameActionNotifiedMessage& done);
}
