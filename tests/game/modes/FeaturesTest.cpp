/*
 * Checks when features of the game open and when the hints in the village are marked. The tests
 * put hints and buttons into the scene by text, change the player's data, and then look at the
 * marker, the lock or the saved tutorial step. Where the game would announce a change, a test
 * publishes that message itself, after the data has been changed. Everything works on one player,
 * so whatever an earlier line of a test unlocked or earned still counts further down.
 */
#include "game/config/PlayerTables.h"
#include "game/config/ShopTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/ResourceSource.h"
#include "game/modes/FeatureButton.h"
#include "game/modes/GuidedHint.h"
#include "game/modes/SoftTutorial.h"
#include "game/player/FeatureMessages.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/QuestsData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"

#include "tests/game/Beginning.h"
#include "tests/game/screens/Village.h"

namespace
{
struct FeaturesTest : Village
{
    Subjects<HeroesData, MapData, QuestsData, SkillTreeData, WalletData> player;

    FeaturesTest() : Village({Hero("1001", 1, 0)}) {}

    // Runs the frames first, so that a hint can react to what the test has just changed before its
    // marker is read.
    bool IsMarked(const std::string& hint)
    {
        Frames();
        return Find(hint).Find("marker")->IsActive();
    }
    void Earn(ResourceType type, int64_t number)
    {
        player.AddResource({type, 0, number}, ResourceEarnSourceType::Gameplay);
    }
    void Spend(ResourceType type, int64_t number)
    {
        player.RemoveResource({type, 0, number}, ResourceSpendSourceType::Shop);
    }
};
}

TEST_F(FeaturesTest, EachOpensWithItsOwnStep)
{
    using namespace FeatureUnlockChecker;
    // `nearly` brings the player just short of the condition and `step` fulfils it, so that each
    // row tests both sides of the border.
    struct Step
    {
        const char* name;
        bool (*isOpen)();
        std::function<void()> nearly, step;
    };
    // These helpers return actions that run later, in the loop. Their parameters are gone by then,
    // so `to`, `type` and `heroes` are captured by value.
    auto level = [&](int32_t to) { return [&, to] { player.SetPlayerLevel(to); }; };
    auto build = [&](BuildingType type) { return [&, type] { player.UnlockBuilding(type); }; };
    auto meet = [&](std::vector<std::string> heroes)
    {
        return [&, heroes]
        {
            for (auto& hero : heroes)
                player.AddHeroFragmentCount(hero, 1, true);
        };
    };
    // The rows share one player and run in this order. In "team", the starting hero 1001 with
    // 1002, 1003 and 1004 is not enough, and 1005 opens it. An empty `nearly` means that nothing
    // in the rows before may have opened the feature.
    for (auto& [name, isOpen, nearly, step] :
         {Step{"challenges", IsChallengeUnlocked, level(9), level(10)},
          Step{"pub", IsGachaGateUnlocked, build(BuildingType::GuardianStatue), build(BuildingType::Pub)},
          Step{"board", IsRequestBoardUnlocked, [] {}, build(BuildingType::RequestBoard)},
          Step{"team", IsManageTeamUnlocked, meet({"1002", "1003", "1004"}), meet({"1005"})},
          Step{"heroes", IsManageHeroesUnlocked, [] {}, [&] { player.AddTotalRecruit(1); }},
          Step{"map", IsAdventureMapUnlocked, [&] { player.GetTeleportationPortal("2_2"); },
               [&] { player.SetTeleportationPortalUnlocked("2_2"); }},
          Step{"portal", IsPortalGateUnlocked, [&] { player.SetHasUnlockedCamp(); },
               [&] { player.SetHasUnlockedPortal(); }}})
    {
        nearly();
        EXPECT_FALSE(isOpen()) << name;
        step();
        EXPECT_TRUE(isOpen()) << name;
    }
    EXPECT_FALSE(IsGrowPackActive()) << "nobody has allowed one";
}

TEST_F(FeaturesTest, AClosedButtonSaysWhatOpensIt)
{
    Add("use feature_button door\n    UnlockFeatureUIDisplayer featureType=Camp\n", &Find("root"));
    int pressed = 0;
    // Counts only the taps that the button lets through: the one on the closed door leaves it at
    // 0, the one after unlocking makes it 1.
    Get<FeatureButton>("door").tapped.Add([&] { pressed++; });
    Tap("door");
    EXPECT_EQ(pressed, 0);
    EXPECT_TRUE(Says(LocalizationUtils::GetEntityLocalized("camp_locked")));
    EXPECT_TRUE(IsShown("lock"));
    player.SetHasUnlockedCamp();
    // Whoever reads the player's data on hearing this must already find the camp unlocked, hence
    // the data first and then the message.
    Messenger::Publish(FeatureUnlockedMessage{FeatureUnlockedType::Camp});
    EXPECT_FALSE(IsShown("lock"));
    Tap("door");
    EXPECT_EQ(pressed, 1);
}

