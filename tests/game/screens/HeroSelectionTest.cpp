/*
 * Moves heroes in and out of the team on the selection screen and reads the result from the
 * player's data. Team writes the footholds as one line of text, while two counters record the
 * messages: one for changes made on the screen, the other for the updated team, which is announced
 * on leaving. Heroes walk to and from their places, so the waits between presses are part of what
 * is tested. OpenScreen has to run before a helper looks for cells or figures.
 */
#include "game/core/GameStateMessages.h"
#include "game/player/HeroMessages.h"
#include "game/player/HeroesData.h"
#include "game/screens/map/HeroSelectionScreen.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/Village.h"

namespace
{
using Hero = TeamFormation::Hero;

// 1001 to 1004 are in the team, 1002 leads. All heroes are common but 1009, a legend, and 1006, a rare one.
SharedList<UserHeroFragmentData> Owned()
{
    SharedList<UserHeroFragmentData> heroes;
    // Places are the id less 1001, so 1001 to 1004 stand on 0 to 3, and -1 means not in the team.
    // Levels are 1 plus the remainder by 5: 1004 and 1009 get 5, 1005 gets 1.
    for (int id : {1001, 1002, 1003, 1004, 1005, 1006, 1009})
        heroes.push_back(Village::Hero(std::to_string(id), 1 + id % 5, id < 1005 ? id - 1001 : -1));
    heroes[1]->isLeader = true;
    return heroes;
}

struct HeroSelectionTest : Village
{
    HeroesData player;
    int32_t selected = 0, updated = 0;
    MessageRegistry hearingHeroes = Messenger::Subscribe<HeroSelectedMessage>([this](auto&) { selected++; });
    MessageRegistry hearingTeam = Messenger::Subscribe<GameStateChangedMessage>(
        [this](auto& m) { updated += m.GameStateEventType == GameStateEventType::HeroTeamPickUpdated; });

    HeroSelectionTest() : Village(Owned()) {}

    void OpenScreen()
    {
        Await(WindowNavigator::Instance().LoadScreen({ScreenId::HERO_SELECTION}));
        // Lets the figures reach their footholds before a test presses anything.
        Seconds(1.5f);
    }
    void Leave()
    {
        Tap("back");
        EXPECT_FALSE(WindowNavigator::Instance().IsShowingScreen(ScreenId::HERO_SELECTION));
    }
    Vec2 PlaceOf(const std::string& id)
    {
        for (auto* cell : World::FindAll<HeroFragmentItemElement>())
            if (cell->HeroId() == id)
                return cell->Object().Get<RectTransform>()->WorldBox().Centre();
        throw std::runtime_error("the list does not show " + id);
    }
    HeroTeamPick& Figure(const std::string& id)
    {
        for (auto* figure : World::FindAll<HeroTeamPick>())
            if (figure->GetHero()->id == id)
                return *figure;
        throw std::runtime_error(id + " is not in the team");
    }
    void TapFigure(const std::string& id)
    {
        Click(Figure(id).Object().Get<RectTransform>()->WorldBox().Centre());
        Seconds(1.5f);
    }
    bool IsChoosingLeader() { return Get<HeroSelectionScreen>().Object().Find("blocker")->IsActive(); }
    // The heroes on their footholds, the leader marked.
    std::string Team()
    {
        // The map sorts by foothold. Ids are appended, so two heroes on one place would show up as
        // "1:10021003" instead of hiding each other.
        std::map<int32_t, std::string> team;
        for (auto& hero : player.HeroFragments())
            if (hero->isSelected)
                team[hero->indexPosition] += hero->id + (hero->isLeader ? "!" : "");
        std::string text;
        for (auto& [foothold, hero] : team)
            text += fmt::format("{}:{} ", foothold, hero);
        return text;
    }
};
}

