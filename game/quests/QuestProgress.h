#pragma once

struct GameActionNotifiedMessage;
struct QuestConfigItem;

// Counts what the player does towards a quest: its row says what it asks for, the player's record how far he is.
namespace QuestProgress
{
// What he has already counts, too.
void Begin(const QuestConfigItem& quest);
void Count(const QuestConfigItem& quest, const GameActionNotifiedMessage& done);
}
