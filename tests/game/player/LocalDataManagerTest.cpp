#include "game/core/Messages.h"
#include "game/core/TimeManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"

#include "tests/Play.h"

namespace
{
// A new player, and all messages that the changes of his progress send.
struct LocalDataManagerTest : testing::Test
{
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
        registries.push_back(Messenger::Subscribe<ResourceUpdatedMessage>([this](auto& m) {
            log += fmt::format("{}={}{}, ", ToText(m.ResourceType), m.RemainingResourceValue, m.IsAdd ? "+" : "-");
        }));
        registries.push_back(Messenger::Subscribe<DataUpdatedMessage>([this](auto& m) { log += ToText(m.DataUpdatedType) + ", "; }));
        registries.push_back(Messenger::Subscribe<AddHeroFragmentMessage>([this](auto& m) { log += "new " + m.HeroId + ", "; }));
        registries.push_back(Messenger::Subscribe<FeatureUnlockedMessage>([this](auto& m) { log += ToText(m.FeatureUnlockType) + ", "; }));
    }
    std::string Take() { return std::exchange(log, {}); }
};
}

TEST_F(LocalDataManagerTest, StoresHoldWoodOnlyToTheirLimitButQuestsCountItAll)
{
    data.SetResource(ResourceType::Wood, 0, 900);
    data.UnlockBuilding(BuildingType::StorageFirst);
    data.UnlockBuilding(BuildingType::StorageThird);
    int64_t earned = data.NumberAchiveWood();
    data.AddResource(ResourceType::Wood, ResourceEarnSourceType::Gameplay, 0, 300);
    EXPECT_EQ(Take(), "GatherResource Wood 300, EarnResource Wood 300, Wood=1000+, ");
    EXPECT_EQ(data.NumberAchiveWood() - earned, 100);

    data.AddResource(ResourceData{ResourceType::Wood, 0, 300}, ResourceEarnSourceType::GiftCode);
    EXPECT_EQ(data.GetResource(ResourceType::Wood), 1300);
    data.AddResource(ResourceType::Wood, ResourceEarnSourceType::Gameplay, 0, 50);
    EXPECT_EQ(data.GetResource(ResourceType::Wood), 1300);
    Take();
    data.AddResource(ResourceType::PlayerExp, ResourceEarnSourceType::Gameplay, 0, 5);
    EXPECT_THAT(Take(), testing::StartsWith("GatherResource PlayerExp 5, PlayerExp="));
}

TEST_F(LocalDataManagerTest, SpendingNeedsAWalletEntryAndPricesAreTestedOneByOne)
{
    data.SetResource(ResourceType::Gold, 0, 15);
    ResourceData ten{ResourceType::Gold, 0, 10};
    EXPECT_TRUE(data.EnoughResource(std::vector{ten, ten}));
    data.RemoveResource(ResourceType::Gold, ResourceSpendSourceType::Shop, 0, 10);
    EXPECT_EQ(Take(), "Gold=5-, ");
    data.RemoveResource(ResourceType::KeyCage, ResourceSpendSourceType::SaveHeroGate, 0, 1);
    EXPECT_EQ(data.GetResource(ResourceType::KeyCage), 0);
}

TEST_F(LocalDataManagerTest, TheFifthHeroOpensTheTeamAndFragmentsComeWithTheHero)
{
    size_t owned = data.HeroFragments().size();
    for (int id = 1004; data.HeroFragments().size() < 4; id++)
        data.AddHeroFragmentCount(std::to_string(id), 1, false);
    Take();
    data.AddResource(ResourceType::HeroFragment, ResourceEarnSourceType::Quest, 1023, 3);
    EXPECT_EQ(Take(), "HeroFragment, new 1023, ManagerTeam, ");
    EXPECT_EQ(data.GetNumberFragmentHero("1023"), 3);
    data.RemoveHeroFragmentsCount("1023", 12);
    EXPECT_EQ(data.GetNumberFragmentHero("1023"), 3);
    EXPECT_GE(owned, 1u);
}