TEST(TeamFormation, StandsOnAnEllipse)
{
    struct Case
    {
        int32_t points;
        std::vector<Vec2> expected;
    };
    // The radius of 100 is the half height; the half width is about 1.9 times as much. No points
    // give an empty list.
    for (auto& [points, expected] : {Case{4, {{0, 100}, {-189.99738f, 0}, {0, -100}, {189.99738f, 0}}}, Case{0, {}}})
    {
        auto places = TeamFormation::DrawCirclePoints(points, 100, {});
        ASSERT_EQ(places.size(), expected.size());
        for (size_t i = 0; i < places.size(); i++)
            EXPECT_LT(Distance(places[i], expected[i]), 0.001f) << i;
    }
    // The first point lies one step round from the x axis. With four points that is 90 degrees,
    // hence (0, 100); with five it is 72 degrees, hence 190 * cos 72 = 58.7 and 100 * sin 72 =
    // 95.1.
    auto five = TeamFormation::DrawCirclePoints(5, 100, {});
    EXPECT_LT(Distance(five.front(), {58.71116f, 95.10565f}), 0.001f);
}

TEST_F(HeroSelectionTest, HeroesComeAndGoAndSomebodyLeads)
{
    player.SetHeroSlots(5);
    OpenScreen();
    EXPECT_EQ(TextOf("counter"), "4/5");
    Tap(PlaceOf("1009"));
    EXPECT_EQ(Team(), "0:1001 1:1002! 2:1003 3:1004 4:1009 ");
    EXPECT_EQ(TextOf("counter"), "5/5");
    Seconds(1);
    Tap(PlaceOf("1006"));
    EXPECT_EQ(selected, 1) << "there is no room";

    TapFigure("1002");
    EXPECT_EQ(Team(), "0:1001 2:1003 3:1004 4:1009! ") << "the best of those who stay leads";
    // 1006 takes foothold 1, which 1002 left free; the others have not moved up. The team is then
    // full, so 1005 is turned away.
    Click(PlaceOf("1006"));
    Click(PlaceOf("1005"));  // while 1006 is still walking to his place
    Seconds(1.5f);
    EXPECT_EQ(Team(), "0:1001 1:1006 2:1003 3:1004 4:1009! ");
    // Three changes were accepted: 1009 came, 1002 went and 1006 came. The refused presses sent no
    // message.
    EXPECT_EQ(selected, 3);
    EXPECT_EQ(updated, 0);
    player.AddHeroFragmentCount("1010", 1, false);  // a gift arrives
    Leave();
    EXPECT_EQ(updated, 1);
    // On leaving, the list has been put in a new order, with the legend first and the rare one
    // next. The hero who came while the screen was open must not get lost.
    EXPECT_EQ(player.HeroFragments()[0]->id, "1009");
    EXPECT_EQ(player.HeroFragments()[1]->id, "1006");
    EXPECT_EQ(player.HeroFragments().back()->id, "1010");
}

TEST_F(HeroSelectionTest, WhileSomebodyWalksTheTeamStaysAsItIs)
{
    OpenScreen();
    Click(PlaceOf("1004"));
    Seconds(0.2f);
    Click(PlaceOf("1009"));
    Seconds(0.15f);
    // The data lose 1004 as soon as he sets off, but the press on 1009 is ignored until he has
    // gone.
    EXPECT_EQ(Team(), "0:1001 1:1002! 2:1003 ") << "1004 is still leaving";

    Seconds(1);
    Tap("auto_assign");
    std::string picked = Team();
    Seconds(0.3f);
    // Starts the count anew, so it shows just whether the next presses are accepted.
    selected = 0;
    Tap("auto_assign");  // 0.9 s after the first time
    EXPECT_EQ(selected, 0);
    Seconds(0.5f);
    Tap("auto_assign");
    // An accepted press is announced even though it picks the same team again.
    EXPECT_EQ(selected, 1);
    EXPECT_EQ(Team(), picked);
}

