/*
 * Finds and changes the player's story, daily and weekly quest records, which live in one save
 * component reached through Quest(). A lookup picks the list by quest kind and then searches it by
 * id; when no record matches, getters answer 0 or false and setters do nothing. The component's
 * resets first empty the lists of the day or week and then call the quest manager's init for them.
 */
#include "game/player/QuestsData.h"

#include "game/config/PlayerTables.h"
#include "game/player/Player.h"
#include "game/player/WalletData.h"
#include "game/quests/QuestManager.h"

namespace
{
// Searches from the front, so the first of several records with one id wins. The result shares the
// record with the list: a change made through it is a change to the stored progress.
template<class T> std::shared_ptr<T> FindById(const SharedList<T>& list, int32_t id)
{
    auto found = std::ranges::find_if(list, [&](auto& record) { return record->id == id; });
    return found == list.end() ? nullptr : *found;
}
}

void PlayerQuest::ResetDaily(DateTime)
{
    // Clearing has to come first. GetSyncedQuestsData reuses records whose ids are still in the
    // table, so a sync against uncleared lists would carry yesterday's values and claims into the
    // new day.
    DataManager::Local<QuestsData>().ClearDailyQuest();
    Singleton::Of<QuestManager>().InitUserDailyQuestData();
}

void PlayerQuest::ResetWeekly(DateTime)
{
    DataManager::Local<QuestsData>().ClearWeeklyQuest();
    Singleton::Of<QuestManager>().InitUserWeeklyQuestData();
}

void PlayerQuest::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(storyQuests, {"0", "story_quest"});
    f.Add(dailyQuests, {"1", "daily_quest"});
    f.Add(weeklyQuests, {"2", "weekly_quest"});
    f.Add(dailyQuestMilestones, {"3", "daily_quest_milestones"});
    f.Add(weeklyQuestMilestones, {"4", "weekly_quest_milestones"});
}

PlayerQuest& QuestsData::Quest()
{
    return *Progress().Quest;
}

// Returns a pointer so that a kind without a list (null) differs from a list that is empty. The
// list can be changed although the method is const, because it belongs to the component and not to
// this object.
SharedList<UserQuestData>* QuestsData::QuestsOf(GroupQuestType questType) const
{
    switch (questType)
    {
    case GroupQuestType::StoryQuest:
        return &StoryQuests();
    case GroupQuestType::DailyQuest:
        return &DailyQuests();
    case GroupQuestType::WeeklyQuest:
        return &WeeklyQuests();
    }
    return nullptr;
}

std::shared_ptr<UserQuestData> QuestsData::FindQuest(GroupQuestType questType, int32_t questId) const
{
    auto* quests = QuestsOf(questType);
    return quests ? FindById(*quests, questId) : nullptr;
}

// A getter that also writes: `required` is assigned directly, without the Store that the setters
// use. With 3 of 5 stored, a call with `required` 10 returns 3, and the record's Rate() drops from
// 0.6 to 0.3. A missing quest gives 0, just like one without progress.
int64_t QuestsData::GetQuestValue(GroupQuestType questType, int32_t questId, int64_t required)
{
    auto quest = FindQuest(questType, questId);
    if (!quest)
        return 0;
    quest->required = required;
    return quest->value;
}

void QuestsData::SetQuestValue(GroupQuestType questType, int32_t questId, int64_t value)
{
    // The value replaces the old one, so a caller that counts up passes the sum. It is not limited
    // to `required`, and reaching that does not set hasCompleted, which has its own setter.
    if (auto quest = FindQuest(questType, questId))
        Store(quest->value, value);
}

void QuestsData::SetQuestHasClaimed(GroupQuestType questType, int32_t questId)
{
    if (auto quest = FindQuest(questType, questId))
        Store(quest->hasClaimed, true);
}

void QuestsData::SetQuestHasCompleted(GroupQuestType questType, int32_t questId)
{
    if (auto quest = FindQuest(questType, questId))
        Store(quest->hasCompleted, true);
}

bool QuestsData::GetQuestHasClaimed(GroupQuestType questType, int32_t questId) const
{
    auto quest = FindQuest(questType, questId);
    return quest && quest->hasClaimed;
}

bool QuestsData::GetQuestHasCompleted(GroupQuestType questType, int32_t questId) const
{
    auto quest = FindQuest(questType, questId);
    return quest && quest->hasCompleted;
}

bool QuestsData::GetQuestMilestoneHasClaimed(GroupQuestType questType, int32_t questId) const
{
    // Without this check any other kind would fall through to the weekly milestones in the
    // conditional below.
    if (questType != GroupQuestType::DailyQuest && questType != GroupQuestType::WeeklyQuest)
        return false;
    auto milestone =
        FindById(questType == GroupQuestType::DailyQuest ? DailyQuestMilestones() : WeeklyQuestMilestones(), questId);
    return milestone && milestone->hasClaimed;
}

void QuestsData::AddStoryQuest(int32_t id, int64_t required)
{
    // A known id keeps its record, with its progress and its old `required`, so adding a quest
    // again changes nothing.
    if (!FindById(StoryQuests(), id))
        StoryQuests().push_back(std::make_shared<UserQuestData>(id, required));
}

// The result follows the order of the table. Known records are reused as the same objects,
// including their old `required`; new ids start at 0, and ids that left the table are dropped.
// With known quests 1 and 2, where 2 has value 4, the rows 2 and 3 give quest 2 with 4 and quest 3
// with 0.
SharedList<UserQuestData> QuestsData::GetSyncedQuestsData(std::span<const QuestConfigItem> rows,
                                                          const SharedList<UserQuestData>& known)
{
    SharedList<UserQuestData> synced;
    for (auto& row : rows)
    {
        auto quest = FindById(known, row.id);
        synced.push_back(quest ? quest : std::make_shared<UserQuestData>(row.id, row.required));
    }
    return synced;
}

void QuestsData::ClearDailyQuest()
{
    // Quests, milestones and the experience resource are reset together, so that no claim from the
    // old day outlasts the quests beside it.
    DailyQuests().clear();
    DailyQuestMilestones().clear();
    DataManager::Local<WalletData>().SetResource(ResourceType::DailyQuestExp, 0, 0);
}

void QuestsData::ClearWeeklyQuest()
{
    WeeklyQuests().clear();
    WeeklyQuestMilestones().clear();
    DataManager::Local<WalletData>().SetResource(ResourceType::WeeklyQuestExp, 0, 0);
}
