/*
 * Counts player actions towards quests and compares the stored values. Most tests begin a single
 * quest through the fixture's Begin, which stores a record in the player's data and lets
 * QuestProgress look at what the player has already; then they pass actions to
 * QuestProgress::Count and read the record back. The last two go through QuestManager, which
 * decides which quests are listening. Tables load asynchronously, so a test that needs one waits
 * with play.Until before it reads the rows.
 */
#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/core/ChallengeType.h"
#include "game/core/GameActionMessages.h"
#include "game/core/ResourceSource.h"
#include "game/core/TimeManager.h"
#include "game/player/AccountData.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/PlayerService.h"
#include "game/player/QuestsData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"
#include "game/quests/QuestManager.h"
#include "game/quests/QuestMessages.h"
#include "game/quests/QuestProgress.h"

#include "tests/Play.h"

namespace
{
struct QuestsTest : testing::Test
{
    Play play;
    Subjects<ChallengesData, HeroesData, MapData, QuestsData, SkillTreeData, WalletData> player;
    std::string heard;
    // Notes the type of each quest whose view is told to change. It is declared after heard, so it
    // is destroyed first and never refers to a string that is gone.
    MessageRegistry views = Messenger::Subscribe<QuestViewChangedMessage>(
        [this](auto& message) { heard += ToText(message.QuestType) + " "; });

    void SetUp() override
    {
        Singleton::Of<PlayerService>().Init();
        Singleton::Of<PlayerService>().LoadPlayerFromLocal();
    }

    // Starts a new quest of that group, as a scene does.
    QuestConfigItem Begin(GameActionType type, std::string target, int64_t required,
                          GroupQuestType group = GroupQuestType::StoryQuest)
    {
        // The ids go on counting from test to test, so a new quest doesn't meet the record of an
        // earlier one.
        static int32_t s_id = 1000;
        QuestConfigItem row{.id = ++s_id, .groupQuestType = group, .questType = type, .targetId = target};
        row.required = required;
        if (group == GroupQuestType::StoryQuest)
            player.AddStoryQuest(row.id, required);
        else
            player.SyncDailyQuest(std::span(&row, 1));
        // Comes after the record is stored, since it writes into it what the player has achieved
        // already.
        QuestProgress::Begin(row);
        return row;
    }
    int64_t Counted(const QuestConfigItem& quest)
    {
        return player.GetQuestValue(quest.groupQuestType, quest.id, quest.required);
    }
    bool IsDone(const QuestConfigItem& quest) { return player.GetQuestHasCompleted(quest.groupQuestType, quest.id); }
};
}

TEST_F(QuestsTest, EachKindCountsItsOwn)
{
    using enum GameActionType;
    struct Row
    {
        GameActionType type;
        std::string target, done;
        int64_t counted;
    };
    // Each action counts 3 of 10, so no row finishes its quest. KillEnemy, SaveHero and
    // GatherResource want the very target. Hunt compares numbers: 2001 takes 2999 and 3005, 3000
    // takes 3999 but not 4000, and a name that is no number matches nothing. Recruit and
    // EarnResource count in spite of a different target.
    for (auto& [type, target, done, counted] : {Row{KillEnemy, "2001", "2001", 3},
                                                {KillEnemy, "2001", "2002", 0},
                                                {Hunt, "2001", "2999", 3},
                                                {Hunt, "2001", "3005", 3},
                                                {Hunt, "3000", "3999", 3},
                                                {Hunt, "3000", "4000", 0},
                                                {Hunt, "2001", "slime", 0},
                                                {Hunt, "slime", "2001", 0},
                                                {HuntElite, "2001", "2005", 3},
                                                {Recruit, "", "-1", 3},
                                                {EarnResource, "Gold", "Wood", 3},
                                                {SaveHero, "1002", "1003", 0},
                                                {SaveHero, "1002", "1002", 3},
                                                {ConstructBuilding, "Castle", "Castle", 3},
                                                {GatherResource, "Wood", "Food", 0}})
    {
        auto quest = Begin(type, target, 10);
        // Begin may have sent a message of its own, which must not be mixed up with those from
        // Count.
        heard.clear();
        QuestProgress::Count(quest, {type, done, 3});
        // An action of another kind must neither count nor send a message, even if its target
        // fits.
        QuestProgress::Count(quest, {LevelUpTrainingGround, done, 3});
        EXPECT_EQ(Counted(quest), counted) << ToText(type) << " " << target << " by " << done;
        EXPECT_EQ(heard, counted > 0 ? ToText(type) + " " : "");
    }
}