TEST_F(HeroSelectionTest, OneIsChosenToWalkInFront)
{
    OpenScreen();
    Tap(Figure("1002").Object().Find("leader")->Get<RectTransform>()->WorldBox().Centre());
    EXPECT_TRUE(IsChoosingLeader());
    EXPECT_EQ(TextOf("instruction"), LocalizationUtils::GetGeneralLocalized("select_your_leader"));
    // While a leader is being chosen, the back button, the automatic choice and the list must have
    // no effect.
    Tap("back");
    Tap("auto_assign");
    Tap(PlaceOf("1009"));
    EXPECT_TRUE(IsChoosingLeader()) << "first the leader";
    TapFigure("1004");
    EXPECT_FALSE(IsChoosingLeader());
    EXPECT_EQ(Team(), "0:1001 1:1002 2:1003 3:1004! ");
    EXPECT_TRUE(Figure("1004").Object().Find("leader")->IsActive());

    // The back key leaves at any time, also while a press is on its way; the team is never without a leader.
    for (float wait : {0.5f, 0.0f})
    {
        Click(Figure("1004").Object().Find("leader")->Get<RectTransform>()->WorldBox().Centre());
        Seconds(wait);
        Press(Key::Escape);
        Seconds(0.5f);
        EXPECT_FALSE(WindowNavigator::Instance().IsShowingScreen(ScreenId::HERO_SELECTION));
        OpenScreen();
    }
    Press(Key::Escape);
    Seconds(0.5f);
    EXPECT_EQ(Team(), "0:1001 1:1002 2:1003 3:1004! ");
    // The screen was left three times, but just the first time had something new to tell, the
    // change from 1002 to 1004.
    EXPECT_EQ(updated, 1);
}

TEST_F(HeroSelectionTest, TheStrongestGatherAroundTheLeader)
{
    OpenScreen();
    Leave();
    EXPECT_EQ(updated, 0) << "nothing has changed";
    OpenScreen();
    Click("auto_assign");
    Click("auto_assign");
    Seconds(1.5f);
    // Works on a copy of the list, so that removing and sorting leave the player's own order
    // alone.
    auto strongest = player.HeroFragments();
    std::erase_if(strongest, [](auto& hero) { return hero->isLeader; });
    std::ranges::sort(strongest, std::greater(), [](auto& hero) { return hero->power; });
    // The leader keeps foothold 1, and the three strongest of the others fill 0, 2 and 3 in
    // falling order of power.
    EXPECT_EQ(Team(), fmt::format("0:{} 1:1002! 2:{} 3:{} ", strongest[0]->id, strongest[1]->id, strongest[2]->id));
    EXPECT_FALSE(player.FindHero("1006")->isSelected) << "he is rare, and has never fought";
    // The second of the two quick presses is ignored, and it must not leave extra figures behind.
    EXPECT_EQ(selected, 1);
    EXPECT_EQ(World::FindAll<HeroTeamPick>().size(), 4u);
}

// The stored team has one hero too many, no leader, and places that are taken or don't exist.
TEST_F(HeroSelectionTest, ATeamThatWasStoredBadlyFindsItsPlaces)
{
    auto& heroes = player.HeroFragments();
    // Five heroes are now selected for four places. 1002, 1003 and 1004 share foothold 1, 1001
    // stands on 9, and 1005 still has -1.
    heroes[1]->isLeader = false;
    heroes[4]->isSelected = true;
    heroes[0]->indexPosition = 9;
    heroes[2]->indexPosition = heroes[3]->indexPosition = 1;
    OpenScreen();
    EXPECT_EQ(TextOf("counter"), "4/4");
    // 1002 keeps foothold 1, the others get the free ones, 1001 leads and 1005 is out.
    EXPECT_EQ(Team(), "0:1001! 1:1002 2:1003 3:1004 ");
    EXPECT_EQ(World::FindAll<HeroTeamPick>().size(), 4u);
    Leave();
    // The repair itself counts as a change, so leaving announces it although nobody was moved by
    // hand.
    EXPECT_EQ(updated, 1);
}
