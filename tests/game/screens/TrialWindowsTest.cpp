/*
 * Plays through the trial and dungeon windows with simulated taps and drags, then compares label
 * texts, open windows and stored player data. The fixture prepares a level 10 player with four
 * hero slots and seven heroes, and marks the guided hints as done. Its newcomer variant clears the
 * tutorial data again and follows the hints to their end. The last test needs no player and checks
 * which floor rows are displayed.
 */
#include "engine/interface/Canvas.h"
#include "game/core/TimeManager.h"
#include "game/core/TransitionedData.h"
#include "game/modes/GuidedHint.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroesData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/QuestsData.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletData.h"
#include "game/quests/QuestManager.h"
#include "game/screens/map/HeroFragmentItemElement.h"
#include "game/screens/trials/ChallengeEntry.h"
#include "game/screens/trials/DungeonPortalSelectModal.h"
#include "game/screens/trials/GoldenChallengeSelectModal.h"
#include "game/screens/trials/HeroSelectionChallengeModal.h"
#include "game/screens/trials/TowerTrialChallengeSelectFloorModal.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/Village.h"

namespace
{
// 1003 leads the team of 1001 to 1004. 1009 and 1006 are the rarest heroes.
SharedList<UserHeroFragmentData> Owned()
{
    // Hero() takes the place in the world's team as its last argument: 1003 gets 1003 - 1001 = 2.
    // From 1005 on it is -1, which leaves the hero owned but outside the team.
    SharedList<UserHeroFragmentData> heroes;
    for (int id : {1001, 1002, 1003, 1004, 1005, 1006, 1009})
        heroes.push_back(Village::Hero(std::to_string(id), 10, id < 1005 ? id - 1001 : -1));
    heroes[2]->isLeader = true;
    return heroes;
}

struct TrialWindowsTest : Village
{
    Subjects<ChallengesData, HeroesData, WalletData> player;

    TrialWindowsTest() : Village(Owned())
    {
        player.SetPlayerLevel(10);
        player.SetHeroSlots(4);
        // A hint still open would lay its dialog over the window and take the tests' taps.
        for (auto step :
             {SoftTutorialStep::DungeonPortal, SoftTutorialStep::ChallengeTower, SoftTutorialStep::ChallengeMimic})
            GuidedHint::Complete(step);
    }

    // Joins the stored ids in team order, so one comparison checks both members and order; no team
    // gives an empty string. The Golden challenge is stored under mode -1.
    std::string TeamFor(ChallengeType type, int32_t mode = -1)
    {
        return fmt::format("{}", fmt::join(player.GetHeroIdsOnChallenge(type, mode), " "));
    }
    void Climb(TowerTrialChallengeModeType tower, int32_t floors)
    {
        player.GetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, int32_t(tower));
        // The setter takes no floor number and moves on by one floor per call: after 6 calls the
        // open floor is 7F, index 6.
        while (floors-- > 0)
            player.SetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, int32_t(tower));
    }
    void TapOpenFloor()
    {
        for (auto* floor : World::FindAll<TowerTrialChallengeFloorElementItem>())
            if (floor->PlayButton().Object().IsActiveInHierarchy())
                return Tap(floor->PlayButton().Rect().WorldBox().Centre());
        FAIL() << "no floor is open";
    }
    // The pause lets the list settle, because a press that follows too soon is ignored. FAIL
    // leaves just this helper, so the calling test still goes on.
    void TapHero(const std::string& id)
    {
        for (auto* cell : World::FindAll<HeroFragmentItemElement>())
            if (cell->HeroId() == id)
            {
                Tap(cell->Object().Get<RectTransform>()->WorldBox().Centre());
                return Seconds(1);
            }
        FAIL() << "the list does not show " << id;
    }
};
}