TEST_F(QuestsTest, ADoneQuestHasExactlyWhatItAskedForAndHearsNoMore)
{
    auto quest = Begin(GameActionType::Hunt, "2001", 10);
    QuestProgress::Count(quest, {GameActionType::Hunt, "2001", 9});
    EXPECT_FALSE(IsDone(quest));
    // 9 + INT64_MAX doesn't fit into 64 bits, so the amount has to be limited before it is added;
    // the quest ends at exactly 10.
    QuestProgress::Count(quest, {GameActionType::Hunt, "2001", INT64_MAX});
    EXPECT_TRUE(IsDone(quest));
    heard.clear();
    QuestProgress::Count(quest, {GameActionType::Hunt, "2001", 1});
    EXPECT_EQ(Counted(quest), 10);
    EXPECT_EQ(heard, "");
}

// In a later version, the story may have another quest with the same id.
TEST_F(QuestsTest, WhatWasCountedForAnotherQuestDoesntFinishThisOne)
{
    using enum GameActionType;
    for (auto& [type, target, required] :
         {std::tuple{ConstructTeleportation, "5_1", 1}, {OpenTreasureChest, "", 1}, {KillEnemy, "2009", 15}})
    {
        // The record of the other quest has reached 17, which is more than each of the three
        // quests here asks for.
        player.StoryQuests() = {std::make_shared<UserQuestData>(99, 25)};
        player.SetQuestValue(GroupQuestType::StoryQuest, 99, 17);
        QuestConfigItem quest{
            .id = 99, .groupQuestType = GroupQuestType::StoryQuest, .questType = type, .targetId = target};
        quest.required = required;
        QuestProgress::Begin(quest);
        EXPECT_FALSE(IsDone(quest)) << ToText(type);
        // The old value is cut to one below what is required, here 0, 0 and 14, so the quest is
        // still open but a single action ends it.
        EXPECT_EQ(Counted(quest), required - 1);
        QuestProgress::Count(quest, {type, target, 1});
        EXPECT_TRUE(IsDone(quest));
    }
}

TEST_F(QuestsTest, WhatThePlayerHasAlreadyIsDoneAtOnce)
{
    EXPECT_FALSE(IsDone(Begin(GameActionType::ConstructBuilding, "Pub", 1)));
    player.UnlockBuilding(BuildingType::Pub);
    player.UnlockFog("2_1_1");
    player.AddHeroFragmentCount("1002", 1, true);
    player.SetTeleportationPortalUnlocked("2_2");
    // The building was unlocked as Pub, so this also shows that its name is compared without
    // regard to case.
    EXPECT_TRUE(IsDone(Begin(GameActionType::ConstructBuilding, "pub", 1)));
    EXPECT_TRUE(IsDone(Begin(GameActionType::UnlockMapFog, "2_1_1", 1)));
    EXPECT_TRUE(IsDone(Begin(GameActionType::SaveHero, "1002", 1)));
    EXPECT_TRUE(IsDone(Begin(GameActionType::ConstructTeleportation, "2_2", 1)));
    EXPECT_FALSE(IsDone(Begin(GameActionType::ConstructTeleportation, "3_1", 1)));
}

