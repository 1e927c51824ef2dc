/*
 * Checks the rules by which the player's progress changes: how much of a reward a full store
 * takes, how heroes find places in the team, and when allowances, mines, portals and quests begin
 * anew or keep their state. SetUp loads a new player and then subscribes to five kinds of
 * messages, so the log holds just what the test's own calls cause. Take returns the log and
 * empties it, so an expectation covers only the calls since the last Take. The test of analytics
 * builds a game with online services instead, because it puts its listener in their place.
 */
#include "game/player/LocalDataManager.h"
#include "game/config/MiningTables.h"
#include "game/config/PlayerTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameStateMessages.h"
#include "game/core/ResourceSource.h"
#include "game/core/TimeManager.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroMessages.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletMessages.h"

#include "tests/game/player/Online.h"

namespace
{
// A new player, and a log of the messages that changes of his progress send.
struct LocalDataManagerTest : testing::Test
{
    // Declared first, so the game exists before the data is looked up and outlives the
    // subscriptions, which end before the log they write to.
    Play play;
    LocalDataManager& data = DataManager::Local();
    std::string log;
    std::vector<MessageRegistry> registries;

    void SetUp() override
    {
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
        registries.push_back(Messenger::Subscribe<GameActionNotifiedMessage>(
            [this](auto& m) { log += fmt::format("{} {} {}, ", ToText(m.GameActionType), m.TargetId, m.Value); }));
        registries.push_back(Messenger::Subscribe<ResourceUpdatedMessage>(
            [this](auto& m)
            {
                // A change reads like "Wood=1000+, ": the new amount, then + for earned or - for
                // spent. Each entry ends with a comma and a space, the last one too.
                log += fmt::format("{}={}{}, ", ToText(m.ResourceType), m.RemainingResourceValue, m.IsAdd ? "+" : "-");
            }));
        registries.push_back(Messenger::Subscribe<GameStateChangedMessage>(
            [this](auto& m) { log += ToText(m.GameStateEventType) + ", "; }));
        registries.push_back(
            Messenger::Subscribe<AddHeroFragmentMessage>([this](auto& m) { log += "new " + m.HeroId + ", "; }));
        registries.push_back(Messenger::Subscribe<FeatureUnlockedMessage>(
            [this](auto& m) { log += ToText(m.FeatureUnlockType) + ", "; }));
    }
    std::string Take() { return std::exchange(log, {}); }
};
}

TEST_F(LocalDataManagerTest, StoresHoldWoodOnlyToTheirLimitButQuestsCountItAll)
{
    data.SetResource(ResourceType::Wood, 0, 900);
    data.UnlockBuilding(BuildingType::StorageFirst);
    data.UnlockBuilding(BuildingType::StorageThird);
    int64_t earned = data.NumberAchievedWood();
    // The two storages make the limit 1000. Of the 300 wood only 100 fit on top of 900, but the
    // messages for quests tell all 300, while NumberAchievedWood counts the 100 that arrived.
    data.AddResource({ResourceType::Wood, 0, 300}, ResourceEarnSourceType::Gameplay);
    EXPECT_EQ(Take(), "GatherResource Wood 300, EarnResource Wood 300, Wood=1000+, ");
    EXPECT_EQ(data.NumberAchievedWood() - earned, 100);

    // A gift code may go over the limit: 1000 + 300 = 1300. What is gathered afterwards adds
    // nothing, yet takes nothing away either.
    data.AddResource(ResourceData{ResourceType::Wood, 0, 300}, ResourceEarnSourceType::GiftCode);
    EXPECT_EQ(data.GetResource(ResourceType::Wood), 1300);
    data.AddResource({ResourceType::Wood, 0, 50}, ResourceEarnSourceType::Gameplay);
    EXPECT_EQ(data.GetResource(ResourceType::Wood), 1300);
    Take();
    data.AddResource({ResourceType::PlayerExp, 0, 5}, ResourceEarnSourceType::Gameplay);
    EXPECT_THAT(Take(), testing::StartsWith("GatherResource PlayerExp 5, PlayerExp="));
}

