#include "game/quests/QuestManager.h"

#include "game/core/GameActionMessages.h"
#include "game/player/QuestsData.h"
#include "game/player/TrackingData.h"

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

// After the last one the first is the current one again: by that the time after the story has its own rewards.
std::shared_ptr<UserQuestData> QuestManager::TrackStoryQuest()
{
    _storyQuest = nullptr;
    auto& config = DataManager::Config();
    auto& records = DataManager::Local<QuestsData>().StoryQuests();
    auto current = std::ranges::find_if(records, [&](auto& record)
                                        { return !record->hasClaimed && config.Find<StoryQuestConfig>(record->id); });
    if (!records.empty())
        DataManager::Local<TrackingData>().SetcurrentStoryQuestId(
            (current == records.end() ? records.front() : *current)->id);
    if (current == records.end())
        return nullptr;
    auto row = config.Find<StoryQuestConfig>((*current)->id);
    if (auto quest = QuestFactory::GetQuest(row->questType))
    {
        quest->Init(QuestModel({*row}));
        _storyQuest = quest;
    }
    return *current;
}

void QuestManager::HandleQuestChanged(const GameActionNotifiedMessage& message)
{
    if (auto quest = _storyQuest)
        quest->UpdateQuestChanged(message);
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