TEST_F(FeaturesTest, APubIsMarkedUntilSomebodyIsHired)
{
    Add("use soft_hint_pub\n");
    Earn(ResourceType::Gold, 100);
    EXPECT_FALSE(IsMarked("soft_hint_pub")) << "there is no pub";
    player.UnlockBuilding(BuildingType::Pub);
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::ConstructBuilding, "Pub", 1});
    EXPECT_TRUE(IsMarked("soft_hint_pub"));
    // Half of the gold goes, but the mark must hold until a hero is recruited.
    Spend(ResourceType::Gold, 50);
    EXPECT_TRUE(IsMarked("soft_hint_pub")) << "this one stays";
    player.AddTotalRecruit(1);
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::Recruit, "-1", 1});
    EXPECT_FALSE(IsMarked("soft_hint_pub"));
    EXPECT_TRUE(GuidedHint::IsDone(SoftTutorialStep::Gacha));
}

TEST_F(FeaturesTest, MarksKnowThePrices)
{
    player.UnlockBuilding(BuildingType::Pub);
    player.UnlockBuilding(BuildingType::TrainingGround);
    Add("use soft_hint_pub\n");
    Add("use soft_hint_training_ground\n");
    auto& config = DataManager::Config();
    // One less than the price must leave the hint unmarked, and one more must mark it. What the
    // first round earns stays in the wallet, so the two prices must be in different resources;
    // otherwise the second hint would be marked too early.
    for (auto& [hint, price] :
         {std::pair{"soft_hint_pub", config.Find<ResourceGachaHeroConfig>("x1")->requiredResourceData},
          {"soft_hint_training_ground", config.Loaded<SkillTreeConfig>()->firstBranchItems.front().costs.front()}})
    {
        Earn(price.resourceType, price.resourceNumber - 1);
        EXPECT_FALSE(IsMarked(hint)) << hint;
        Earn(price.resourceType, 1);
        EXPECT_TRUE(IsMarked(hint)) << hint;
    }
}

TEST_F(FeaturesTest, AScrollIsShownItsDoorOnce)
{
    Add("use soft_hint_dungeon\n");
    player.UnlockBuilding(BuildingType::DungeonPortal);
    Earn(ResourceType::LavaLakeScrollRare, 2);
    EXPECT_TRUE(IsMarked("soft_hint_dungeon"));
    // One scroll is left after this, so the mark goes because a scroll was used, not because none
    // remains.
    Spend(ResourceType::LavaLakeScrollRare, 1);
    EXPECT_FALSE(IsMarked("soft_hint_dungeon"));
    Earn(ResourceType::LavaLakeScrollRare, 1);
    EXPECT_FALSE(IsMarked("soft_hint_dungeon"));
    // A second hint of the same kind under another name stands for the next scene. It shows that
    // the game remembers the hint beyond the object that showed it.
    Add("use soft_hint_dungeon later\n");
    EXPECT_FALSE(IsMarked("later")) << "also in the next scene";
}

// Older saved games don't note at the gate that the player has been in a dungeon; the tutorial must not come again.
TEST_F(FeaturesTest, WhoHasDoneTheStorysDungeonKnowsTheGate)
{
    int32_t dungeon = QuestFor(GameActionType::ChallengeDungeon);
    player.AddStoryQuest(dungeon, 1);
    Add("use soft_hint_dungeon before\n");
    // Having the quest is not enough; the step counts as done only once the quest is completed,
    // which the second hint finds.
    EXPECT_FALSE(GuidedHint::IsDone(SoftTutorialStep::DungeonPortal));
    player.SetQuestHasCompleted(GroupQuestType::StoryQuest, dungeon);
    Add("use soft_hint_dungeon after\n");
    EXPECT_TRUE(GuidedHint::IsDone(SoftTutorialStep::DungeonPortal));
}

TEST_F(FeaturesTest, TheTrainingGroundIsMarkedForWhatCanBePaid)
{
    player.UnlockBuilding(BuildingType::TrainingGround);
    // Index 0 is taken as unlocked, so the first branch is begun and 50 green crystals call for no
    // mark. The 3 red ones do.
    player.SetFirstBranchSkillTreeHighestUnlocked(0);
    Add("use soft_hint_training_ground\n");
    Earn(ResourceType::GreenCrystal, 50);
    EXPECT_FALSE(IsMarked("soft_hint_training_ground")) << "that branch is begun";
    Earn(ResourceType::RedCrystal, 3);
    EXPECT_TRUE(IsMarked("soft_hint_training_ground"));
    player.SetHasUnlockedPortal();
    // The crystals have not been spent, so the mark must go because of the level-up and not for
    // want of money.
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::LevelUpTrainingGround, "-1", 1});
    EXPECT_FALSE(IsMarked("soft_hint_training_ground"));
}