TEST_F(QuestsTest, TheStoryDoesntWaitForTheNextLevelsLesson)
{
    auto tree = ConfigDataManager::Instance().LoadAll<SkillTreeConfig>({});
    ASSERT_TRUE(play.Until([&] { return tree.IsDone(); }));
    auto begin = [&](GroupQuestType group) { return Begin(GameActionType::LevelUpTrainingGround, "", 1, group); };
    player.SetPlayerLevel(2);
    player.SetFirstBranchSkillTreeHighestUnlocked(0);
    EXPECT_FALSE(IsDone(begin(GroupQuestType::StoryQuest)));
    // At level 2 the story asks for nothing more once the first branch has reached 1, while a
    // daily quest still waits for a lesson. Level 3 allows another lesson, so a new story quest is
    // open again.
    player.SetFirstBranchSkillTreeHighestUnlocked(1);
    EXPECT_TRUE(IsDone(begin(GroupQuestType::StoryQuest)));
    EXPECT_FALSE(IsDone(begin(GroupQuestType::DailyQuest)));
    player.SetPlayerLevel(3);
    EXPECT_FALSE(IsDone(begin(GroupQuestType::StoryQuest)));
}

TEST_F(QuestsTest, NobodyIsAskedForWhatIsFinishedForGood)
{
    auto towers = ConfigDataManager::Instance().LoadAll<TowerTrialChallengeInfoConfig>({});
    auto prices = ConfigDataManager::Instance().LoadAll<ResourceUpgradeHeroConfig>({});
    ASSERT_TRUE(play.Until([&] { return towers.IsDone() && prices.IsDone(); }));
    // True only if both groups finish the quest at once, although it asks for 2. The && stops at
    // the first false, so the daily quest isn't begun when the story's is open.
    auto isDone = [&](GameActionType type)
    { return IsDone(Begin(type, "", 2)) && IsDone(Begin(type, "", 2, GroupQuestType::DailyQuest)); };

    for (auto& tower : DataManager::Config().Loaded<TowerTrialChallengeInfoConfig>()->items)
        for (size_t i = 0; i < tower.towerTrialFloorsInfoData.size(); i++)
        {
            EXPECT_FALSE(isDone(GameActionType::ChallengeTower));
            // The call names no floor, so each one has to move the player up by one. Only after as
            // many calls as the towers have floors together is there nothing left to climb.
            player.SetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial,
                                                       int32_t(tower.towerTrialChallengeModeType));
        }
    EXPECT_TRUE(isDone(GameActionType::ChallengeTower));

    // A reference into the player's record, so the changes below reach the hero directly. One
    // level under the table's last row an upgrade is left; at the last row there is none.
    auto& level = player.HeroFragments().front()->level;
    level = DataManager::Config().Loaded<ResourceUpgradeHeroConfig>()->items.back().level - 1;
    EXPECT_FALSE(isDone(GameActionType::UpgradeHero));
    level++;
    EXPECT_TRUE(isDone(GameActionType::UpgradeHero));
}

TEST_F(QuestsTest, TheStoryCountsWhatLiesInTheStores)
{
    player.SetResource(ResourceType::Wood, 0, 80);
    auto quest = Begin(GameActionType::GatherResource, "Wood", 100);
    EXPECT_EQ(Counted(quest), 80);
    player.SetResource(ResourceType::Wood, 0, 20);
    // The value becomes the larger of the old count plus the amount and what is in store: 80 + 5
    // against 20 gives 85, and the -5 takes nothing away. Later, 85 + 0 against 100 gives 100 and
    // ends the quest.
    QuestProgress::Count(quest, {GameActionType::GatherResource, "Wood", 5});
    QuestProgress::Count(quest, {GameActionType::GatherResource, "Wood", -5});
    EXPECT_EQ(Counted(quest), 85) << "what was used up stays counted";
    player.SetResource(ResourceType::Wood, 0, 100);
    QuestProgress::Count(quest, {GameActionType::GatherResource, "Wood", 0});
    EXPECT_TRUE(IsDone(quest));

    heard.clear();
    // A daily quest of this kind counts neither the 100 in store nor the action.
    auto daily = Begin(GameActionType::GatherResource, "Wood", 100, GroupQuestType::DailyQuest);
    QuestProgress::Count(daily, {GameActionType::GatherResource, "Wood", 100});
    EXPECT_EQ(Counted(daily), 0);
    EXPECT_EQ(heard, "");
}

