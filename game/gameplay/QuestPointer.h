#pragma once

#include "game/config/PlayerTables.h"
#include "game/core/Singleton.h"

// Shows the player where a quest leads: the camera goes there and an arrow marks the place. The game is paused until
// the player taps.
class QuestPointer : public SceneSingleton<QuestPointer>
{
public:
    // (0, 0) for quests without a place.
    static Vec2 GetQuestPosition(const QuestConfigItem& quest);

    // Whether the story's next step is done in the village.
    static bool LeadsHome();

    // Returns false when the quest has no place; then a hint says what to do, or the window for it opens.
    bool GoToQuest(const QuestConfigItem& quest);

private:
    static void Explain(const QuestConfigItem& quest);
    Task<> LookAt(Vec2 target);
    Task<> WaitForTap();

    bool _isAway = false, _hasTapped = false;
};
