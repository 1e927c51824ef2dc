#include "game/quests/QuestManager.h"

#include "game/player/LocalDataManager.h"

void QuestManager::HandleDataLoaded()
{
    _hasLoadedData = true;
    InitUserDailyQuestData();
    InitUserWeeklyQuestData();
}

void QuestManager::InitUserDailyQuestData()
{
    if (auto table = _hasLoadedData ? DataManager::Config().GetData<DailyQuestConfig>() : nullptr)
        DataManager::Local().SyncDailyQuest(table->items);
}

void QuestManager::InitUserWeeklyQuestData()
{
    if (auto table = _hasLoadedData ? DataManager::Config().GetData<WeeklyQuestConfig>() : nullptr)
        DataManager::Local().SyncWeeklyQuest(table->items);
}
