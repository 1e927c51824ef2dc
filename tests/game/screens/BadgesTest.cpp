/*
 * Hangs notification markers into a running scene, changes the player's data and reads whether the
 * marker lights up or goes dark. Badge writes the object's text, Tells lets time pass and reads
 * the marker, and Earn and Times supply the changes in between. The first test leaves its badges
 * in the scene, because the part about the new day reads the same objects again.
 */
#include "game/config/PlayerTables.h"
#include "game/core/ChallengeType.h"
#include "game/core/ResourceSource.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroesData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/QuestsData.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/screens/NotificationIcon.h"
#include "game/screens/heroes/HeroUpgrade.h"

#include "tests/game/screens/shop/ShopTest.h"

namespace
{
// The type is both the object's name and the icon's notification type, so Tells can find a badge
// by the string that it watches.
std::string Badge(std::string_view type)
{
    return fmt::format("object {0}\n    NotificationIcon marker=marker notificationTypes=({0})\n    object marker\n",
                       type);
}

struct BadgesTest : ShopTest
{
    Subjects<ChallengesData, HeroesData, QuestsData, ShopData, WalletData> player;

    // The 0.3 seconds give the icon time to take in the last change before its marker is read.
    bool Tells(const char* type)
    {
        play.Seconds(0.3f);
        return play.Find(type).Find("marker")->IsActive();
    }
    // Both arguments are captured by copy, since the returned function runs after this call has
    // ended.
    static std::function<void()> Times(int times, std::function<void()> action)
    {
        return [=]
        {
            for (int i = 0; i < times; i++)
                action();
        };
    }
    void Earn(ResourceType type, int64_t number)
    {
        player.AddResource({type, 0, number}, ResourceEarnSourceType::Gameplay);
    }
};
}

TEST_F(BadgesTest, TheyTellOfWhatCanBeDoneNowAndGoWithIt)
{
    service.Player.BasicInfo->playerLevel = 10;
    Fetch({{"battle_pass", Season(-std::chrono::hours(1), std::chrono::hours(1), 3)}});
    player.SetDailyQuestMilestones({std::make_shared<UserQuestMilestoneData>(1)});
    struct Row
    {
        const char* type;
        std::function<void()> comes, isDone;
    };
    // An empty `comes` means that the badge must be lit from the start. The first entry names Row
    // so that the element type of the braced list can be deduced.
    for (auto& [type, comes, isDone] :
         {Row{"DailyQuest", {}, [&] { player.SetQuestHasClaimed(GroupQuestType::DailyQuest, 1); }},
          {"DailyQuestMileStone", [&] { Earn(ResourceType::DailyQuestExp, 20); },
           [&]
           {
               player.DailyQuestMilestones().front()->hasClaimed = true;
               player.Save();
           }},
          {"BattlePass", [&] { Earn(ResourceType::BattlePassExp, 100); },
           [&]
           {
               service.Player.BattlePass->FreeReceived = {1};
               player.Save();
           }},
          {"ShopAdsFree", {}, Times(4, [&] { player.AddCountBuyShopPackageItemById(16); })},
          {"GoldenChallenge", {}, Times(3, [&] { player.AddChallengeCountUsedTimes(ChallengeType::Golden); })},
          {"DungeonScroll", [&] { Earn(ResourceType::LavaLakeScrollRare, 1); },
           [&] { player.RemoveResource({ResourceType::LavaLakeScrollRare, 0, 1}, ResourceSpendSourceType::Shop); }}})
    {
        play.Add(Badge(type));
        if (comes)
        {
            EXPECT_FALSE(Tells(type)) << type;
            comes();
        }
        EXPECT_TRUE(Tells(type)) << type;
        isDone();
        EXPECT_FALSE(Tells(type)) << type;
    }

    // With the login a day back, the daily reset takes effect and three of the badges put out
    // above light up again.
    service.Player.Auth->LoginTime -= std::chrono::days(1);
    service.CheckResetDaily();
    for (const char* type : {"DailyQuest", "ShopAdsFree", "GoldenChallenge"})
        EXPECT_TRUE(Tells(type)) << type << " comes with the new day";
    EXPECT_FALSE(Tells("DailyQuestMileStone"));
}

TEST_F(BadgesTest, TheHeroesOneComesWithWhateverPaysForALevel)
{
    service.Player.BasicInfo->playerLevel = 70;
    auto& hero = *player.HeroFragments().front();
    // Fragments are plentiful, so the currency alone decides whether the badge is lit.
    hero.fragmentsCount = 1000;
    play.Add(Badge("CanUpgradeHero"));
    std::set<ResourceType> kinds;
    for (auto& row : DataManager::Config().Loaded<ResourceUpgradeHeroConfig>()->items)
    {
        auto price = HeroUpgrade::CostOf(row);
        // Level 1 is tested first, so its price is not noted as seen. Otherwise the first row for
        // a currency is tried and later ones are skipped.
        if (row.level == 1 || !kinds.insert(price.resourceType).second)
            continue;
        // The hero stands one level below the row: for the row of level 5 he is at 4.
        hero.level = row.level - 1;
        player.SetResource(price.resourceType, 0, 0);
        EXPECT_FALSE(Tells("CanUpgradeHero")) << row.level;
        Earn(price.resourceType, 5000);
        EXPECT_TRUE(Tells("CanUpgradeHero")) << ToText(price.resourceType) << " pays for level " << row.level;
        player.SetResource(price.resourceType, 0, 0);
    }
    // Guards against a table with a single currency, where the loop would prove little.
    EXPECT_GT(kinds.size(), 1u);
}