TEST_F(QuestsTest, TheStorysNextQuestBeginsWhenTheRewardIsTaken)
{
    auto table = DataManager::Config().LoadAll<StoryQuestConfig>({});
    ASSERT_TRUE(play.Until([&] { return table.IsDone(); }));
    auto& rows = DataManager::Config().GetData<StoryQuestConfig>()->items;
    // Every quest gets its record now, so the second one stays open because it isn't tracked yet
    // and not for want of a record.
    for (auto& row : rows)
        player.AddStoryQuest(row.id, row.required);
    auto& quests = Singleton::Of<QuestManager>();
    auto doAll = [&](auto& row) { quests.HandleQuestChanged({row.questType, row.targetId, row.required}); };
    quests.TrackStoryQuest();
    doAll(rows[0]);
    doAll(rows[1]);
    EXPECT_TRUE(IsDone(rows[0]));
    EXPECT_FALSE(IsDone(rows[1]));
    // TrackStoryQuest goes by what has been claimed: called after this, it moves on to rows[1].
    player.SetQuestHasClaimed(GroupQuestType::StoryQuest, rows[0].id);
    quests.TrackStoryQuest();
    doAll(rows[1]);
    EXPECT_TRUE(IsDone(rows[1]));
}

TEST_F(QuestsTest, ANewDayBringsNewQuestsAndLeavesThoseOfTheWeek)
{
    play.Add("object camera\n    Camera\n    CameraRig\nuse world_flow\n");
    auto tables = DataManager::Config().LoadAll<DailyQuestConfig, WeeklyQuestConfig>({});
    ASSERT_TRUE(play.Until([&] { return tables.IsDone(); }));
    auto& quests = Singleton::Of<QuestManager>();
    quests.HandleDataLoaded();
    // Finds a value through the position of the first row of that type, so the records must be in
    // the order of the table. The table is chosen by the address of the list, so callers must pass
    // the player's own lists and no copies.
    auto value = [&](auto& records, GameActionType type)
    {
        auto& config = DataManager::Config();
        auto& rows = &records == &player.DailyQuests() ? config.GetData<DailyQuestConfig>()->items
                                                       : config.GetData<WeeklyQuestConfig>()->items;
        auto row = std::ranges::find(rows, type, &QuestConfigItem::questType);
        return records.at(size_t(row - rows.begin()))->value;
    };
    player.AddResource({ResourceType::Gold, 0, 70}, ResourceEarnSourceType::Gameplay);
    EXPECT_EQ(value(player.DailyQuests(), GameActionType::EarnResource), 70);
    EXPECT_EQ(value(player.WeeklyQuests(), GameActionType::EarnResource), 70);

    // The week's time is now and the login a day ago, so the check finds a new day in the same
    // week: the daily 70 falls to 0 and the weekly 70 stays.
    auto& account = *Singleton::Of<PlayerService>().Player.Auth;
    account.WeekTime = TimeManager::Instance().Time();
    account.LoginTime = account.WeekTime - std::chrono::days(1);
    Singleton::Of<PlayerService>().CheckResetDaily();
    EXPECT_EQ(value(player.DailyQuests(), GameActionType::EarnResource), 0);
    EXPECT_EQ(value(player.DailyQuests(), GameActionType::Login), 1) << "the day begins with it";
    EXPECT_EQ(value(player.WeeklyQuests(), GameActionType::EarnResource), 70);
    // Goes through the Messenger and not to the quests directly, which shows that the manager has
    // gone over to the quests of the new day.
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::Recruit, "-1", 1});
    EXPECT_EQ(value(player.DailyQuests(), GameActionType::Recruit), 1) << "the new ones count";
}
