/*
 * Tests the skill tree, first its rows as plain data and then its window. The first part builds
 * small trees, turns the rows into short texts and compares them, and checks to which row the list
 * scrolls. The second part opens the window in the village, taps steps and compares crystals,
 * progress and messages. Steps of both branches are numbered from 0, and a highest step of -1
 * means that none is learnt.
 */
#include "game/core/GameActionMessages.h"
#include "game/core/ResourceSource.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroesData.h"
#include "game/player/ShopData.h"
#include "game/player/SkillTreeConstant.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"
#include "game/screens/heroes/SkillTreeModal.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/Village.h"

namespace
{
// The rows from the top, such as "L3: 2+ 1! |": the level, the first branch's step, the second branch's step, and "|"
// if the second branch's line is shown. "+" marks a learnt step, "!" the next one, "-" a row without a step.
std::string Draw(const std::vector<SkillTreeItemUIData>& rows)
{
    // A row may lack a step in a branch and then has no data; it can still be marked as learnt,
    // which gives "-+".
    auto draw = [](const SkillTreeBranchItemData& step)
    {
        std::string id = step.data ? std::to_string(step.data->id) : "-";
        return id + (step.isUnlocked ? "+" : "") + (step.canUpgraded ? "!" : "");
    };
    std::string picture;
    for (auto& row : rows)
        picture += fmt::format(
            "{}{} {}{} ", row.displayLevelRequired ? fmt::format("L{}: ", row.firstBranchItem.data->unlockLevel) : "",
            draw(row.firstBranchItem), draw(row.secondBranchItem), row.secondBranchItem.hideLine ? "" : "|");
    return picture;
}

// Makes a tree from the player levels that the steps need. The ids are the places in the list,
// since the size is read before the step is added: levels 2, 2, 3 give the steps 0, 1 and 2.
Asset<SkillTreeConfig> MakeTree(std::vector<int32_t> firstLevels, std::vector<int32_t> secondLevels)
{
    auto config = std::make_shared<SkillTreeConfig>();
    for (auto level : firstLevels)
        config->firstBranchItems.push_back({int32_t(config->firstBranchItems.size()), level});
    for (auto level : secondLevels)
    {
        SkillTreeSecondBranchConfigItem step;
        step.id = int32_t(config->secondBranchItems.size());
        step.unlockLevel = level;
        config->secondBranchItems.push_back(step);
    }
    return config;
}
}

TEST(SkillTreeItems, ShowHowFarThePlayerHasCome)
{
    auto tree = MakeTree({2, 2, 3, 3, 4, 4, 5}, {2, 4});
    struct Case
    {
        // The highest step learnt in the first branch, the same for the second, and the player's
        // level.
        SkillTreeProgress progress;
        std::string picture;
    };
    // At level 1 nothing can be learnt, at level 2 step 0 of both branches is next. With the first
    // branch learnt up to 2 at level 3, step 3 is next, but step 1 of the second branch needs
    // level 4 and gets no "!". The rows between two steps of the second branch count as learnt
    // once the lower step is, so its line reads "-+|".
    for (auto& [progress, picture] : {
             Case{{-1, -1, 1}, "L5: 6 -| L4: 5 1| 4 -| L3: 3 -| 2 -| L2: 1 0 0 - "},
             Case{{-1, -1, 2}, "L5: 6 -| L4: 5 1| 4 -| L3: 3 -| 2 -| L2: 1 0! 0! - "},
             Case{{2, 0, 3}, "L5: 6 -| L4: 5 1| 4 -+| L3: 3! -+| 2+ -+| L2: 1+ 0+ 0+ - "},
             Case{{6, 1, 9}, "L5: 6+ -| L4: 5+ 1+| 4+ -+| L3: 3+ -+| 2+ -+| L2: 1+ 0+ 0+ - "},
         })
        EXPECT_EQ(Draw(SkillTreeItems(tree, progress).Rows()), picture);
}

