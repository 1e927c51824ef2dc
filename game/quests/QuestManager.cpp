#include "game/quests/QuestManager.h"

#include "game/core/GameActionMessages.h"
#include "game/player/QuestsData.h"
#include "game/player/TrackingData.h"
#include "game/quests/QuestProgress.h"

namespace
{
bool IsStoryQuestDone(const QuestConfigItem& quest)
{
    return DataManager::Local<QuestsData>().GetQuestHasCompleted(GroupQuestType::StoryQuest, quest.id);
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
    auto table = _hasLoadedData ? DataManager::Config().GetData<DailyQuestConfig>() : nullptr;
    if (!table)
        return;
    _dailyQuests = table;
    DataManager::Local<QuestsData>().SyncDailyQuest(table->items);
    std::ranges::for_each(table->items, QuestProgress::Begin);
}

void QuestManager::InitUserWeeklyQuestData()
{
    auto table = _hasLoadedData ? DataManager::Config().GetData<WeeklyQuestConfig>() : nullptr;
    if (!table)
        return;
    _weeklyQuests = table;
    DataManager::Local<QuestsData>().SyncWeeklyQuest(table->items);
    std::ranges::for_each(table->items, QuestProgress::Begin);
}

// After the last quest the first one counts as the current one again. The tables use this for rewards after the story.
std::shared_ptr<UserQuestData> QuestManager::TrackStoryQuest()
{
    _storyQuest = nullptr;
    auto& config = DataManager::Config();
    auto& records = DataManager::Local<QuestsData>().StoryQuests();
    auto current = std::ranges::find_if(records, [&](auto& record)
                                        { return !record->hasClaimed && config.Find<StoryQuestConfig>(record->id); });
    if (!records.empty())
        DataManager::Local<TrackingData>().SetCurrentStoryQuestId(
            (current == records.end() ? records.front() : *current)->id);
    if (current == records.end())
        return nullptr;
    _story = config.GetData<StoryQuestConfig>();
    _storyQuest = FindRow(_story, (*current)->id);
    QuestProgress::Begin(*_storyQuest);
    return *current;
}

RowRef<QuestConfigItem> QuestManager::BeginUnfinishedStoryQuest()
{
    auto quest = _storyQuest;
    while (quest && IsStoryQuestDone(*quest))
        if (quest = FindRow(_story, quest->id + 1); quest)
            QuestProgress::Begin(*quest);  // the player may have done this quest long ago
    return quest;
}

int64_t QuestManager::StoryWaitsFor(GameActionType action) const
{
    if (!_storyQuest || _storyQuest->questType != action || IsStoryQuestDone(*_storyQuest))
        return 0;
    int64_t required = _storyQuest->required;
    return required -
           DataManager::Local<QuestsData>().GetQuestValue(GroupQuestType::StoryQuest, _storyQuest->id, required);
}

bool QuestManager::IsStoryAtItsLastQuest() const
{
    return _storyQuest && _storyQuest->id == _story->items.back().id;
}

bool QuestManager::IsKeptForTheEnd(std::string_view enemyId) const
{
    if (!_storyQuest || IsStoryAtItsLastQuest())
        return false;
    auto& last = _story->items.back();
    return last.questType == GameActionType::KillEnemy && last.targetId == enemyId;
}

// Listeners may start the next quest or a new day, so these copies keep the rows alive until all quests have counted.
void QuestManager::HandleQuestChanged(const GameActionNotifiedMessage& message)
{
    auto story = BeginUnfinishedStoryQuest();
    auto daily = _dailyQuests;
    auto weekly = _weeklyQuests;
    if (story)
        QuestProgress::Count(*story, message);
    if (daily)
        for (auto& quest : daily->items)
            QuestProgress::Count(quest, message);
    if (weekly)
        for (auto& quest : weekly->items)
            QuestProgress::Count(quest, message);
}
