#include "game/quests/QuestManager.h"

#include "game/core/GameActionMessages.h"
#include "game/player/QuestsData.h"

void QuestManager::HandleDataLoaded()
{
    _hasLoadedData = true;
    InitUserDailyQuestData();
    InitUserWeeklyQuestData();
}

void QuestManager::InitUserDailyQuestData()
{
    auto table = _hasLoadedData ? DataManager::Config().GetData<DailyQuestConfig>() : nullptr;
    if (!table)
        return;
    DataManager::Local<QuestsData>().SyncDailyQuest(table->items);
    _dailyQuests = MakeQuests(table->items);
}

void QuestManager::InitUserWeeklyQuestData()
{
    auto table = _hasLoadedData ? DataManager::Config().GetData<WeeklyQuestConfig>() : nullptr;
    if (!table)
        return;
    DataManager::Local<QuestsData>().SyncWeeklyQuest(table->items);
    _weeklyQuests = MakeQuests(table->items);
}

QuestManager::Quests QuestManager::MakeQuests(const std::vector<QuestConfigItem>& rows)
{
    Quests quests;
    for (auto& row : rows)
        if (auto quest = QuestFactory::GetQuest(row.questType))
        {
            quest->Init(QuestModel({row}));
            quests.push_back(std::move(quest));
        }
    return quests;
}

void QuestManager::HandleQuestChanged(const GameActionNotifiedMessage& message)
{
    Tell(_dailyQuests, message);
    Tell(_weeklyQuests, message);
}

// Who hears of a quest's progress may begin a new day meanwhile, with other quests in the list.
void QuestManager::Tell(const Quests& quests, const GameActionNotifiedMessage& message)
{
    for (size_t i = 0; i < quests.size(); i++)
        if (auto quest = quests[i]; quest->QuestType == message.GameActionType)
            quest->UpdateQuestChanged(message);
}