TEST(SkillTreeItems, ScrollToTheNextStepWithAViewAhead)
{
    std::vector<int32_t> levels(20);
    std::iota(levels.begin(), levels.end(), 1);
    auto tree = MakeTree(levels, {1, 10});
    // Step n stands in row 19 - n, as the list begins with the last one. After step 2 the next is
    // 3, in row 16, and that is the result. From step 3 on, two more rows are shown above: after 8
    // the next one stands in row 10, and the result is 8. Near the top it stops at 0.
    for (auto [highest, index] : {std::pair{-1, 19}, {0, 18}, {2, 16}, {3, 13}, {8, 8}, {13, 3}, {18, 0}, {19, 0}})
        EXPECT_EQ(SkillTreeItems(tree, {highest, 0, 1}).CalculateFirstHighestScrollIndex(), index) << highest;
    // The next step of the second branch needs level 10 and stands beside step 9 of the first, in
    // row 10; two rows ahead of it is 8.
    EXPECT_EQ(SkillTreeItems(tree, {0, 0, 1}).CalculateSecondHighestScrollIndex(), 8);
}

namespace
{
struct SkillTreeTest : Village
{
    Subjects<HeroesData, ShopData, SkillTreeData, WalletData> player;
    std::vector<FeatureUnlockedType> features;
    int32_t learnt = 0;
    // Both subscriptions are declared after the members they write to, so they are made later and
    // destroyed earlier.
    MessageRegistry hearingFeatures =
        Messenger::Subscribe<FeatureUnlockedMessage>([this](auto& m) { features.push_back(m.FeatureUnlockType); });
    MessageRegistry hearingActions = Messenger::Subscribe<GameActionNotifiedMessage>(
        [this](auto& m) { learnt += m.GameActionType == GameActionType::LevelUpTrainingGround; });

    SkillTreeTest() : Village({Hero("1001", 1, 0)})
    {
        player.SetPlayerLevel(7);
        // The first step counts as learnt, so in the first branch the tests begin with step 1.
        player.SetFirstBranchSkillTreeHighestUnlocked(0);
        player.SetResource(ResourceType::GreenCrystal, 0, 50);
        player.SetResource(ResourceType::RedCrystal, 0, 11);
    }
    int64_t Green() { return player.GetResource(ResourceType::GreenCrystal); }
    int64_t Red() { return player.GetResource(ResourceType::RedCrystal); }
    void TapStep(SkillTreeBranchType branch, int32_t id)
    {
        // Looks for the row by the step it holds, so the tests don't depend on how far the list
        // has been scrolled. If no row holds it, FAIL ends only this helper.
        for (auto* row : World::FindAll<SkillTreeItemElement>())
            if (row->Holds(branch, id))
                return Tap(row->ViewOf(branch).SelectButton().Rect().WorldBox().Centre());
        FAIL() << "step " << id << " is not in view";
    }
};
constexpr auto FIRST = SkillTreeBranchType::FirstBranch, SECOND = SkillTreeBranchType::SecondBranch;
}

TEST_F(SkillTreeTest, StepsAreLearntInTheirOrderAndPaidOnce)
{
    // With this step learnt the window opens without the teacher, whose words would take the first
    // taps.
    player.SetSecondBranchSkillTreeHighestUnlocked(0);
    Open(ModalId::SKILL_TREE);
    Seconds(0.5f);
    TapStep(FIRST, 0);
    EXPECT_FALSE(IsShown("upgrade_button"));
    EXPECT_FALSE(IsShown("locked"));
    TapStep(FIRST, 0);
    EXPECT_FALSE(IsShown("close_preview"));
    // Step 1 comes before it and isn't learnt yet, so the level alone doesn't open it.
    TapStep(FIRST, 2);
    EXPECT_TRUE(IsShown("locked"));

    TapStep(FIRST, 1);
    EXPECT_FALSE(IsShown("close_preview")) << "a press beside the preview only closes it";
    TapStep(FIRST, 1);
    EXPECT_EQ(TextOf("description"), "Health + 15");
    EXPECT_EQ(Find("upgrade_button").Find("amount")->Get<Label>()->Text(), "20");
    EXPECT_EQ(Find("owned").Find("amount")->Get<Label>()->Text(), "50") << "what he has is no price";
    Click("upgrade_button");
    // The second press must not pay again or go on to step 2: 50 - 20 leaves 30, and one lesson is
    // counted.
    Click("upgrade_button");
    Seconds(0.5f);
    EXPECT_EQ(Green(), 30);
    EXPECT_EQ(player.FirstBranchSkillTreeHighestUnlocked(), 1);
    EXPECT_FALSE(IsShown("close_preview"));
    EXPECT_EQ(learnt, 1);
}

