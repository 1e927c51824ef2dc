/*
 * Checks what the daily and weekly resets do to the player's data and which messages they send,
 * also when the device's clock was wrong. Tests set the times of the last login and week, or shift
 * the clock with TakeServerTime, and then run both checks. The clock is shared beyond a single
 * test, so whoever shifts it sets it back to 0 at the end.
 */
#include "game/core/GameActionMessages.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/OfferConstant.h"
#include "game/quests/QuestManager.h"

#include "tests/game/player/SavingTest.h"

using namespace std::chrono;

namespace
{
struct DaysTest : SavingTest
{
    // Stands before the subscriptions because members are made in this order and the handlers
    // write into it.
    std::string heard;
    MessageRegistry logins = Messenger::Subscribe<GameActionNotifiedMessage>([this](auto&) { heard += "login "; });
    MessageRegistry states = Messenger::Subscribe<GameStateChangedMessage>(
        [this](auto& message) { heard += ToText(message.GameStateEventType) + " "; });

    std::string Check()
    {
        // Returns only what this call caused. The day is checked before the week, which fixes the
        // order of the words in the expected texts.
        heard.clear();
        service.CheckResetDaily();
        service.CheckResetWeekly();
        return heard;
    }
};
}

TEST_F(DaysTest, DaysTurnAtMidnightAndWeeksOnMondays)
{
    EXPECT_EQ(Check(), "login NewDayReset login NewWeekReset ") << "a first start begins both";
    EXPECT_EQ(Check(), "");

    auto now = TimeManager::Instance().Time();
    auto today = floor<days>(now);
    // The difference of two weekdays runs from 0 to 6, so this never lands in the future: a
    // Wednesday goes back 2 days, a Sunday 6.
    auto monday = today - (weekday(today) - Monday);
    auto& account = *service.Player.Auth;
    account.LoginTime = today;
    account.WeekTime = monday;
    EXPECT_EQ(Check(), "");
    // One second before midnight is already yesterday, while midnight itself, tested above, still
    // counts as today.
    account.LoginTime = today - seconds(1);
    EXPECT_EQ(Check(), "login NewDayReset ");
    account.WeekTime = monday - seconds(1);
    EXPECT_EQ(Check(), "login NewWeekReset ");
    // A moment 20 hours ahead is left as it is, so the next day begins only when the clock has
    // caught up. Times that are years ahead are treated differently, as the next test shows.
    account.LoginTime = account.WeekTime = now + hours(20);
    EXPECT_EQ(Check(), "") << "a clock that was set back gives no second day";
    EXPECT_EQ(account.LoginTime, now + hours(20));
}

TEST_F(DaysTest, AClockThatWasYearsAheadHoldsNothingUp)
{
    // Uses up the resets of the first start, which would otherwise be heard below.
    Check();
    auto& clock = TimeManager::Instance();
    // About 28 years ahead. Left alone, such a time would keep days, offers and refreshes waiting
    // until then.
    int64_t far = clock.NowInSeconds() + 900'000'000;
    Player& player = service.Player;
    player.Auth->LoginTime = player.Auth->WeekTime = clock.ConvertToDateTime(far);
    int64_t* moments[] = {&player.Heroes->timeRefreshGachaStart, &player.Shop->timeFlashSaleStartDictionary[14],
                          &player.Shop->growPackStartTime[1], &player.Mining->MiningCheckPointTimeDictionary[0]};
    for (auto* moment : moments)
        *moment = far;
    EXPECT_EQ(Check(), "");
    for (auto* moment : moments)
        EXPECT_NEAR(double(*moment), double(clock.NowInSeconds()), 60);

    // Seven days on there is a new day and a new week whatever today is, so both resets come only
    // if the two account times were brought back as well.
    clock.TakeServerTime(7 * Constant::TIME_OF_A_DAY_IN_SECONDS);
    EXPECT_EQ(Check(), "login NewDayReset login NewWeekReset ");
    clock.TakeServerTime(0);
}

