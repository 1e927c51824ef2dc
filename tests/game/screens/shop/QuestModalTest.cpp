/*
 * Plays the quest window as a player would and compares what it shows with what the wallet holds.
 * Three of the tests publish finished actions or set points, open the window, press its buttons
 * and let time pass so that claims, sorting and toasts can settle; the other asks for the boxes'
 * rewards without opening it. The rows are read as a string of first letters, so one comparison
 * covers both their order and their state.
 */
#include "game/core/GameActionMessages.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/TimeManager.h"
#include "game/player/QuestsData.h"
#include "game/player/TrackingData.h"
#include "game/player/WalletData.h"
#include "game/screens/shop/QuestSheet.h"
#include "game/ui/Toast.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/shop/ShopTest.h"

using namespace std::chrono;

namespace
{
struct QuestModalTest : ShopTest
{
    Subjects<QuestsData, TrackingData, WalletData> player;

    // Reports an action as done through the message alone, without playing it. The default target
    // serves calls that name none, such as Recruit.
    static void Do(GameActionType type, int64_t times, std::string target = "-1")
    {
        Messenger::Publish(GameActionNotifiedMessage{type, std::move(target), times});
    }

    // The rows that are shown: their buttons' words, from above.
    std::string Rows(std::string_view sheet = "prefab_sheet_daily_quest")
    {
        // "CCV" means two rows whose word begins with C above one with V. A row with an empty word
        // would add nothing and so shorten the string.
        std::string rows;
        for (auto* row : play.Find(sheet).GetAllInChildren<QuestElement>())
            rows += row->Object().Find("state_text")->Get<Label>()->Text().substr(0, 1);
        return rows;
    }
    std::vector<QuestMilestoneElement*> Boxes()
    {
        return play.Find("prefab_sheet_daily_quest").GetAllInChildren<QuestMilestoneElement>();
    }
    void Click(const Component& below, std::string_view name)
    {
        // Presses a place on the screen instead of calling the button's own Click(). The 0.2
        // seconds afterwards count towards the pauses between presses that the tests depend on.
        play.Click(below.Object().Find(name)->Get<RectTransform>()->WorldBox().Centre());
        play.Seconds(0.2f);
    }
};
}

TEST_F(QuestModalTest, ARewardIsClaimedOnceAndOpensBoxes)
{
    int64_t room = player.GetResourceCapacity();
    // Leaves space for 123, less than the 150 food of the first box, so opening it fills the
    // stores to exactly `room`.
    player.SetResource(ResourceType::Food, 0, room - 123);
    player.SetResource(ResourceType::DailyQuestExp, 0, 30);
    Do(GameActionType::Hunt, 30, "2001");
    Do(GameActionType::Recruit, 1);
    Open(ModalId::QUEST);
    EXPECT_EQ(Rows(), "CCVVVVVVVV") << "the day's visit and the hunt";

    auto rows = play.Find("prefab_sheet_daily_quest").GetAllInChildren<QuestElement>();
    // The row objects stay in place while quests move through them, so pressing the front one
    // twice claims two quests. The last row then holds a claimed quest, whose press must add
    // nothing: the points go from 30 to 55 for two claims.
    for (auto* row : {rows.front(), rows.front(), rows.back()})  // each claim brings the next quest to the top
        row->Object().Find("button")->Get<Button>()->Click();
    EXPECT_EQ(Rows(), "VVVVVVVVDD");
    EXPECT_EQ(Has(ResourceType::Gold), 80);
    EXPECT_EQ(Has(ResourceType::DailyQuestExp), 55);
    EXPECT_EQ(Has(ResourceType::BattlePassExp), 25);
    play.Seconds(1);
    service.Init();  // as if the game had been killed now
    // Reads the player back from local storage, so the checks below see what was saved and not
    // what the claim left in memory.
    service.LoadPlayerFromLocal();
    EXPECT_EQ(Has(ResourceType::Gold), 80) << "saved with the claim";
    EXPECT_TRUE(player.GetQuestHasClaimed(GroupQuestType::DailyQuest, 2));

    play.Seconds(2);
    // With 55 points the fourth box is still out of reach, so a press shows its preview instead of
    // opening it, and a press elsewhere closes that.
    Click(*Boxes()[3], "box");
    ASSERT_TRUE(play.Find("close_preview_button").IsActive());
    play.Click({300, 300});
    play.Seconds(0.2f);
    EXPECT_FALSE(play.Find("close_preview_button").IsActive());

    Click(*Boxes()[0], "box");
    EXPECT_EQ(Has(ResourceType::Food), room);
    EXPECT_TRUE(play.Says("+123")) << "the stores had no room for 150";
    EXPECT_EQ(Has(ResourceType::TicketRefresh), 1) << "one press opens all that can be opened";
    Click(*Boxes()[0], "box");
    EXPECT_EQ(Has(ResourceType::TicketRefresh), 1);
    play.Seconds(1);
}

