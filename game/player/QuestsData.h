/*
 * Holds the records of quests and milestones, the save component that owns them, and the class
 * through which the game reaches them. QuestsData adds no fields of its own: its methods work on
 * the PlayerQuest component that Quest() looks up. The setters and syncs go through Store, while
 * the list accessors hand out references that can be changed without it. Daily and weekly lists
 * are replaced as a whole when synced, whereas story quests are added one at a time.
 */
#pragma once

#include "game/player/PlayerData.h"

// The fixed underlying type lets the signatures below use the enum without its list of values.
enum class GroupQuestType : int32_t;
struct QuestConfigItem;

struct UserQuestData
{
    int32_t id = 0;
    int64_t value = 0;  // the progress so far
    int64_t required = 0;
    bool hasClaimed = false;
    bool hasCompleted = false;
    Json strangers;

    UserQuestData() = default;
    UserQuestData(int32_t id, int64_t required) : id(id), required(required) {}

    // The share of the goal reached: 3 of 4 gives 0.75. A goal of 0, as in a default record, gives
    // 0 instead of a division by zero. The result can exceed 1, as 6 of 4 gives 1.5.
    float Rate() const { return required > 0 ? float(value) / float(required) : 0; }

    // Each field has a digit key and a word key, and neither may be used twice within the record.
    // Stored progress is found again by these keys, so a new field needs an unused pair.
    void Describe(Fields& f)
    {
        f.Add(id, {"0", "id"});
        f.Add(value, {"1", "value"});
        f.Add(required, {"2", "required"});
        f.Add(hasClaimed, {"3", "claimed"});
        f.Add(hasCompleted, {"4", "completed"});
    }
};

struct UserQuestMilestoneData
{
    int32_t id = 0;
    bool hasClaimed = false;
    bool hasCompleted = false;
    Json strangers;

    UserQuestMilestoneData() = default;
    // Explicit, so that a bare number never turns into a milestone unnoticed.
    explicit UserQuestMilestoneData(int32_t id) : id(id) {}

    void Describe(Fields& f)
    {
        // The digits count separately from those of UserQuestData: "1" is the claim here but the
        // value there.
        f.Add(id, {"0", "id"});
        f.Add(hasClaimed, {"1", "claimed"});
        f.Add(hasCompleted, {"2", "completed"});
    }
};

// Names that the cloud's documents use.
using PlayerQuestData = UserQuestData;
using PlayerQuestMilestone = UserQuestMilestoneData;

class PlayerQuest : public BasePlayerComponent
{
public:
    // Records are shared pointers, so one that a caller still holds survives the clearing or
    // replacing of its list. Changes to it then no longer reach the saved progress.
    SharedList<UserQuestData> storyQuests, dailyQuests, weeklyQuests;
    SharedList<UserQuestMilestoneData> dailyQuestMilestones, weeklyQuestMilestones;

    void ResetDaily(DateTime time) override;
    void ResetWeekly(DateTime time) override;
    void Describe(Fields& f) override;
};

class QuestsData : public PlayerData
{
public:
    // Const covers only this accessor object; the list itself can be changed through the
    // reference.
    SharedList<UserQuestData>& StoryQuests() const { return Quest().storyQuests; }
    SharedList<UserQuestData>& DailyQuests() const { return Quest().dailyQuests; }
    SharedList<UserQuestData>& WeeklyQuests() const { return Quest().weeklyQuests; }
    SharedList<UserQuestMilestoneData>& DailyQuestMilestones() const { return Quest().dailyQuestMilestones; }
    SharedList<UserQuestMilestoneData>& WeeklyQuestMilestones() const { return Quest().weeklyQuestMilestones; }
    // Also updates the quest's record to `required`.
    int64_t GetQuestValue(GroupQuestType questType, int32_t questId, int64_t required);
    void SetQuestValue(GroupQuestType questType, int32_t questId, int64_t value);
    void SetQuestHasClaimed(GroupQuestType questType, int32_t questId);
    void SetQuestHasCompleted(GroupQuestType questType, int32_t questId);
    bool GetQuestHasClaimed(GroupQuestType questType, int32_t questId) const;
    bool GetQuestHasCompleted(GroupQuestType questType, int32_t questId) const;
    bool GetQuestMilestoneHasClaimed(GroupQuestType questType, int32_t questId) const;
    void AddStoryQuest(int32_t id, int64_t required);  // saved only with the next change
    // Keeps the progress of quests that are still in the table.
    void SyncDailyQuest(std::span<const QuestConfigItem> rows)
    {
        // The new list is complete before Store replaces the old one that it draws on. Empty
        // `rows` leave no daily quests at all.
        Store(Quest().dailyQuests, GetSyncedQuestsData(rows, DailyQuests()));
    }
    void SyncWeeklyQuest(std::span<const QuestConfigItem> rows)
    {
        Store(Quest().weeklyQuests, GetSyncedQuestsData(rows, WeeklyQuests()));
    }
    void SetDailyQuestMilestones(SharedList<UserQuestMilestoneData> milestones)
    {
        // Replaces the whole list, so earlier claims survive only if the caller has carried them
        // into `milestones`.
        Store(Quest().dailyQuestMilestones, std::move(milestones));
    }
    void SetWeeklyQuestMilestones(SharedList<UserQuestMilestoneData> milestones)
    {
        Store(Quest().weeklyQuestMilestones, std::move(milestones));
    }
    void ClearDailyQuest();
    void ClearWeeklyQuest();

protected:
    // Static, which lets the const methods above reach a component that can be changed.
    static PlayerQuest& Quest();

private:
    SharedList<UserQuestData>* QuestsOf(GroupQuestType questType) const;
    std::shared_ptr<UserQuestData> FindQuest(GroupQuestType questType, int32_t questId) const;
    static SharedList<UserQuestData> GetSyncedQuestsData(std::span<const QuestConfigItem> rows,
                                                         const SharedList<UserQuestData>& known);
};