TEST_F(TrialWindowsTest, ATowerIsClimbedFloorByFloor)
{
    Climb(TowerTrialChallengeModeType::TowerOfStrength, 6);
    Open(ModalId::CHALLENGE);
    player.AddChallengeCountUsedTimes(ChallengeType::TowerTrial);
    Tap("first");
    EXPECT_EQ(TextOf("attempts"), "9 / 10");
    EXPECT_EQ(Find("strength").Find("floor")->Get<Label>()->Text(), "7F");
    EXPECT_EQ(Find("wits").Find("floor")->Get<Label>()->Text(), "1F");
    Tap("strength");
    Seconds(0.5f);
    // Collects what both looks see, keyed by the floor's label. A row seen twice keeps its later
    // state.
    std::map<std::string, std::string> floors;
    auto look = [&]
    {
        for (auto* floor : World::FindAll<TowerTrialChallengeFloorElementItem>())
        {
            auto shows = [&](const char* part) { return floor->Object().Find(part)->IsActiveInHierarchy(); };
            floors[floor->Object().Find("number")->Get<Label>()->Text()] = shows("fight")     ? "open"
                                                                           : shows("cleared") ? "cleared"
                                                                           : shows("locked")  ? "locked"
                                                                                              : "?";
        }
    };
    look();
    EXPECT_FALSE(floors.contains("8F")) << "the open floor is at the top";
    Drag({960, 700}, {960, 400});
    look();
    // A floor that neither look has seen would be added here with an empty state, so the
    // comparison fails cleanly.
    EXPECT_EQ(floors["8F"] + " " + floors["7F"] + " " + floors["6F"], "locked open cleared");

    TapOpenFloor();
    // No team was chosen for this tower, so going in stores one taken from the world's: places 0
    // to 3 hold 1001 to 1004, and the leader 1003 moves to the front. The other tower, mode 0,
    // stays empty.
    EXPECT_EQ(TeamFor(ChallengeType::TowerTrial, 1), "1003 1001 1002 1004") << "the world's team, its leader first";
    EXPECT_EQ(TeamFor(ChallengeType::TowerTrial, 0), "");
    EXPECT_EQ(DataManager::Transitioned().GoneToTowerTrialChallengeFloorIndex, 6);
    EXPECT_EQ(TextOf("counter"), "4/4");
}

TEST_F(TrialWindowsTest, AChallengeHasATeamOfItsOwn)
{
    player.SetHeroesIdOnChallenge({"1001", "1002"}, ChallengeType::Golden, -1);
    Open(ModalId::GOLDEN_CHALLENGE_SELECT);
    Tap("enter");
    Seconds(1);
    TapHero("1009");
    EXPECT_EQ(TeamFor(ChallengeType::Golden), "1001 1002 1009");
    // Tapping a chosen hero takes him out: 1001 and 1002 leave, but the tap on 1009 is refused
    // because he is the last one.
    TapHero("1001");
    TapHero("1002");
    TapHero("1009");
    EXPECT_EQ(TeamFor(ChallengeType::Golden), "1009") << "one has to go";
    Tap("auto_assign");
    EXPECT_EQ(TeamFor(ChallengeType::Golden), "1009 1006 1001 1004") << "the strongest, and one who heals";
    Seconds(1);
    TapHero("1002");
    EXPECT_EQ(player.GetHeroIdsOnChallenge(ChallengeType::Golden, -1).size(), 4u) << "there is no room";
    // The trial's team is stored apart from isSelected: 1009, last in the list, fights in the
    // trial without joining the world's team.
    EXPECT_EQ(player.NumberHeroSelected(), 4);
    EXPECT_FALSE(player.HeroFragments().back()->isSelected) << "the world's team stays as it is";

    // The stored team is from a time with more places.
    WindowNavigator::Instance().PopAllModals();
    // Five ids for four slots: entering the selection shortens the stored team itself, not just
    // the display, and drops the fifth id.
    player.SetHeroesIdOnChallenge({"1001", "1002", "1003", "1004", "1005"}, ChallengeType::Golden, -1);
    Open(ModalId::GOLDEN_CHALLENGE_SELECT);
    Tap("enter");
    EXPECT_EQ(TextOf("counter"), "4/4");
    EXPECT_EQ(TeamFor(ChallengeType::Golden), "1001 1002 1003 1004");
}

