/*
 * Plays the real game through its scenes, quits, starts it again and compares what the player has
 * before and after. Begin stops at the title, Enter leads on to the valley, SignIn comes after
 * that where a test needs the cloud, and Quit followed by Begin is a restart. Progress is changed
 * by clicks or straight through LocalDataManager and PlayerService, and read back from there after
 * the restart. Scenes and requests end at a time of their own, so the tests wait for what the
 * player would see.
 */
#include "game/config/MiningTables.h"
#include "game/core/ResourceSource.h"
#include "game/core/SceneManager.h"
#include "game/core/TimeManager.h"
#include "game/entities/GameplayVisualController.h"
#include "game/player/AdsManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/ui/SelectLanguageModal.h"
#include "game/ui/ToastManager.h"

#include "tests/game/player/Online.h"

namespace
{
// Plays the whole game from its title on, and again after a restart.
struct Journey : testing::Test, OnlinePlay
{
    LocalDataManager& Player() { return DataManager::Local(); }

    static bool IsShown(std::string_view name)
    {
        // An object that does not exist counts as not shown, so a wait for its disappearance also
        // ends when it has been removed.
        auto* object = World::FindObject(name);
        return object && object->IsActiveInHierarchy();
    }

    void Begin()
    {
        LoadScene("Start");
        ASSERT_TRUE(WaitFor([] { return IsShown("tap_to_start"); }));
    }
    // Goes to the valley; skips the first night if the player has not seen it.
    void Enter()
    {
        Player().UpdatePassTutorialMap();
        Click("tap_to_start");
        ASSERT_TRUE(StandsInTheValley());
    }
    bool StandsInTheValley()
    {
        // The covers are looked for only once the scene is there: && leaves the second wait out if
        // the first fails. Both hold at once if the player already stands in the valley, so a test
        // that loads the same scene again must first see the loading begin.
        return WaitFor([] { return World::Active().name == "WorldMap" && !SceneManager::IsLoadingScene(); }) &&
               WaitFor([] { return !IsShown("loading_cover") && !IsShown("fade"); });
    }

    void SignIn()
    {
        Tap("settings");
        Click("login");
        ASSERT_TRUE(WaitFor([&] { return Player().IsLogon() && !Find("loading").IsActive(); }));
    }

    // Sets every whole number to the largest or smallest value of its field.
    template<class T> static void Exaggerate(T& component, bool isMost)
    {
        std::string text;
        // The component takes the way of a saved file, to text and back, so only the fields that
        // are saved change and the game's own reader decides which numbers fit.
        WriteFields(text, component, Fields::For::Save);
        Json json = ParseJson(text);
        // A std::function, as the lambda calls itself to reach numbers nested in lists and
        // dictionaries. It also refers to the whole document, which is read at each trial.
        std::function<void(Json&)> grow = [&](Json& part)
        {
            if (part.is_structured())
                std::for_each(part.begin(), part.end(), grow);
            if (!part.is_number_integer())
                return;
            Json before = part;
            // The 64-bit limit is tried first. A 32-bit field refuses 9223372036854775807 with a
            // FieldError and then gets 2147483647; a field that refuses both keeps its old number.
            for (int64_t value : {isMost ? INT64_MAX : INT64_MIN, isMost ? int64_t(INT32_MAX) : int64_t(INT32_MIN)})
                try
                {
                    part = value;
                    T grown;
                    ReadFields(json, grown, Fields::For::Save);
                    return;
                }
                catch (const FieldError&)
                {
                    // Without this the refused number would stay in the document and make the
                    // trials of all later fields fail too.
                    part = before;
                }
        };
        grow(json);
        ReadFields(json, component, Fields::For::Save);
    }