TEST_F(LocalDataManagerTest, FewThingsFillTheStoresAboveTheirLimit)
{
    using enum ResourceEarnSourceType;
    int64_t full = data.GetResourceCapacity();
    for (auto source : AllOf<ResourceEarnSourceType>())
    {
        SCOPED_TRACE(ToText(source));
        // These five sources ignore the limit. A new source in the enum is tested as a limited one
        // until it is added here.
        bool isUnlimited = std::ranges::count(std::array{Shop, Cheat, TreasureChestAds, GiftCode, GrowPack}, source);
        data.SetResource(ResourceType::Food, 0, full - 10);
        // The result tells what arrived, not what was offered: 10 of 60 from a limited source,
        // starting 10 below the limit.
        int64_t arrived = data.AddResource({ResourceType::Food, 0, 60}, source).resourceNumber;
        EXPECT_EQ(arrived, isUnlimited ? 60 : 10);
        EXPECT_EQ(data.GetResource(ResourceType::Food), full - 10 + arrived);
    }
    data.SetResource(ResourceType::Food, 0, full + 100);
    // A store 100 above its limit has -100 free, which must count as 0.
    EXPECT_EQ(data.AmountThatArrives({ResourceType::Food, 0, 5}, Gameplay), 0) << "and nothing goes";
}

TEST(WalletAnalytics, HearOfCommonResourcesOnlyWhenTheyAreTold)
{
    struct Listener : Analytics
    {
        std::string heard;
        void SetCollectionEnabled(bool) override {}
        void SetSessionTimeout(int32_t) override {}
        void SetUserId(const std::string&) override {}
        void SetUserProperty(const std::string&, const std::string&) override {}
        void LogEvent(const std::string& name, const Parameters& parameters) override
        {
            heard = name;
            // Joins the values without their names, so the order of the parameters counts; the
            // last two are the amount that arrived or was spent and the new balance.
            for (auto& [key, value] : parameters)
                heard += std::visit([](auto& v) { return fmt::format(" {}", v); }, value);
        }
    };
    Online online;
    auto& data = DataManager::Local();
    Singleton::Of<PlayerService>().Init();
    Singleton::Of<PlayerService>().LoadPlayerFromLocal();
    data.SetResource(ResourceType::Wood, 0, 490);
    auto* listener = new Listener;
    OnlineServices::Instance().analytics.reset(listener);

    struct Case
    {
        ResourceType type;
        int32_t id;
        int64_t value;
        bool isShowCommon;
        const char* heard;
    };
    // The cases build on each other: the untold 4 wood raise 490 to 494, so of the next 40 only 6
    // arrive at the limit of 500.
    for (auto& c : std::initializer_list<Case>{
             {ResourceType::Wood, 0, 4, false, ""},
             {ResourceType::Wood, 0, 40, true, "earn_resource Wood wood 0 Gameplay q7 6 500"},
             {ResourceType::PlayerExp, 0, 5, false, ""},
             {ResourceType::RedCrystal, 0, 5, false, "earn_resource RedCrystal red_crystal 0 Gameplay q7 5 5"},
             {ResourceType::HeroFragment, 1023, 3, false,
              "earn_resource HeroFragment hero_fragment 1023 Gameplay q7 3 3"},
             {ResourceType::Equipment, 0, 2, false, "earn_resource Equipment equipment 0 Gameplay q7 2 0"}})
    {
        listener->heard = "";
        data.AddResource({c.type, c.id, c.value}, ResourceEarnSourceType::Gameplay, false, "q7", c.isShowCommon);
        EXPECT_EQ(listener->heard, c.heard);
    }
    data.RemoveResource({ResourceType::Gem, 0, 10}, ResourceSpendSourceType::ReviceModal, "free");
    EXPECT_EQ(listener->heard, "spend_resource Gem gem 0 ReviceModal free 10 0");
    EXPECT_EQ(data.NumberSpentGem(), 10);
}