// The list is filled anew between a press and the button's answer.
TEST_F(TrialWindowsTest, AHastyFingerChoosesWhomItPresses)
{
    // Two heroes are in the team and four fit, so there would be room for both of the pair. The
    // second press is turned away for its timing, not for lack of a slot.
    for (auto& [first, second] :
         {std::pair<std::string, std::string>("1009", "1002"), {"1002", "1009"}, {"1005", "1004"}})
    {
        player.SetHeroesIdOnChallenge({"1001", "1003"}, ChallengeType::Golden, -1);
        Open(ModalId::GOLDEN_CHALLENGE_SELECT);
        Tap("enter");
        Seconds(1);
        // TapHero would wait a second after the first hero, so the presses are made here without a
        // pause between them.
        for (std::string id : {first, second})
            for (auto* cell : World::FindAll<HeroFragmentItemElement>())
                if (cell->HeroId() == id)
                {
                    Click(cell->Object().Get<RectTransform>()->WorldBox().Centre());
                    break;
                }
        Seconds(1);
        EXPECT_EQ(TeamFor(ChallengeType::Golden), "1001 1003 " + first) << "the other one must wait";
        WindowNavigator::Instance().PopAllModals();
        Seconds(0.5f);
    }
}

TEST_F(TrialWindowsTest, TheMimicPaysThreeTimesADay)
{
    player.SetLastReachChallengeMilestoneIndex(ChallengeType::Golden, -1);
    player.AddChallengeCountUsedTimes(ChallengeType::Golden);
    Open(ModalId::GOLDEN_CHALLENGE_SELECT);
    auto& wayIn = *Find("enter").Get<GreyOut>();
    EXPECT_EQ(TextOf("attempts"), "2 / 3");
    EXPECT_EQ(wayIn.amount, 0);
    EXPECT_EQ(TextOf("stage_name"), "Stage 2");
    EXPECT_FALSE(IsShown("next"));
    Tap("previous");
    EXPECT_EQ(TextOf("stage_name"), "Stage 1");
    EXPECT_FALSE(IsShown("previous"));
    EXPECT_TRUE(IsShown("next"));

    // A day may end with more wins than it allows.
    for (int i = 0; i < 3; i++)
        player.AddChallengeCountUsedTimes(ChallengeType::Golden);
    // One use from before and three more make 4 where 3 are allowed. A frame passes so that the
    // open window can take up the change.
    Frames();
    EXPECT_TRUE(IsShown("refill"));
    EXPECT_EQ(wayIn.amount, 1);
    EXPECT_FALSE(IsShown("attempts")) << "its words speak of wins that are left";
    Tap("enter");
    EXPECT_FALSE(WindowNavigator::Instance().IsShowingModal(ModalId::HERO_SELECTION_CHALLENGE));
    EXPECT_TRUE(Says(LocalizationUtils::GetChallengeLocalized("have_not_daily_limits")));
}

TEST_F(TrialWindowsTest, TheStoryNeverWaitsForAnotherDay)
{
    while (ChallengeEntry::AttemptsLeft(ChallengeType::TowerTrial) != 0)
        player.AddChallengeCountUsedTimes(ChallengeType::TowerTrial);
    auto table = DataManager::Config().GetData<StoryQuestConfig>();
    auto& story = DataManager::Local<QuestsData>().StoryQuests();
    story.clear();
    for (auto& quest : table->items)
        if (quest.questType == GameActionType::ChallengeTower || quest.questType == GameActionType::Recruit)
        {
            // The list now holds a single quest without progress. TrackStoryQuest has to follow,
            // so that the QuestManager knows this quest before the attempts are asked.
            story = {std::make_shared<UserQuestData>(quest.id, 0)};
            Singleton::Of<QuestManager>().TrackStoryQuest();
            // With the day used up, a tower quest that asks for 2 wins still leaves 2 attempts.
            // The Recruit quests are the counter-check: they leave 0.
            EXPECT_EQ(ChallengeEntry::AttemptsLeft(ChallengeType::TowerTrial),
                      quest.questType == GameActionType::ChallengeTower ? quest.required : 0)
                << quest.id;
        }
}

