#pragma once

#include "game/config/PlayerTables.h"

struct GameActionNotifiedMessage;
struct UserQuestData;

// Keeps the quests of the day, of the week and of the story in step with their tables, and lets them count what happens
// in the game, in the trials as well.
// Singleton::Of<QuestManager>().
class QuestManager
{
public:
    // The one at which the story is; none before it begins and after it has ended.
    const RowRef<QuestConfigItem>& StoryQuest() const { return _storyQuest; }

    // Whether the story waits for the player to do that. It must never have to wait for another day.
    bool IsStoryWaitingFor(GameActionType action) const;

    bool IsStoryAtItsLastQuest() const;
    // Who ends the story isn't met before it asks for him.
    bool IsKeptForTheEnd(std::string_view enemyId) const;

    // Goes on to the first one that was not paid yet, and answers the player's record of it. Those that the story no
    // longer has are left out.
    std::shared_ptr<UserQuestData> TrackStoryQuest();

    // A scene has its tables.
    void HandleDataLoaded();

    // Until the first tables are there these do nothing.
    void InitUserDailyQuestData();
    void InitUserWeeklyQuestData();

    // Called for every deed of the player.
    void HandleQuestChanged(const GameActionNotifiedMessage& message);

private:
    // The one that counts: what is done and waits for its reward lets the next one begin.
    RowRef<QuestConfigItem> BeginUnfinishedStoryQuest();

    Asset<DailyQuestConfig> _dailyQuests;
    Asset<WeeklyQuestConfig> _weeklyQuests;
    Asset<StoryQuestConfig> _story;  // also where a scene has none
    RowRef<QuestConfigItem> _storyQuest;
    bool _hasLoadedData = false;
};
