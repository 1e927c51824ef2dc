#pragma once

#include "game/config/PlayerTables.h"

struct GameActionNotifiedMessage;
struct UserQuestData;

// Keeps the daily, weekly and story quests in step with their tables, and counts for them what the player does, in the
// trials as well. Singleton::Of<QuestManager>().
class QuestManager
{
public:
    // The story's present quest; none before the story begins and after it has ended.
    const RowRef<QuestConfigItem>& StoryQuest() const { return _storyQuest; }

    // How often the story's present quest still asks for this action. The player must always be able to do it today.
    int64_t StoryWaitsFor(GameActionType action) const;
    bool IsStoryWaitingFor(GameActionType action) const { return StoryWaitsFor(action) > 0; }

    // Moves on to the story's first quest whose reward the player hasn't taken, and returns the player's record of it.
    // Quests that are no longer in the table are skipped.
    std::shared_ptr<UserQuestData> TrackStoryQuest();

    // Called when a scene has its tables.
    void HandleDataLoaded();

    // These do nothing before the first tables are loaded.
    void InitUserDailyQuestData();
    void InitUserWeeklyQuestData();

    // Called for every deed of the player.
    void HandleQuestChanged(const GameActionNotifiedMessage& message);

private:
    Asset<DailyQuestConfig> _dailyQuests;
    Asset<WeeklyQuestConfig> _weeklyQuests;
    RowRef<QuestConfigItem> _storyQuest;
    bool _hasLoadedData = false;
};