TEST_F(TrialWindowsTest, AScrollShowsWhatItOpens)
{
    Open(ModalId::DUNGEON_PORTAL);
    Tap("select");
    EXPECT_FALSE(WindowNavigator::Instance().IsShowingModal(ModalId::DUNGEON_PORTAL_SELECT));
    player.SetResource(ResourceType::GlacierCaveScrollLegend, 0, 1);
    player.SetResource(ResourceType::LostCityScrollEpic, 0, 2);
    Tap("select");
    auto rows = World::FindAll<DungeonScrollElementItem>();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows.front()->Object().Find("name")->Get<Label>()->Text(), "Lost City\n(Hard)");
    EXPECT_EQ(rows.front()->Object().Find("amount")->Get<Label>()->Text(), "2");
    Tap("item");
    EXPECT_EQ(TextOf("scroll_name"), "Lost City");
    auto table = DataManager::Config().Loaded<DungeonScrollInfoConfig>();
    // The expected power is read from the table, so new balancing does not break the test. It does
    // depend on the order there: entry 0 is Lost City, and difficulty 1 belongs to the Epic
    // scroll.
    EXPECT_EQ(TextOf("recommended"),
              std::to_string(table->items[0].dungeonScrollDifficultyConfigItems[1].referencedCombatPower));
    EXPECT_EQ(TextOf("hint"), "Very hard");
    EXPECT_TRUE(IsShown("enter"));
    EXPECT_EQ(Find("reward").Find("amount")->Get<Label>()->Text(), "1") << "a ticket, perhaps";
    EXPECT_EQ(player.GetResource(ResourceType::LostCityScrollEpic), 2) << "it is not spent yet";
}

TEST_F(TrialWindowsTest, OnlyWhoIsStrongEnoughIsLetIn)
{
    auto table = DataManager::Config().Loaded<ChallengeInfoConfig>();
    Singleton::Of<PlayerService>().Player.BasicInfo->playerLevel = table->items.front().levelRequired - 1;
    Open(ModalId::CHALLENGE);
    EXPECT_TRUE(Find("first").Find("locked")->IsActive());
    Tap("first");
    EXPECT_FALSE(WindowNavigator::Instance().IsShowingModal(ModalId::TOWER_TRIAL_CHALLENGE_MODE_SELECT));
}

// After the teacher's words, only one button can be pressed.
struct NewcomerTest : TrialWindowsTest
{
    // The base constructor has already completed the hints, so they are cleared here. The
    // assignment empties the object in place and keeps the player's pointer to it.
    NewcomerTest()
    {
        auto& tutorial = *Singleton::Of<PlayerService>().Player.Tutorial;
        tutorial = {};
    }
    // Waits for the dialog, taps it away and gives the spotlight 0.6 seconds to appear. The number
    // of pages is left open, so longer texts do not matter.
    void Listen()
    {
        ASSERT_TRUE(Until([&] { return IsShown("dialog"); }));
        while (IsShown("dialog"))
            Tap("dialog");
        Seconds(0.6f);
        ASSERT_TRUE(IsShown("spot"));
    }
    void Press(Button& button)
    {
        Tap(Vec2{960, 1060});  // a tap beside the button does nothing
        Tap(button.Rect().WorldBox().Centre());
        Seconds(0.5f);
    }
};