    // All saved progress, except what goes on by itself: the time spent in the game, and which portals have been seen.
    static std::vector<std::string> Progress()
    {
        std::vector<std::string> documents;
        Singleton::Of<PlayerService>().Player.ForEach(
            [&](auto& component, auto)
            {
                Json document = Json::parse(SaveLoadService::ToDocument(*component));
                document.erase("online_time");
                // Asking about a portal is enough to add a locked entry, so only the unlocked ones
                // are compared.
                if (auto portals = document.find("teleport_unlocked"); portals != document.end())
                    std::erase_if(portals->get_ref<Json::array_t&>(), [](auto& portal) { return !portal["unlock"]; });
                documents.push_back(document.dump());
            });
        return documents;
    }
};
}

TEST_F(Journey, WhatWasBoughtRightBeforeQuittingIsThere)
{
    Begin();
    Enter();
    Player().SetResource(ResourceType::Gem, 0, 100);
    Seconds(1);
    // No frame runs between these changes and Quit, so they can't rely on a save that comes with
    // time.
    Player().RemoveResource({ResourceType::Gem, 0, 30}, ResourceSpendSourceType::Shop);
    Player().AddResource({ResourceType::Gold, 0, 700}, ResourceEarnSourceType::Shop);
    Quit();

    Begin();
    // Read at the title: the saved progress is loaded before the valley. 100 - 30 leaves 70 gems.
    EXPECT_EQ(Player().GetResource(ResourceType::Gem), 70);
    EXPECT_EQ(Player().GetResource(ResourceType::Gold), 700);
}

TEST_F(Journey, WhatStillFliesToThePlayerIsHis)
{
    Begin();
    Enter();
    Player().SetResource(ResourceType::Gold, 0, 0);
    auto earn = [&]
    {
        auto& visuals = GameplayVisualController::Instance();
        // Handed to both the gold and the experience visual, so one call of earn brings 5 + 5 = 10
        // gold once both have arrived.
        auto own = [&]
        {
            Player().AddResource({ResourceType::Gold, 0, 5}, ResourceEarnSourceType::Gameplay);
            return 5;
        };
        visuals.DisplayRewardVisual({ResourceType::Gold, 0, 5}, {}, own);
        visuals.DisplayExpVisual({ResourceType::PlayerExp, 0, 3}, {}, own);
        EquipmentData helmet(EquipmentType::Helmet, SetEquipmentType::Set1, RarityType::Rare, 5, {}, {},
                             EquipmentGrade::Normal);
        // The callback holds a copy of the helmet, because the local one is gone when earn returns
        // and the visual may arrive later.
        visuals.DisplayRewardEquipmentVisual(helmet, {},
                                             [=]
                                             {
                                                 DataManager::Local().AddEquipmentData(helmet);
                                                 ToastManager::Instance().Show(helmet);
                                             });
    };
    earn();
    // The scene is replaced while the rewards are still on their way; what they carry must be
    // handed over and not lost with them.
    SceneManager::LoadSceneAsync("WorldMap").Forget();
    // WorldMap is already the active scene, so without this wait the next line could be content
    // with the old one.
    ASSERT_TRUE(WaitFor([] { return SceneManager::IsLoadingScene(); }));
    ASSERT_TRUE(StandsInTheValley());
    EXPECT_EQ(Player().GetResource(ResourceType::Gold), 10);
    EXPECT_EQ(Player().EquipmentItems().size(), 1u);

    earn();
    Quit();
    Begin();
    EXPECT_EQ(Player().GetResource(ResourceType::Gold), 20);
    EXPECT_EQ(Player().EquipmentItems().size(), 2u);
}

