/*
 * Checks the numbers the gameplay data manager works out for heroes: stats, team power and the
 * skills they fight with. The fixture copies the game's tables to a temporary folder, replaces a
 * few of them, points the file system there and only then loads the player; Load then saves the
 * heroes and creates a manager that reads both. Expected values can therefore be worked out by
 * hand from the small tables in SetUp. The last test uses the real scenes and looks at when the
 * data is announced.
 */
#include "engine/base/Files.h"
#include "game/config/ModeTables.h"
#include "game/core/GameStateMessages.h"
#include "game/gameplay/ModeGameplayDataManagers.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/PlayerService.h"
#include "game/player/SkillTreeData.h"

#include "tests/Play.h"

#include <filesystem>

namespace
{
// Uses three heroes who differ only in their group and in what they learn. All other tables are the game's.
struct HeroStatsTest : testing::Test
{
    Play play;
    std::string content = testing::TempDir() + "hero-stats-test";

    // The order matters. The old folder goes first, because copying onto files that a broken run
    // left behind would fail. The own tables are written over the copies, and the folder is made
    // the content folder before the player service starts.
    void SetUp() override
    {
        std::filesystem::remove_all(content);
        Files::CreateFolder(content);
        std::filesystem::copy(SourcePath("/content/tables"), content + "/tables",
                              std::filesystem::copy_options::recursive);
        Write("HeroFragmentConfig", "items:  id  fragmentId  groupType  rarityType\n"
                                    "        1   strong      Strength   Common\n"
                                    "        2   firm        Strength   Common\n"
                                    "        3   quick       Agility    Common\n");
        Write("SkillTreeConfig",
              "firstBranchItems:  id  unlockLevel  costs  buffStat\n"
              "                   0   1            ()     (HealthPoint, 1000)\n"
              "secondBranchItems:  id  unlockLevel  costs  skillTreeSystemData  buffStat\n"
              "                    0   1            ()     -                    (HealthPoint, 2000)\n"
              "                    1   1            ()     -                    (HealthPoint, 4000)\n");
        Write("skills/StrongBody", "items:  dataId  buffTargetStatItem  name=a description=b targetTypes=()\n"
                                   "        1       (Self, None, (HealthPoint, 20))\n"
                                   "        2       (All, None, (HealthPoint, 300))\n");
        Write("HeroConfig", "items:  _id  upgradeLevelBonusItems  detectedPriority=1 attackType=MeleeAttack\n"
                            "        heroLevelStats={hp=100.4 attackDamage=10.3}\n"
                            "        upgradeLevelItems=((HealthPoint, 10))\n"
                            "    strong  ((5, (HeroGroup, Strength, (AttackDamage, 0.1, BaseMultiply)), -),\n"
                            "             (5, (Self, None, (AttackDamage, 0.1, BaseMultiply)), (StrongBody, 1)))\n"
                            "    firm    ()\n"
                            "    quick   ((1, -, (StrongBody, 2)))\n");
        Files::SetFolders(Files::DataFolder(), content);
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
    }
    void TearDown() override { std::filesystem::remove_all(content); }

    void Write(const std::string& table, const std::string& text)
    {
        ASSERT_TRUE(Files::Write(content + "/tables/" + table + ".txt", text));
    }
    // Plays frames until the task is done, so that a test can use the result of a coroutine like
    // that of a plain function.
    template<class T> T Wait(Task<T> task)
    {
        EXPECT_TRUE(play.Until([&] { return task.IsDone(); }));
        return task.await_resume();
    }
    // The heroes are saved before the manager loads, so that it starts with them. The manager
    // belongs to a scene object, and the reference is good only as long as that object exists.
    GameplayDataManager& Load(SharedList<UserHeroFragmentData> heroes)
    {
        DataManager::Local<HeroesData>().SaveHeroFragments(std::move(heroes));
        auto& data = SceneObject::Create("data").Add<WorldGameplayDataManager>();
        Wait(data.LoadConfig({}));
        return data;
    }
    static std::shared_ptr<UserHeroFragmentData> Hero(const std::string& id, int32_t level, bool isSelected = false)
    {
        auto hero = std::make_shared<UserHeroFragmentData>(id);
        hero->level = level;
        hero->isSelected = isSelected;
        return hero;
    }
    // Health with one decimal and damage with two, as one text: this rounds away the noise of
    // floats and lets one line check both.
    std::string StatsOf(GameplayDataManager& data, const std::string& id, int32_t level)
    {
        auto stats = Wait(data.GetHeroStatsAsync(id, level, {}));
        return fmt::format("{:.1f} {:.2f}", stats.GetStatTotalValue(StatType::HealthPoint),
                           stats.GetStatTotalValue(StatType::AttackDamage));
    }
};
}