TEST_F(QuestModalTest, APressMeansTheQuestThatLayUnderTheFinger)
{
    auto led = []  // what he is told, for nothing here leads anywhere
    {
        std::string told;
        for (auto* toast : World::FindAll<Toast>())
            if (toast->VisualType() == ToastVisualType::Text)
                told += toast->Object().GetInChildren<Label>()->Text();
        return told;
    };
    Do(GameActionType::Hunt, 30, "2001");
    Do(GameActionType::Recruit, 10);
    Open(ModalId::QUEST);
    auto rows = play.Find("prefab_sheet_daily_quest").GetAllInChildren<QuestElement>();
    auto press = [&](QuestElement* row)
    { play.Click(row->Object().Find("button")->Get<RectTransform>()->WorldBox().Centre()); };
    EXPECT_EQ(Rows(), "CCCVVVVVVV");
    // Read before the presses, because the claim moves another quest, with another text, into this
    // row.
    std::string fourth = rows[3]->Object().Find("description_text")->Get<Label>()->Text();
    for (auto* row : {rows[0], rows[3]})  // the claim has not been answered yet, and will move the fourth quest up
        press(row);
    play.Seconds(0.3f);
    EXPECT_EQ(Rows(), "CCVVVVVVVD") << "sorted at once";
    EXPECT_EQ(led(), fourth);

    // Lets the first toast go, for led() gathers the toasts that still exist and has to come back
    // empty below.
    play.Seconds(4);
    for (auto* row : {rows[0], rows[1]})  // the second quest moves up before he comes to it
    {
        // After the first claim the second quest lies in rows[0], and rows[1] holds one that can't
        // be claimed. The press there must neither claim nor lead away, so just one C turns into a
        // D.
        Click(*row, "button");
        play.Seconds(0.2f);
    }
    EXPECT_EQ(Rows(), "CVVVVVVVDD");
    EXPECT_EQ(led(), "") << "he only wanted to claim it";
    // The first tap claims the last C. The other four hit an unfinished quest 0.2 seconds apart
    // and must be ignored.
    for (int tap = 0; tap < 5; tap++)
        Click(*rows[0], "button");
    EXPECT_EQ(Rows(), "VVVVVVVDDD");
    EXPECT_EQ(led(), "") << "who claims in haste isn't led away";
    // With the 0.2 seconds in Click(), 0.7 seconds have passed since the last tap, enough for the
    // next press to count as meant.
    play.Seconds(0.5f);
    press(rows[0]);
    play.Seconds(0.3f);
    EXPECT_NE(led(), "");
}

TEST_F(QuestModalTest, BoxesBringScrollsForTheStorysPlace)
{
    auto rewards = [&](bool isDaily, size_t box)
    {
        auto& rows = isDaily ? DataManager::Config().GetData<DailyQuestMilestoneConfig>()->items
                             : DataManager::Config().GetData<WeeklyQuestMilestoneConfig>()->items;
        // Takes the last reward, which is where a scroll stands if the box has one; the first
        // daily box ends with food. The flag picks the table and is also passed on, so the two
        // agree.
        return QuestMilestoneElement::RewardsOf(rows.at(box), isDaily).back();
    };
    player.SetCurrentStoryQuestId(1);
    EXPECT_EQ(rewards(true, 2).resourceType, ResourceType::LostCityScrollRare) << "a newcomer's";
    player.SetCurrentStoryQuestId(80);
    EXPECT_EQ(rewards(true, 2), (ResourceData{ResourceType::IllusionDesertScrollRare, 0, 1}));
    EXPECT_EQ(rewards(true, 4), (ResourceData{ResourceType::LostCityScrollEpic, 0, 1}));
    EXPECT_EQ(rewards(false, 4), (ResourceData{ResourceType::LostCityScrollEpic, 0, 2}));
    EXPECT_EQ(rewards(true, 0).resourceType, ResourceType::Food);
    player.SetCurrentStoryQuestId(9999);
    EXPECT_EQ(rewards(true, 2).resourceType, ResourceType::Gem);
}

TEST_F(QuestModalTest, AtMidnightNewQuestsStandInTheOpenWindow)
{
    auto& clock = TimeManager::Instance();
    auto now = clock.Time();
    // On a Sunday the coming midnight would begin a new week and clear the weekly points, so the
    // one after it is taken: Wednesday leads to Thursday 0:00, Sunday to Tuesday 0:00.
    auto midnight = floor<days>(now) + days(weekday(floor<days>(now)) == Sunday ? 2 : 1);  // within the same week
    // The cast drops fractions, so the clock lands five to six seconds before midnight: with
    // 3600.7 seconds to go, the shift is 3595.
    clock.TakeServerTime(duration_cast<seconds>(midnight - now).count() - 5);
    // The shift itself passes a midnight if today is Sunday. The game gets time to deal with that
    // before the points are set, or they could be cleared at once.
    play.Seconds(2);
    player.SetResource(ResourceType::DailyQuestExp, 0, 30);
    player.SetResource(ResourceType::WeeklyQuestExp, 0, 25);
    Do(GameActionType::Hunt, 30, "2001");
    int64_t turned = 0;
    // A later message overwrites the time, so the check sees when the last change of state came.
    auto states = Messenger::Subscribe<GameStateChangedMessage>([&](auto&) { turned = clock.NowInSeconds(); });
    Open(ModalId::QUEST);
    EXPECT_TRUE(Boxes()[0]->Object().Find("full_mark")->IsActive());
    play.Seconds(4);

    EXPECT_EQ(turned, TimeManager::ConvertToSeconds(midnight)) << "to the second";
    EXPECT_EQ(Rows(), "CVVVVVVVVV") << "only today's visit";
    EXPECT_EQ(play.Find("prefab_sheet_daily_quest").Find("points_number")->Get<Label>()->Text(), "0");
    EXPECT_FALSE(Boxes()[0]->Object().Find("full_mark")->IsActive());
    EXPECT_EQ(Has(ResourceType::WeeklyQuestExp), 25);
    play.Click("weekly_tab");
    play.Seconds(1);
    clock.TakeServerTime(0);
}