// This hero was saved by a newer version of the game on another computer.
TEST_F(Journey, AHeroWhomThisVersionLacksIsLeftOutAndKept)
{
    Begin();
    auto& heroes = Singleton::Of<PlayerService>().Player.Heroes;
    auto stranger = std::make_shared<UserHeroFragmentData>("1999");
    stranger->isSelected = stranger->isLeader = true;
    // The stranger comes first and is the selected leader, so leaving him out would leave the team
    // empty unless another hero is chosen in his place.
    heroes->heroFragments.insert(heroes->heroFragments.begin(), stranger);
    heroes->heroFragments[1]->isSelected = false;
    heroes->userGachaHeros.push_back(std::make_shared<UserGachaHeroData>("1999"));
    Singleton::Of<PlayerService>().Player.Equipment->equipmentItems = {
        std::make_shared<EquipmentData>(EquipmentType(77), SetEquipmentType::Set1, RarityType::Rare, 5, EquipmentStat(),
                                        std::vector<SubOpt>(), EquipmentGrade::T1)};
    Enter();
    EXPECT_TRUE(WaitFor([] { return TimeManager::Instance().HasServerTime(); })) << "the valley lives";
    EXPECT_EQ(Player().HeroFragments().size(), 1u);
    EXPECT_EQ(Player().NumberHeroSelected(), 1);
    EXPECT_TRUE(Player().UserGachaHeros().empty());
    EXPECT_TRUE(Player().EquipmentItems().empty());
    Quit();

    Begin();
    // Asked before Enter, which would leave them out again: the save still has the hero and the
    // item.
    EXPECT_TRUE(Player().HasHeroFragment("1999"));
    EXPECT_EQ(Player().EquipmentItems().size(), 1u);
}

// Saved files may hold any number. The checked build also finds sums that overflow.
TEST_F(Journey, NumbersBeyondAllMeasureDoNoHarm)
{
    for (bool isMost : {true, false})
    {
        Begin();
        auto& progress = Singleton::Of<PlayerService>().Player;
        // An empty list or dictionary has no number to exaggerate, so these get entries first. The
        // keys 14 and 1 in the shop are those asked for below.
        for (int32_t id = 0; id < 3; id++)
        {
            progress.Quest->storyQuests.push_back(std::make_shared<UserQuestData>(id, 1));
            progress.Quest->dailyQuests.push_back(std::make_shared<UserQuestData>(id, 1));
            progress.Mining->MiningLevelDictionary[id] = progress.Mining->MiningValueCanClaimDictionary[id] = 1;
            progress.Mining->MiningCheckPointTimeDictionary[id] = progress.BasicInfo->resourcesDictionary[id] = 1;
        }
        progress.Shop->timeFlashSaleStartDictionary[14] = progress.Shop->shopItemDictionary[16] =
            progress.Shop->growPackIndex[1] = 1;
        progress.Map->unlockedBuildings.push_back(BuildingType::Pub);
        progress.Equipment->equipmentItems = {
            std::make_shared<EquipmentData>(EquipmentType::Weapon, SetEquipmentType::Set1, RarityType::Rare, 5,
                                            EquipmentStat{StatType::AttackDamage, 5, StatModifyType::BaseBonus},
                                            std::vector<SubOpt>(1), EquipmentGrade::T1)};
        progress.ForEach([&](auto& component, auto) { Exaggerate(*component, isMost); });
        Enter();
        auto& player = Player();
        // With a wallet at its limits, INT64_MAX + INT64_MAX or INT64_MIN - INT64_MAX does not fit
        // into 64 bits. Nothing is compared here or below: the calls only have to come through.
        player.AddResource({ResourceType::Gold, 0, INT64_MAX}, ResourceEarnSourceType::Quest);
        player.RemoveResource({ResourceType::Gold, 0, INT64_MAX}, ResourceSpendSourceType::Shop);
        player.AddResource({ResourceType::Wood, 0, 1}, ResourceEarnSourceType::Quest);
        player.AddHeroFragmentCount("1001", INT32_MAX, true);
        player.SetIndexPositionHeroInTeam("1001");
        player.AddEquipmentData(EquipmentData());
        for (auto& item : player.EquipmentItems())
            item->Score();
        for (auto mine : AllOf<MiningResourceType>())
        {
            player.UpLevelMining(mine);
            player.AddMiningValueCanClaim(mine, 1);
            player.RemoveMiningValueCanClaim(mine, 1);
        }
        for (auto challenge : AllOf<ChallengeType>())
        {
            player.AddChallengeCountUsedTimes(challenge);
            player.SetLastReachChallengeMilestoneIndex(challenge, 0);
        }
        player.GetFlashSaleRemainingTime(14);
        player.GetRefreshGachaRemainingTime();
        player.SaveMiningCheckPointTime(MiningResourceType::Gold, 1);
        progress.Shop->IncGrowIndex(1);
        Tap("settings");
        Seconds(2);
        Quit();
        // Otherwise the round with the smallest numbers would begin with the save that holds the
        // largest ones.
        LoseDataFolder();
        TakeErrors();
    }
}

