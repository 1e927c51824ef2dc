/*
 * Holds the tables of daily and weekly quests and the story's current row, and hands each deed to
 * QuestProgress for all of them. Loading the tables first syncs the player's records, then begins
 * each quest; the story moves on only through TrackStoryQuest. Counts and completion are kept in
 * QuestsData, not here.
 */
#include "game/quests/QuestManager.h"

#include "game/core/GameActionMessages.h"
#include "game/player/QuestsData.h"
#include "game/player/TrackingData.h"
#include "game/quests/QuestProgress.h"

void QuestManager::HandleDataLoaded()
{
    // Must come first, as both calls below do nothing while it is false.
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
    // The records are synced before Begin, which reads and writes them.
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
    // The first record that is unclaimed and still has a row wins, so the order of the records is
    // the order of the story.
    auto current = std::ranges::find_if(records, [&](auto& record)
                                        { return !record->hasClaimed && config.Find<StoryQuestConfig>(record->id); });
    // Without any records the tracked id stays as it was.
    if (!records.empty())
        DataManager::Local<TrackingData>().SetCurrentStoryQuestId(
            (current == records.end() ? records.front() : *current)->id);
    if (current == records.end())
        return nullptr;
    _storyQuest = config.Find<StoryQuestConfig>((*current)->id);
    // Begin may complete the quest at once if the player already has what it asks for.
    QuestProgress::Begin(*_storyQuest);
    return *current;
}

int64_t QuestManager::StoryWaitsFor(GameActionType action) const
{
    auto& player = DataManager::Local<QuestsData>();
    auto& quest = _storyQuest;
    if (!quest || quest->questType != action || player.GetQuestHasCompleted(GroupQuestType::StoryQuest, quest->id))
        return 0;
    // With 5 required and 2 counted, 3 are left.
    return quest->required - player.GetQuestValue(GroupQuestType::StoryQuest, quest->id, quest->required);
}

// Listeners may start the next quest or a new day, so these copies keep the rows alive until all quests have counted.
void QuestManager::HandleQuestChanged(const GameActionNotifiedMessage& message)
{
    auto story = _storyQuest;
    auto daily = _dailyQuests;
    auto weekly = _weeklyQuests;
    // If a listener moves the story on during this call, the same deed isn't counted again for the
    // next quest, because the copy still points to the old row.
    if (story)
        QuestProgress::Count(*story, message);
    if (daily)
        for (auto& quest : daily->items)
            QuestProgress::Count(quest, message);
    if (weekly)
        for (auto& quest : weekly->items)
            QuestProgress::Count(quest, message);
}
