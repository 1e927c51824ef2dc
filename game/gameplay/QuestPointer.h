#pragma once

#include "game/config/PlayerTables.h"
#include "game/core/Singleton.h"

// Shows the player where a quest leads: the camera goes there and an arrow marks the place, while the game stands
// still, until he taps.
class QuestPointer : public SceneSingleton<QuestPointer>
{
public:
    // Nowhere, (0, 0), for what has no place of its own.
    static Vec2 GetQuestPosition(const QuestConfigItem& quest);

    // False when there is nothing to look at: then he is told what to do, or the window opens where it is done.
    bool GoToQuest(const QuestConfigItem& quest);

private:
    static void Explain(const QuestConfigItem& quest);
    Task<> LookAt(Vec2 target);
    Task<> WaitForTap();

    bool _isAway = false, _hasTapped = false;
};