TEST_F(LocalDataManagerTest, SpendingNeedsAWalletEntryAndPricesAreTestedOneByOne)
{
    data.SetResource(ResourceType::Gold, 0, 15);
    ResourceData ten{ResourceType::Gold, 0, 10};
    // Each price is compared with the whole 15 gold by itself, so two tens pass although they cost
    // 20 together.
    EXPECT_TRUE(data.EnoughResource(std::vector{ten, ten}));
    data.RemoveResource({ResourceType::Gold, 0, 10}, ResourceSpendSourceType::Shop);
    EXPECT_EQ(Take(), "Gold=5-, ");
    data.RemoveResource({ResourceType::KeyCage, 0, 1}, ResourceSpendSourceType::SaveHeroGate);
    EXPECT_EQ(data.GetResource(ResourceType::KeyCage), 0);
}

// An error in a window that listens must not cost the player what he has paid for.
TEST_F(LocalDataManagerTest, AFailingListenerStopsNoPurchase)
{
    auto clumsyCounter = Messenger::Subscribe<ResourceUpdatedMessage>([](auto&) { throw std::runtime_error("oops"); });
    auto clumsyQuest = Messenger::Subscribe<GameActionNotifiedMessage>([](auto&) { throw std::runtime_error("oops"); });
    data.SetResource(ResourceType::Gem, 0, 100);
    int64_t gold = data.GetResource(ResourceType::Gold);
    // The listeners throw while these two calls run; the calls must still return normally and
    // change both balances.
    data.RemoveResource({ResourceType::Gem, 0, 30}, ResourceSpendSourceType::Shop);
    data.AddResource({ResourceType::Gold, 0, 700}, ResourceEarnSourceType::Shop);
    EXPECT_EQ(data.GetResource(ResourceType::Gem), 70);
    EXPECT_EQ(data.GetResource(ResourceType::Gold), gold + 700);
    EXPECT_EQ(play.TakeErrors().size(), 2u) << "each is told once";
}