TEST_F(NewcomerTest, IsLedToTheFirstTowerAndLaterToTheMimic)
{
    Open(ModalId::CHALLENGE);
    Listen();
    Press(Get<Button>("first"));
    Listen();
    Press(Get<Button>("trials"));
    // This step has a spotlight but no dialog, so Listen() would wait in vain for words.
    ASSERT_TRUE(Until([&] { return IsShown("spot"); })) << "the open floor needs no word";
    TapOpenFloor();
    Listen();
    EXPECT_EQ(TeamFor(ChallengeType::TowerTrial, 0), "1003 1001 1002 1004");
    EXPECT_FALSE(GuidedHint::IsDone(SoftTutorialStep::ChallengeTower));
    player.ClearHeroIdOnChallenge(ChallengeType::TowerTrial, 0);  // without a team no fight begins
    Press(*Get<HeroSelectionChallengeModal>().Object().Find("enter")->Get<Button>());
    EXPECT_TRUE(GuidedHint::IsDone(SoftTutorialStep::ChallengeTower));

    WindowNavigator::Instance().PopAllModals();
    Seconds(0.5f);
    Open(ModalId::CHALLENGE);
    Listen();
    Press(Get<Button>("second"));
    EXPECT_TRUE(WindowNavigator::Instance().IsShowingModal(ModalId::GOLDEN_CHALLENGE_SELECT));
    Listen();
    Press(*Get<GoldenChallengeSelectModal>().Object().Find("enter")->Get<Button>());
    ASSERT_TRUE(Until([&] { return IsShown("spot"); })) << "the way in needs no word";
    player.ClearHeroIdOnChallenge(ChallengeType::Golden, -1);
    Press(*Get<HeroSelectionChallengeModal>().Object().Find("enter")->Get<Button>());
    EXPECT_TRUE(GuidedHint::IsDone(SoftTutorialStep::ChallengeMimic));
}

// The lesson ends when the player goes down. Until then he may take another scroll, or leave.
TEST_F(NewcomerTest, IsLedToTheScrollsAndDecidesHimself)
{
    player.SetResource(ResourceType::LostCityScrollRare, 0, 1);
    player.SetResource(ResourceType::DarkCastleScrollLegend, 0, 1);
    Open(ModalId::DUNGEON_PORTAL);
    Listen();
    Press(Get<Button>("select"));
    Listen();
    Press(World::FindAll<DungeonScrollElementItem>().front()->SelectButton());
    EXPECT_EQ(TextOf("scroll_name"), "Lost City");
    EXPECT_FALSE(IsShown("spot"));

    Tap("reselect");
    Seconds(1);
    EXPECT_FALSE(IsShown("dialog"));
    Tap(World::FindAll<DungeonScrollElementItem>().back()->SelectButton().Rect().WorldBox().Centre());
    Seconds(1);
    EXPECT_EQ(TextOf("scroll_name"), "Dark Castle");
    Tap("close");
    Seconds(1);
    // Leaving is allowed but does not complete the hint, so the next opening has to start the
    // lesson from its first words.
    EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
    EXPECT_FALSE(GuidedHint::IsDone(SoftTutorialStep::DungeonPortal));

    Open(ModalId::DUNGEON_PORTAL);
    Listen();
    Press(Get<Button>("select"));
    Listen();
    Press(World::FindAll<DungeonScrollElementItem>().front()->SelectButton());
    Tap("enter");
    EXPECT_TRUE(GuidedHint::IsDone(SoftTutorialStep::DungeonPortal));
}

TEST(TowerTrialChallengeSelectFloorModal, ShowsTheFloorsAroundTheOpenOne)
{
    Play play;
    auto& window = play.Add("object tower\n    TowerTrialChallengeSelectFloorModal\n")
                       .GetOrAdd<TowerTrialChallengeSelectFloorModal>();
    struct Case
    {
        int32_t passed, last, from, to;
    };
    // Up to seven rows: three on either side of the open floor, passed + 1, shifted to stay within
    // 0 to last. For {4, 19} the open floor is 5 and the rows run from 2 to 8. For {-1, 9} it is
    // 0, so they start there and end at 6. A tower of three floors shows 0 to 2.
    for (auto& [passed, last, from, to] :
         {Case{-1, 9, 0, 6}, {0, 9, 0, 6}, {2, 9, 0, 6}, {5, 9, 3, 9}, {9, 9, 3, 9}, {-1, 2, 0, 2}, {4, 19, 2, 8}})
    {
        auto floors = window.GetDisplayedFloorIndexes(passed, 0, last);
        ASSERT_FALSE(floors.empty());
        EXPECT_EQ(floors.front(), from) << passed;
        EXPECT_EQ(floors.back(), to) << passed;
    }
}