TEST_F(LocalDataManagerTest, ASelectedHeroTakesTheFirstFreePlace)
{
    data.SetHeroSlots(2);
    EXPECT_EQ(data.HeroSlots(), 4);
    data.SaveHeroFragments({});
    for (int position : {0, 1, 3})
    {
        auto hero = std::make_shared<UserHeroFragmentData>("h" + std::to_string(position));
        hero->isSelected = true;
        hero->indexPosition = position;
        data.HeroFragments().push_back(hero);
    }
    for (const char* id : {"x", "y"})
        data.HeroFragments().push_back(std::make_shared<UserHeroFragmentData>(id));
    data.SetIndexPositionHeroInTeam("x");
    data.SetIndexPositionHeroInTeam("y");
    EXPECT_EQ(data.HeroFragments()[3]->indexPosition, 2);
    EXPECT_EQ(data.HeroFragments()[4]->indexPosition, 0);
    EXPECT_TRUE(data.IsFullHeroSlot());
}

TEST_F(LocalDataManagerTest, EquipmentGetsANumberAndIsWornOneOfAKind)
{
    EquipmentData helmet(EquipmentType::Helmet, SetEquipmentType::Set1, RarityType::Legend, 5, {StatType::HealthPoint, 40}, {}, EquipmentGrade::Normal);
    data.AddEquipmentData(helmet);
    data.AddEquipmentData(helmet);
    EXPECT_EQ(Take(), "NewEquipmentSlot3, ");
    EXPECT_EQ(helmet.UId, -1);
    auto first = data.GetEquipmentDataByUId(1), second = data.GetEquipmentDataByUId(2);
    ASSERT_TRUE(first && second);
    data.Equipped(first);
    data.Equipped(second);
    EXPECT_FALSE(first->IsEquipped);
    EXPECT_EQ(data.GetEquipmentDataBySlotType(EquipmentType::Helmet), second);
    ASSERT_EQ(data.GetTotalEquipmentStatBuff().size(), 1u);
    EXPECT_EQ(data.GetTotalEquipmentStatBuff()[0].value, 40);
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
    EXPECT_EQ(data.SubtractValueCurrentRemaining(), -1);
    EXPECT_EQ(data.SubtractValueCurrentRemaining(), 25);
    while (data.GetValueCurrentRemainingReviveWorld() > 0)
        data.SubtractValueCurrentRemainingReviveWorld();
    EXPECT_EQ(data.SubtractValueCurrentRemainingReviveWorld(), 3);
}

TEST_F(LocalDataManagerTest, QuestsKeepTheirProgressAsLongAsTheTableHasThem)
{
    data.DailyQuests() = {std::make_shared<UserQuestData>(103, 10), std::make_shared<UserQuestData>(104, 10)};
    data.SetQuestValue(GroupQuestType::DailyQuest, 103, 5'000'000'000);
    std::vector<QuestConfigItem> rows(2);
    rows[0].id = 101;
    rows[1].id = 103;
    data.SyncDailyQuest(rows);
    ASSERT_EQ(data.DailyQuests().size(), 2u);
    EXPECT_EQ(data.GetQuestValue(GroupQuestType::DailyQuest, 103, 20), 5'000'000'000);
    EXPECT_EQ(data.DailyQuests()[1]->required, 20);
    EXPECT_EQ(data.GetQuestValue(GroupQuestType::WeeklyQuest, 103, 20), 0);
}

TEST_F(LocalDataManagerTest, ChallengeTeamsAreKeptByWholeIds)
{
    auto team = [&] { return fmt::format("{}", fmt::join(data.GetHeroIdsOnChallenge(ChallengeType::TowerTrial, 2), "/")); };
    for (const char* id : {"1013", "101", "1013", "1022"})
        data.AddHeroIdOnChallenge(id, ChallengeType::TowerTrial, 2);
    EXPECT_EQ(team(), "1013/101/1022");
    data.RemoveHeroIdOnChallenge("1022", ChallengeType::TowerTrial, 2);
    EXPECT_EQ(team(), "1013/101");
    data.ClearHeroIdOnChallenge(ChallengeType::TowerTrial, 2);
    EXPECT_EQ(team(), "");
    EXPECT_EQ(data.GetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, 1), -1);
    data.SetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, 1);
    EXPECT_EQ(data.GetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, 1), 0);
}

TEST_F(LocalDataManagerTest, TheLevelOnlyRisesAndSettingsSwitchOver)
{
    data.SetPlayerLevel(5);
    EXPECT_EQ(Take(), "PlayerLevel, ");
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
