#pragma once

#include "game/core/Messenger.h"
#include "game/quests/QuestKinds.h"

#include <vector>

struct GameActionNotifiedMessage;
struct UserQuestData;

// Keeps the quests of the day, of the week and of the story in step with their tables, and lets them count what happens
// in the game, in the trials as well.
// Singleton::Of<QuestManager>().
class QuestManager
{
public:
    using Quests = std::vector<std::shared_ptr<IQuest>>;

    // In the order of their tables.
    const Quests& DailyQuestList() const { return _dailyQuests; }
    const Quests& WeeklyQuestList() const { return _weeklyQuests; }

    // The one at which the story is; none before it begins and after it has ended.
    const std::shared_ptr<IQuest>& StoryQuest() const { return _storyQuest; }

    // Goes on to the first one that was not paid yet, and answers the player's record of it. Those that the story no
    // longer has are left out.
    std::shared_ptr<UserQuestData> TrackStoryQuest();

    // A scene has its tables.
    void HandleDataLoaded();

    // Until the first tables are there these do nothing.
    void InitUserDailyQuestData();
    void InitUserWeeklyQuestData();

    // The one who hears of the game's actions hands them all on.
    void HandleQuestChanged(const GameActionNotifiedMessage& message);

private:
    static Quests MakeQuests(const std::vector<QuestConfigItem>& rows);
    static void Tell(const Quests& quests, const GameActionNotifiedMessage& message);

    Quests _dailyQuests, _weeklyQuests;
    std::shared_ptr<IQuest> _storyQuest;
    bool _hasLoadedData = false;
};