TEST_F(Journey, ThePlayersNextComputerGetsAllFromTheCloud)
{
    Begin();
    Enter();
    SignIn();
    // Does not fit into 32 bits, so a number narrowed on its way through the cloud would show in
    // the comparison.
    Player().AddResource({ResourceType::Gold, 0, 5'000'000'000}, ResourceEarnSourceType::Quest);
    Player().AddHeroFragmentCount("1003", 12, true);
    Player().SetIndexPositionHeroInTeam("1003");
    Player().AddCountBuyShopPackageItemById(16);
    Player().SetSelectedLanguage("French");
    Tap("music_switch");
    Click("save");
    ASSERT_TRUE(ShowsToast("save_data_success"));
    auto before = Progress();
    Quit();

    LoseDataFolder();
    Begin();
    Enter();
    EXPECT_FALSE(Player().HasHeroFragment("1003"));
    SignIn();
    Tap("load");
    Click("yes");
    ASSERT_TRUE(WaitFor([] { return SceneManager::IsLoadingScene(); }));
    ASSERT_TRUE(StandsInTheValley());
    EXPECT_GT(Time::Delta(), 0);
    EXPECT_EQ(Progress(), before);
    EXPECT_EQ(Localization::Selected().name, "French");
    Quit();

    // The loaded progress has to be in the local save too, as nobody asks the cloud this time.
    Begin();
    EXPECT_EQ(Progress(), before) << "and keeps it";
}

TEST_F(Journey, ALanguageAndAGiftAreThereTheNextTime)
{
    Begin();
    Enter();
    SignIn();
    Tap("language_choice");
    Click(World::FindAll<LanguageElement>()[1]->Object().Get<RectTransform>()->WorldBox().Centre());
    Seconds(0.5f);
    Tap("gift_code");
    Click("code");
    Type("nightwatch");
    int64_t tickets = Player().GetResource(ResourceType::TicketRefresh);
    Click("yes");
    ASSERT_TRUE(ShowsToast("gift_code_success"));
    Quit();

    Begin();
    EXPECT_EQ(Localization::Selected().name, "French");
    EXPECT_EQ(Player().GetResource(ResourceType::TicketRefresh), tickets + 3);
    EXPECT_TRUE(Player().IsLogon());
}

TEST_F(Journey, AnAdvertisementRewardsOnlyWhoWatchesItToItsEnd)
{
    Begin();
    Enter();
    Tap("settings");
    std::string outcome;
    auto watch = [&]
    {
        outcome = "";
        AdsManager::Instance().ShowRewardAds(
            "map_fog", EarnSource::AdsMapFog, "", [&] { outcome += "rewarded"; }, [&] { outcome += "failed"; });
        // Returns with the advertisement two seconds in, too early for the reward, which comes
        // between the second and the sixth second.
        Seconds(2);
    };
    watch();
    Press(Key::Escape);
    // Together with the two seconds of watch this is longer than the whole advertisement, so a
    // reward that is merely late would show.
    Seconds(6);
    EXPECT_FALSE(IsShown("sponsor_card"));
    EXPECT_EQ(outcome, "") << "left early";
    EXPECT_TRUE(IsShown("music_switch")) << "the window that asked for it is still there";

    watch();
    EXPECT_EQ(outcome, "");
    Seconds(4);
    EXPECT_EQ(outcome, "rewarded");

    watch();
    SceneManager::LoadSceneAsync("WorldMap").Forget();
    ASSERT_TRUE(WaitFor([] { return SceneManager::IsLoadingScene(); }));
    ASSERT_TRUE(StandsInTheValley());
    EXPECT_FALSE(IsShown("sponsor_card"));
    EXPECT_GT(Time::Delta(), 0) << "the game goes on without it";

    watch();
    Quit();  // fails the test if the log has an error
}
