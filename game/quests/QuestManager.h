#pragma once

#include "game/core/Messenger.h"
#include "game/quests/QuestKinds.h"

#include <vector>

struct GameActionNotifiedMessage;

// Keeps the quests of the day and of the week in step with their tables, and lets them count what happens in the game.
// Singleton::Of<QuestManager>().
class QuestManager
{
public:
    using Quests = std::vector<std::shared_ptr<IQuest>>;

    // In the order of their tables.
    const Quests& DailyQuestList() const { return _dailyQuests; }
    const Quests& WeeklyQuestList() const { return _weeklyQuests; }

    // A scene has its tables.
    void HandleDataLoaded();

    // Until the first tables are there these do nothing.
    void InitUserDailyQuestData();
    void InitUserWeeklyQuestData();

    // The one who hears of the game's actions hands them all on.
    void HandleQuestChanged(const GameActionNotifiedMessage& message);

private:
    static Quests MakeQuests(const std::vector<QuestConfigItem>& rows);
    static void Tell(const Quests& quests, const GameActionNotifiedMessage& message);

    Quests _dailyQuests, _weeklyQuests;
    bool _hasLoadedData = false;
};
