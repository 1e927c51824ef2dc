#pragma once

// Keeps the quests of the day and of the week in step with their tables. Singleton::Of<QuestManager>().
class QuestManager
{
public:
    // A scene has its tables.
    void HandleDataLoaded();

    // Until the first tables are there these do nothing.
    void InitUserDailyQuestData();
    void InitUserWeeklyQuestData();

private:
    bool _hasLoadedData = false;
};
