#include "game/quests/QuestManager.h"

#include "game/config/ConfigDataManager.h"
#include "game/player/PlayerService.h"

namespace
{
// One record for each row, in their order. Those that are there keep their progress.
template<class Table> void Sync(SharedList<UserQuestData>& records)
{
    auto table = ConfigDataManager::Instance().GetData<Table>();
    if (!table)
        return;
    SharedList<UserQuestData> synced;
    for (auto& row : table->items)
    {
        auto known = std::find_if(records.begin(), records.end(), [&](auto& record) { return record->id == row.id; });
        synced.push_back(known != records.end() ? *known : std::make_shared<UserQuestData>(row.id, row.required));
    }
    records = std::move(synced);
    Singleton::Of<PlayerService>().Save(false, false).Forget();
}
}

void QuestManager::HandleDataLoaded()
{
    _hasLoadedData = true;
    InitUserDailyQuestData();
    InitUserWeeklyQuestData();
}

void QuestManager::InitUserDailyQuestData()
{
    if (_hasLoadedData)
        Sync<DailyQuestConfig>(Singleton::Of<PlayerService>().Player.Quest->dailyQuests);
}

void QuestManager::InitUserWeeklyQuestData()
{
    if (_hasLoadedData)
        Sync<WeeklyQuestConfig>(Singleton::Of<PlayerService>().Player.Quest->weeklyQuests);
}