TEST_F(HeroStatsTest, HeroesGrowLearnAndStrengthenEachOther)
{
    auto& data = Load({Hero("strong", 4), Hero("firm", 1)});
    // Each level after the first adds 10 health, so level 4 has 100.4 + 3 * 10 = 130.4.
    EXPECT_EQ(StatsOf(data, "strong", 1), "100.4 10.30");
    EXPECT_EQ(StatsOf(data, "strong", 4), "130.4 10.30");

    // At level 5 he gets a tenth more damage for his group and another for himself. Both are taken
    // from the base and added, 10.3 * 1.2 = 12.36; one after the other they would give 12.46. His
    // health is 100.4 + 40 + 20 from the skill. The second hero of his group gets only the group's
    // tenth, and the third, of another group, nothing.
    data.AddBuffStatOnReceiveHero("strong", 5);
    EXPECT_EQ(StatsOf(data, "strong", 5), "160.4 12.36") << "twice a tenth is a fifth";
    EXPECT_EQ(StatsOf(data, "firm", 1), "100.4 11.33");
    EXPECT_EQ(StatsOf(data, "quick", 1), "100.4 10.30");

    // This hero learns at level 1 what gives 300 health to all, so 100.4 becomes 400.4. The frames
    // give the manager time to hear of him.
    DataManager::Local<HeroesData>().AddHeroFragmentCount("quick", 1, false);
    play.Frames(2);
    EXPECT_EQ(StatsOf(data, "firm", 1), "400.4 11.33") << "a new hero strengthens all";

    DataManager::Local<SkillTreeData>().SetFirstBranchSkillTreeHighestUnlocked(0);
    DataManager::Local<SkillTreeData>().SetSecondBranchSkillTreeHighestUnlocked(7);  // stored when the tree was larger
    // The second branch has only the entries 0 and 1, so a stored 7 must count as all of them and
    // not read past the end: 400.4 + 1000 + 2000 + 4000.
    EXPECT_EQ(StatsOf(data, "firm", 1), "7400.4 11.33");

    auto boss = Wait(data.GetHeroBossStatsAsync("strong", 5, 2, {}));
    // A hero as a boss has only his base and his levels, 100.4 + 40, without anything learnt or
    // given by the team. The factor 2 applies to his health and not to his damage.
    EXPECT_FLOAT_EQ(boss.GetStatTotalValue(StatType::HealthPoint), 2 * 140.4f);
    EXPECT_FLOAT_EQ(boss.GetStatTotalValue(StatType::AttackDamage), 10.3f);
}

TEST_F(HeroStatsTest, TheTeamsPowerIsThatOfItsChosenHeroes)
{
    auto& data = Load({Hero("firm", 1, true), Hero("strong", 1), Hero("quick", 1, true)});
    auto power = [&]
    {
        return std::pair(Wait(data.GetTotalHeroesTeamCombatPowerAsync({})),
                         Wait(data.GetTotalHeroesTeamCombatPowerIgnoreEquipment({})));
    };
    // Only the two chosen heroes count; the one in the middle is not selected and adds nothing.
    EXPECT_EQ(power(), std::pair(int64_t(2 * 442), int64_t(2 * 441)));

    auto& player = DataManager::Local<InventoryData>();
    EquipmentData sword;
    sword.EquipmentType = EquipmentType::Weapon;
    sword.EquipmentStat = {StatType::AttackDamage, 10};
    player.AddEquipmentData(sword);
    player.Equipped(player.EquipmentItems().front());
    // Putting the sword on changes nothing yet, because the manager keeps the equipment's bonus
    // until it is told to take it anew. After that, 10 damage raise each hero by 40, and the power
    // without equipment stays as it was.
    EXPECT_EQ(power().first, 2 * 442);
    data.SetCacheEquipmentStatBuff();
    EXPECT_EQ(power(), std::pair(int64_t(2 * 482), int64_t(2 * 441)));
}

TEST_F(HeroStatsTest, AHeroFightsWithTheTwoSkillsLearntLast)
{
    constexpr const char* HEROES =
        "items:  _id  upgradeLevelBonusItems  detectedPriority=1 attackType=MeleeAttack heroLevelStats={hp=1}\n"
        "        upgradeLevelItems=()\n"
        "    three  ((1, -, (Slam, 1)), (10, -, (Smash, 1)), (20, -, (Slam, 2)), (30, -, (Smash, 2)), (50, -, (Swing, "
        "1)))\n";
    // Replaces the table from SetUp, and must do so before Load reads it.
    Write("HeroConfig", HEROES);
    auto& data = Load({});
    using enum SkillType;
    using Skills = std::vector<SkillIdentity>;
    // The skill learnt last comes first, and a higher level of a skill replaces the lower one. At
    // 25, the second Slam from level 20 stands before the Smash from level 10. At 50, Swing and
    // the Smash from level 30 are the last two, so Slam drops out.
    for (auto& [level, skills] : std::map<int, Skills>{{0, {}},
                                                       {9, {{Slam, 1}}},
                                                       {25, {{Slam, 2}, {Smash, 1}}},
                                                       {35, {{Smash, 2}, {Slam, 2}}},
                                                       {50, {{Swing, 1}, {Smash, 2}}}})
        EXPECT_EQ(Wait(data.GetHeroSkillIdentitiesAsync("three", level, {})), skills) << "at level " << level;
}

TEST(GameplayDataManager, TheGameHearsOfItsDataBeforeThePlayerSeesTheScene)
{
    for (const char* scene : {"WorldMap", "TutorialMap"})
    {
        Play play;
        int heard = 0;
        // Subscribed before the scene is loaded, as the message comes during loading. At that
        // moment the tables must be readable while the data does not yet count as loaded, so
        // listeners can prepare before anybody relies on that flag.
        auto listening = Messenger::Subscribe<GameStateChangedMessage>(
            [&](auto& message)
            {
                if (message.GameStateEventType != GameStateEventType::DataLoaded)
                    return;
                heard++;
                EXPECT_FALSE(GameplayDataManager::Instance().IsDataLoaded());
                EXPECT_TRUE(DataManager::Config().GetData<TutorialDialogConfig>());
            });
        play.LoadScene(scene);
        EXPECT_TRUE(play.Until([] { return GameplayDataManager::Instance().IsDataLoaded(); }, 2)) << scene;
        EXPECT_EQ(heard, 1) << scene;
    }
}