TEST_F(SkillTreeTest, LargeStepsOpenSomethingNew)
{
    Open(ModalId::SKILL_TREE);
    Seconds(0.5f);
    // The second branch is untouched here, so the teacher speaks first and has to be heard out
    // before a step can be tapped.
    Tap(Vec2{960, 540});  // the teacher's words
    Tap(Vec2{960, 540});
    Seconds(0.6f);
    TapStep(SECOND, 0);
    Seconds(0.6f);
    EXPECT_TRUE(IsShown("spot")) << "the light has moved on to the button";
    Tap("upgrade_button");
    EXPECT_FALSE(IsShown("spot"));
    EXPECT_TRUE(player.HasUnlockedPortal());
    EXPECT_EQ(features, std::vector{FeatureUnlockedType::PortalGate});
    TapStep(SECOND, 1);
    Tap("upgrade_button");
    // The first two steps have taken 8 of the 11 red crystals. The third costs 8 by itself, so it
    // is refused with 3 and leaves nothing when exactly 8 are there.
    EXPECT_EQ(Red(), 3);

    int32_t slots = player.HeroSlots();
    TapStep(SECOND, 2);
    Tap("upgrade_button");
    EXPECT_TRUE(Says("Not enough: Red crystal. From bosses, dungeons and towers."));
    EXPECT_EQ(player.HeroSlots(), slots);
    player.SetResource(ResourceType::RedCrystal, 0, 8);
    Tap("upgrade_button");
    EXPECT_EQ(player.HeroSlots(), slots + 1);
    EXPECT_EQ(Red(), 0);
    // The refused attempt isn't counted as a lesson.
    EXPECT_EQ(learnt, 3);
}

TEST_F(SkillTreeTest, AnAdvertisementStandsInForThePriceThreeTimesADay)
{
    player.SetHasApplySkipAds(true);  // advertisements count as watched at once
    player.SetSecondBranchSkillTreeHighestUnlocked(0);
    // A single crystal doesn't pay for any of these steps, so the window offers the advertisement
    // in place of the price.
    player.SetResource(ResourceType::GreenCrystal, 0, 1);
    Open(ModalId::SKILL_TREE);
    Seconds(0.5f);
    for (int32_t step : {1, 2, 3})
    {
        TapStep(FIRST, step);
        EXPECT_FALSE(IsShown("upgrade_button"));
        Tap("ads_button");
        EXPECT_EQ(player.FirstBranchSkillTreeHighestUnlocked(), step);
    }
    EXPECT_EQ(Green(), 1);
    // The three advertisements are used up, so the price comes back, although the player still
    // can't pay it.
    TapStep(FIRST, 4);
    EXPECT_TRUE(IsShown("upgrade_button"));
    EXPECT_FALSE(IsShown("ads_button"));
}

TEST_F(SkillTreeTest, CrystalsFromTheShopMarkWhatTheyPay)
{
    player.SetResource(ResourceType::GreenCrystal, 0, 0);
    player.SetResource(ResourceType::RedCrystal, 0, 0);
    while (player.NumberAdsLevelUp() < Constant::LIMIT_LEVEL_UP_SKILL_TREE_BY_ADS)
        player.CountAdsLevelUp();  // which would pay for a lesson, too
    Open(ModalId::SKILL_TREE);
    Seconds(0.5f);
    auto marks = [this]
    {
        // The marks are images of this name inside the rows; other news in the window doesn't
        // count.
        auto images = Find("rows").GetAllInChildren<Image>();
        return std::ranges::count(images, "news", [](auto* part) { return part->Object().Name(); });
    };
    auto before = marks();
    // The tree stays open under the shop, so its rows were made when there was nothing to pay with
    // and have to be brought up to date.
    Open(ModalId::SHOP);
    player.AddResource({ResourceType::GreenCrystal, 0, 1000}, ResourceEarnSourceType::Shop);
    Press(Key::Escape);
    Seconds(1);
    EXPECT_GT(marks(), before);
}