TEST_F(DaysTest, AnOfferThatBeganOnAClockFarBehindBeginsAgainOnceItIsRight)
{
    auto& clock = TimeManager::Instance();
    auto& starts = service.Player.Shop->timeFlashSaleStartDictionary;
    // This offer began 900 days ago and the other will seem 400 days old once the clock is right.
    // The older one stays, so age alone can't decide what begins again.
    int64_t longOver = clock.NowInSeconds() - 900 * Constant::TIME_OF_A_DAY_IN_SECONDS;
    clock.TakeServerTime(-400 * Constant::TIME_OF_A_DAY_IN_SECONDS);
    // Has to run while the clock is behind, so that the account has been checked on the wrong time
    // before the offer begins.
    Check();
    starts[14] = clock.NowInSeconds();
    starts[16] = longOver;
    clock.TakeServerTime(0);
    Check();
    EXPECT_NEAR(double(starts[14]), double(clock.NowInSeconds()), 60);
    EXPECT_EQ(starts[16], longOver);
}

TEST_F(DaysTest, ANewDayRestoresWhatIsCountedByTheDay)
{
    Player& player = service.Player;
    // The week counts as begun, so only the day turns and the weekly values can be seen to stay.
    player.Auth->WeekTime = TimeManager::Instance().Time();
    player.BasicInfo->RatUsState = Constant::RATE_US_SKIP;
    player.BasicInfo->resourcesDictionary[800] = player.BasicInfo->resourcesDictionary[900] = 340;
    // Both lists hold the same quest, but they are separate lists, and emptying one leaves the
    // other.
    player.Quest->dailyQuests = player.Quest->weeklyQuests = {std::make_shared<UserQuestData>(1, 5)};
    player.SkillTree->numberAdsLevelUp = player.Heroes->adsUpgradeDaily = player.Map->adsUnlockDaily = 3;
    player.Heroes->isRerollGachaSaleAvailable = false;
    player.Heroes->valueCurrentRemainingWatchAdsRefreshGacha = 1;
    // Starts from 0, so that the 25 and 3 expected below can only come from the reset.
    player.Map->valueCurrentRemainingTreasureChest = player.Map->valueCurrentRemainingWatchAdsReviveWorld = 0;
    player.Challenge->ChallengeItemDictionary[1] = 2;
    player.Shop->shopItemDictionary[5] = player.Shop->shopItemDictionary[16] = 1;
    Check();

    EXPECT_EQ(player.BasicInfo->RatUsState, 0);
    EXPECT_EQ(player.BasicInfo->resourcesDictionary[800], 0);
    EXPECT_EQ(player.BasicInfo->resourcesDictionary[900], 340) << "the week's";
    EXPECT_TRUE(player.Quest->dailyQuests.empty());
    EXPECT_FALSE(player.Quest->weeklyQuests.empty());
    EXPECT_EQ(player.SkillTree->numberAdsLevelUp + player.Heroes->adsUpgradeDaily + player.Map->adsUnlockDaily, 0);
    EXPECT_TRUE(player.Heroes->isRerollGachaSaleAvailable);
    EXPECT_EQ(player.Heroes->valueCurrentRemainingWatchAdsRefreshGacha, 1) << "there is no pub yet";
    EXPECT_EQ(player.Map->valueCurrentRemainingTreasureChest, 25);
    EXPECT_EQ(player.Map->valueCurrentRemainingWatchAdsReviveWorld, 3);
    EXPECT_EQ(player.Challenge->ChallengeItemDictionary[1], 0);
    EXPECT_EQ(player.Shop->shopItemDictionary[5], 1);
    EXPECT_EQ(player.Shop->shopItemDictionary[16], 0);

    // Gives the save loop a turn; the start after it reads the device, not the values still in
    // memory.
    PlayOn();
    EXPECT_EQ(Start().Map->valueCurrentRemainingTreasureChest, 25) << "and it is saved";
}