TEST_F(LocalDataManagerTest, TheFifthHeroOpensTheTeamAndFragmentsComeWithTheHero)
{
    size_t owned = data.HeroFragments().size();
    for (int id = 1004; data.HeroFragments().size() < 4; id++)
        data.AddHeroFragmentCount(std::to_string(id), 1, false);
    Take();
    data.AddResource({ResourceType::HeroFragment, 1023, 3}, ResourceEarnSourceType::Quest);
    EXPECT_EQ(Take(), "new 1023, ManagerTeam, ");
    EXPECT_EQ(data.GetNumberFragmentHero("1023"), 3);
    // Taking 12 from 3 is refused as a whole instead of leaving 0.
    data.RemoveHeroFragmentsCount("1023", 12);
    EXPECT_EQ(data.GetNumberFragmentHero("1023"), 3);
    // Fragments are counted in 32 bits, so five billion stop at 2147483647 instead of wrapping
    // around.
    data.AddResource({ResourceType::HeroFragment, 1023, 5'000'000'000}, ResourceEarnSourceType::GiftCode);
    EXPECT_EQ(data.GetNumberFragmentHero("1023"), INT32_MAX);
    EXPECT_GE(owned, 1u);
}

TEST_F(LocalDataManagerTest, ASelectedHeroTakesTheFirstFreePlace)
{
    data.SetHeroSlots(2);
    EXPECT_EQ(data.HeroSlots(), 4);
    data.SaveHeroFragments({});
    // Place 2 stays free between taken ones, so the search must look for a gap and not just count
    // the heroes.
    for (int position : {0, 1, 3})
    {
        auto hero = std::make_shared<UserHeroFragmentData>("h" + std::to_string(position));
        hero->isSelected = true;
        hero->indexPosition = position;
        data.HeroFragments().push_back(hero);
    }
    for (const char* id : {"x", "y"})
        data.HeroFragments().push_back(std::make_shared<UserHeroFragmentData>(id));
    data.SetIndexPositionHeroInTeam("h0");
    EXPECT_EQ(data.HeroFragments()[0]->indexPosition, 0) << "who has the first one keeps it";
    data.SetIndexPositionHeroInTeam("x");
    // The team is full now. y ends with 0, the place of h0, so indexPosition alone does not tell
    // whether a hero stands in the team.
    data.SetIndexPositionHeroInTeam("y");
    EXPECT_EQ(data.HeroFragments()[3]->indexPosition, 2);
    EXPECT_EQ(data.HeroFragments()[4]->indexPosition, 0);
    EXPECT_TRUE(data.IsFullHeroSlot());
}

TEST_F(LocalDataManagerTest, EquipmentGetsANumberAndIsWornOneOfAKind)
{
    EquipmentData helmet(EquipmentType::Helmet, SetEquipmentType::Set1, RarityType::Legend, 5,
                         {StatType::HealthPoint, 40}, {}, EquipmentGrade::Normal);
    // The player's list gets copies of its own, numbered 1 and 2, while the helmet here keeps its
    // -1.
    data.AddEquipmentData(helmet);
    data.AddEquipmentData(helmet);
    EXPECT_TRUE(data.ContainEquipmentSlotNoti(EquipmentType::Helmet));
    EXPECT_EQ(helmet.UId, -1);
    auto first = data.GetEquipmentDataByUId(1), second = data.GetEquipmentDataByUId(2);
    ASSERT_TRUE(first && second);
    data.Equipped(first);
    data.Equipped(second);
    EXPECT_FALSE(first->IsEquipped);
    EXPECT_EQ(data.GetEquipmentDataBySlotType(EquipmentType::Helmet), second);
    ASSERT_EQ(data.GetTotalEquipmentStatBuff().size(), 1u);
    EXPECT_EQ(data.GetTotalEquipmentStatBuff()[0].value, 40);
    // The helmet here still has the number -1 and matches no stored item, so the first one goes on
    // waiting to be identified.
    data.IdentifyEquipment(helmet);
    EXPECT_TRUE(first->IsNeedIdentify);
    data.RemoveEquipmentData(data.EquipmentItems());
    EXPECT_TRUE(data.EquipmentItems().empty());
}

TEST_F(LocalDataManagerTest, AllowancesBeginAnewWhenTheyAreUsedUp)
{
    while (data.GetValueCurrentRemaining() > 1)
        data.SubtractValueCurrentRemaining();
    EXPECT_EQ(data.SubtractValueCurrentRemaining(), 0);
    EXPECT_FALSE(data.CanSpawnChest());
    // 0 is not yet the end: this counter goes on to -1 and only the next call starts again at 25.
    // The revive counter below starts again at 3 directly after 0.
    EXPECT_EQ(data.SubtractValueCurrentRemaining(), -1);
    EXPECT_EQ(data.SubtractValueCurrentRemaining(), 25);
    while (data.GetValueCurrentRemainingReviveWorld() > 0)
        data.SubtractValueCurrentRemainingReviveWorld();
    EXPECT_EQ(data.SubtractValueCurrentRemainingReviveWorld(), 3);
}

TEST_F(LocalDataManagerTest, AMineExistsOnceItIsAskedFor)
{
    auto gold = MiningResourceType::Gold;
    // Nobody has asked for the mine yet, so these two calls find nothing to change. Reading the
    // level creates it with 0, and from then on the level rises.
    data.UpLevelMining(gold);
    data.RemoveMiningValueCanClaim(gold, 5);
    EXPECT_EQ(data.GetCurrentMiningLevel(gold), 0);
    data.UpLevelMining(gold);
    EXPECT_EQ(data.GetCurrentMiningLevel(gold), 1);
    data.AddMiningValueCanClaim(gold, 30);
    data.RemoveMiningValueCanClaim(gold, 50);
    EXPECT_EQ(data.GetMiningValueCanClaim(gold), 0);

    int64_t now = TimeManager::Instance().NowInSeconds();
    EXPECT_GE(data.GetMiningCheckPointTime(gold), now);
    EXPECT_FALSE(data.IsMiningStarted(gold));
    data.SaveMiningCheckPointTime(gold, 100);
    EXPECT_TRUE(data.IsMiningStarted(gold));
    EXPECT_LT(data.GetMiningCheckPointTime(gold), now - 90);
}

TEST_F(LocalDataManagerTest, TheMapOpensWithTheSecondPortal)
{
    EXPECT_FALSE(data.HasUnlockedFirstTeleportationPortal()) << "the village's own does not count";
    // Asking about an unknown portal adds it in the locked state, hence two portals but no second
    // unlocked one.
    EXPECT_FALSE(data.GetStateTeleportationPortal("3_1"));
    EXPECT_EQ(data.TeleportationPortals().size(), 2u);
    EXPECT_FALSE(data.HasUnlockedFirstTeleportationPortal());
    data.SetTeleportationPortalUnlocked("3_1");
    EXPECT_TRUE(data.HasUnlockedFirstTeleportationPortal());
}

TEST_F(LocalDataManagerTest, QuestsKeepTheirProgressAsLongAsTheTableHasThem)
{
    data.DailyQuests() = {std::make_shared<UserQuestData>(103, 10), std::make_shared<UserQuestData>(104, 10)};
    data.SetQuestValue(GroupQuestType::DailyQuest, 103, 5'000'000'000);
    std::vector<QuestConfigItem> rows(2);
    rows[0].id = 101;
    rows[1].id = 103;
    // The table decides what remains and in which order: 101 is new, 103 keeps its progress and
    // 104, which has no row, goes.
    data.SyncDailyQuest(rows);
    ASSERT_EQ(data.DailyQuests().size(), 2u);
    // The 20 passed here also replaces the quest's required 10, which the next check relies on.
    EXPECT_EQ(data.GetQuestValue(GroupQuestType::DailyQuest, 103, 20), 5'000'000'000);
    EXPECT_EQ(data.DailyQuests()[1]->required, 20);
    EXPECT_EQ(data.GetQuestValue(GroupQuestType::WeeklyQuest, 103, 20), 0);
}

TEST_F(LocalDataManagerTest, ChallengeTeamsAreKeptByWholeIds)
{
    auto team = [&]
    { return fmt::format("{}", fmt::join(data.GetHeroIdsOnChallenge(ChallengeType::TowerTrial, 2), "/")); };
    // 101 is the beginning of 1013, so a search in the joined text would wrongly find it there.
    // The second 1013 changes nothing.
    for (const char* id : {"1013", "101", "1013", "1022"})
        data.AddHeroIdOnChallenge(id, ChallengeType::TowerTrial, 2);
    EXPECT_EQ(team(), "1013/101/1022");
    data.RemoveHeroIdOnChallenge("1022", ChallengeType::TowerTrial, 2);
    EXPECT_EQ(team(), "1013/101");
    data.ClearHeroIdOnChallenge(ChallengeType::TowerTrial, 2);
    EXPECT_EQ(team(), "");
    EXPECT_EQ(data.GetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, 1), -1);
    // The 1 is the same argument as the getter's and not the new index, which moves from -1,
    // nothing reached, to 0.
    data.SetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, 1);
    EXPECT_EQ(data.GetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, 1), 0);
}

TEST_F(LocalDataManagerTest, TheLevelOnlyRisesAndSettingsSwitchOver)
{
    data.SetPlayerLevel(5);
    EXPECT_EQ(Take(), "PlayerLevelChanged, ");
    // A lower level is dropped without a message.
    data.SetPlayerLevel(4);
    EXPECT_EQ(Take(), "");
    bool music = data.HasEnableMusic();
    data.SetEnableMusic();
    EXPECT_NE(data.HasEnableMusic(), music);
    EXPECT_FALSE(data.SelectedLanguage().empty());
    EXPECT_FALSE(data.IsLogon());
    EXPECT_FALSE(data.HasOutBasePortalGate());
    data.SaveOutBasePortalGatePosition({3, 4});
    EXPECT_TRUE(data.HasOutBasePortalGate());
}
