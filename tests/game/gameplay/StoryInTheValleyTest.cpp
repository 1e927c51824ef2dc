/*
 * Plays the world map in simulated time and reads the story's tables to check that quests can be
 * done, that their markers lead to a usable place, and that camps, bosses and revival behave. A
 * Valley or TeamPlay sets up the game; code given to Valley's constructor prepares saved progress,
 * chiefly lifted fogs and the quest reached. The tests then move the team, fell enemies, publish
 * messages or click, let seconds pass, and compare what QuestPointer, EntitiesManager or the
 * progress report. Progress is shared state, so the order of setup, reward and waiting matters: a
 * quest prepared by TellNearlyUpTo begins after TakeReward, one prepared by TellUpTo is already
 * running.
 */
#include "engine/app/Time.h"
#include "engine/interface/RectTransform.h"
#include "game/config/BuildingType.h"
#include "game/config/PlayerTables.h"
#include "game/config/ShopTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/MapArea.h"
#include "game/gameplay/MapRestStation.h"
#include "game/gameplay/MapZone.h"
#include "game/gameplay/QuestPointer.h"
#include "game/gameplay/gates/ChestGate.h"
#include "game/gameplay/gates/TeleportGate.h"
#include "game/player/FeatureMessages.h"
#include "game/player/LocalDataManager.h"
#include "game/quests/QuestManager.h"
#include "game/screens/map/NavigationImage.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"
#include "tests/game/gameplay/TeamPlay.h"
#include "tests/game/gameplay/Valley.h"

// Whatever the player did before, the things that a quest asks for must exist, and the quest must lead to them.
namespace
{
using enum GameActionType;

// Map positions in world units. The wood lies behind fog 2_1_1, so a test lifts that fog before it
// sends the team there.
constexpr Vec2 VILLAGE{54, 54}, WOOD{90, 54};

// Fetched anew at each call, so the helpers work both in a setup lambda and later while the map is
// running.
LocalDataManager& Progress()
{
    return DataManager::Local();
}

// Changes the saved progress directly, without paying and without a quest. It serves before the
// map is played as well as in the middle of a test.
void Lift(std::initializer_list<const char*> fogs)
{
    for (const char* fog : fogs)
        Progress().UnlockFog(fog);
}

// This quest begins when the reward of the one before is taken.
void TellNearlyUpTo(int32_t quest)
{
    // Leaves the story one click short of the wanted quest. For a quest with id 12, quest 11 is
    // recorded with one step of progress and marked completed, but its reward still waits;
    // TakeReward then starts 12. A test that wants the quest running from the start calls TellUpTo
    // instead.
    TellUpTo(quest - 1);
    Progress().AddStoryQuest(quest - 1, 1);
    Progress().SetQuestHasCompleted(GroupQuestType::StoryQuest, quest - 1);
}

// Where the story's first quest of that kind for that target leads.
Vec2 PlaceFor(GameActionType kind, std::string_view target = "")
{
    // The table must hold a quest of this kind for this target, because the row found is
    // dereferenced unchecked. The player need not have reached that quest. A zero vector as the
    // answer means that there is no place to lead to.
    return QuestPointer::GetQuestPosition(*DataManager::Config().Find<StoryQuestConfig>(QuestFor(kind, target)));
}

// Works on a copy of the manager's list, so erasing here takes nobody out of the game. The shared
// pointers keep the models alive for the caller even after they are felled. An enemy at exactly
// the given distance is still included.
std::vector<std::shared_ptr<EnemyModel>> Near(Vec2 place, float distance, std::string_view id)
{
    auto enemies = EntitiesManager::Instance().EnemyModels();
    std::erase_if(enemies,
                  [&](auto& enemy) { return enemy->entityId != id || Distance(enemy->position, place) > distance; });
    return enemies;
}

// Waits first, because the quest's card shows for a moment that it is done.
void TakeReward(Valley& valley)
{
    // The second after the click lets the next quest begin and provide what it needs. In all three
    // seconds of game time pass, which tests with a time limit have to reckon with.
    valley.Seconds(2);
    valley.Click("story_quest");
    valley.Seconds(1);
}

// The view moves first, then the leading hero, and the short wait lets the map react before the
// caller looks for enemies or chests. There must be a living hero, since the first one is taken
// without a check.
void PutTeamAt(Valley& valley, Vec2 place)
{
    valley.LookAt(place);
    EntitiesManager::Instance().Heroes().front()->PlaceAt(place);
    valley.Seconds(0.7f);
}
}

// The story wants three of them.
TEST(StoryInTheValley, TheWraithsOfTheVillageComeBackUntilTheStatueShines)
{
    // The same fight is played twice in separate valleys: first with the statue dark, so the
    // village's wraiths return, then with it lit while they are down, so they must stay away.
    for (bool shines : {false, true})
    {
        Valley valley(
            []
            {
                Lift({"1_2_1"});
                TellNearlyUpTo(QuestFor(KillEnemy, "2012"));
            });
        PutTeamAt(valley, {54, 47});
        // DeductHp takes a share of the full health, so 1 fells an enemy at once and 0.5 would
        // leave it half alive.
        for (auto& wraith : Near(VILLAGE, 20, "2012"))
            wraith->DeductHp(1);
        if (shines)
        {
            // The map is already running, so saving the building is not enough: the message tells
            // the listeners that it now stands. Tests that unlock it during setup publish nothing.
            Progress().UnlockBuilding(BuildingType::GuardianStatue);
            Messenger::Publish(FeatureUnlockedMessage{FeatureUnlockedType::BaseMainBuilding});
        }
        valley.Seconds(1);
        // One second after the fall the two cases differ. Without the statue the marker stays at
        // the empty spot where wraiths will return; with it, the marker must already point at
        // living ones elsewhere.
        EXPECT_EQ(Near(PlaceFor(KillEnemy, "2012"), 8, "2012").empty(), !shines)
            << "it waits for those who are soon back";
        // Long enough for the felled wraiths to return if they are going to. The village then
        // holds four again or none, and in both cases the quest must lead to a living one.
        valley.Seconds(65);
        EXPECT_EQ(Near(VILLAGE, 20, "2012").size(), shines ? 0u : 4u);
        EXPECT_FALSE(Near(PlaceFor(KillEnemy, "2012"), 8, "2012").empty()) << "where it leads, shines: " << shines;
    }
}

// Most trees are only decoration.
TEST(StoryInTheValley, AQuestForWoodLeadsToTreesThatGiveIt)
{
    TeamPlay play("WorldMap", 1);
    // These are totals in the store, not gains, so the second round succeeds only if another tree
    // gives wood as well.
    for (int64_t wood : {6, 12})
    {
        Vec2 tree = PlaceFor(GatherResource, "Wood");
        ASSERT_NE(tree, Vec2{});
        // He is set down just left of the trunk, and the short push to the right turns him towards
        // it. After the release he stands still and has to fell it without further steering.
        play.PutAt(tree - Vec2{1.2f, 0});
        play.Steer(0, 0.1f);
        play.Release();
        EXPECT_TRUE(play.Until([&] { return Progress().GetResource(ResourceType::Wood) >= wood; }, 20));
        // The marker must move on as soon as the tree is down, otherwise the second round would
        // walk back to a stump.
        EXPECT_NE(PlaceFor(GatherResource, "Wood"), tree) << "it is felled";
    }
}

// From the beach to one end of the valley, and from there to another.
TEST(StoryInTheValley, WhoWalksWhereTheArrowPointsArrives)
{
    constexpr Vec2 KEEP{54, 126}, FROST{18, 126}, THUMB{300, 300};
    Valley valley(
        []
        {
            // Lifts every fog that some story quest names, so the whole route of the story is open
            // and only the arrow's directions are tested.
            auto story = Assets::Get<StoryQuestConfig>(TableAddress<StoryQuestConfig>());
            for (auto& quest : story->items)
                if (quest.questType == UnlockMapFog)
                    Progress().UnlockFog(quest.targetId);
        });
    for (auto* zone : World::FindAll<MapZone>(true))
        if (zone->confinedAreaType == ConfinedAreaType::Enemy || zone->confinedAreaType == ConfinedAreaType::Boss)
            zone->sections.clear();  // nobody there stops him
    auto& arrow = valley.Get<StoryQuestNavigation>();
    // The thumb goes down once and stays down for both legs. Later events merely move it, as a
    // player would who never lets go of the stick.
    Input::Push({Input::Event::Type::Down, THUMB});
    for (Vec2 end : {KEEP, FROST})
    {
        // Runs again at every check of the wait. It aims the arrow at the goal, reads its rotation
        // and drags the thumb 100 units that way; a rotation of zero puts it at 400, 300. Since
        // the direction is read afresh, the hero follows the arrow round corners. Coming within 10
        // units counts as arriving.
        auto follow = [&]
        {
            arrow.Show(end);
            float way = arrow.Object().Find("arrow")->LocalRotation();
            Input::Push({Input::Event::Type::Move, THUMB + Rotate({100, 0}, way)});
            return Distance(Valley::Leader(), end) < 10;
        };
        EXPECT_TRUE(valley.Until(follow, 120)) << "he stands at " << Valley::Leader().x << ", " << Valley::Leader().y;
    }
}

TEST(StoryInTheValley, WhoStandsAtTheKettleGetsSoupOnceTheStatueShines)
{
    constexpr Vec2 KETTLE{48.6f, 7.4f};
    TeamPlay play("WorldMap", 1);
    auto& hero = play.Heroes().front()->Hero();
    // Both rounds use the same map and hero, so the dark one must come first: the unlocked statue
    // is not taken back.
    for (bool shines : {false, true})
    {
        if (shines)
            DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
        // Soup must reach him on all four sides of the kettle. For the first side he stands at
        // 47.1, 7.4, which is 1.5 to its left.
        for (Vec2 side : {Vec2{-1.5f, 0}, {1.5f, 0}, {0, 1.3f}, {0, -1.3f}})
        {
            // Between two sides he waits 5.4 units from the kettle, so that healing from the last
            // side does not run into the next measurement. He then loses a tenth of his health,
            // because a hero at full health could not show that he is healed.
            play.PutAt({54, 7.4f});
            play.Seconds(1);
            hero.DeductHp(0.1f);
            float hurt = hero.CurrentHp();
            play.PutAt(KETTLE + side);
            play.Seconds(5);
            EXPECT_EQ(hero.CurrentHp() > hurt, shines) << side.x << ", " << side.y;
        }
    }
}

// This also works before the quest's chunk has been shown.
TEST(StoryInTheValley, AQuestLeadsWhereItCanBeDone)
{
    // One state of progress and the exact place where the quest for that prey must lead. A zero
    // place means that it must lead nowhere, as for the boars that live behind fog still closed.
    struct Case
    {
        const char* what;
        const char* prey;
        std::vector<const char*> fogs;
        bool shines;
        Vec2 place;
    };
    for (auto& [what, prey, fogs, shines, place] :
         {Case{"the village's wraiths are gone for good", "2012", {"1_2_1"}, true, {66, 30}},
          Case{"its own zone is open", "2005", {"1_2_1", "2_1_1", "2_1_2", "2_2_1"}, true, {117, 43}},
          Case{"boars live only behind the fog", "2005", {"1_2_1"}, true, {}}})
    {
        Valley valley(
            [&]
            {
                for (const char* fog : fogs)
                    Progress().UnlockFog(fog);
                if (shines)
                    Progress().UnlockBuilding(BuildingType::GuardianStatue);
            });
        EXPECT_EQ(PlaceFor(KillEnemy, prey), place) << what;
    }
}

TEST(StoryInTheValley, AQuestLeadsToEnemiesThatCount)
{
    Valley valley([] { Lift({"1_2_1"}); });
    // Felling the wraiths within 8 units of 67, 54 removes the near ones, so that distance alone
    // would favour those under the fog. The limit of 72 is halfway between the village at 54 and
    // the wood at 90, so a smaller x is on the village's side.
    PutTeamAt(valley, {67, 52});  // where wraiths in the fog-covered wood are nearer than those in the village
    for (auto& wraith : Near({67, 54}, 8, "2012"))
        wraith->DeductHp(1);
    valley.Seconds(0.5f);
    EXPECT_LT(PlaceFor(KillEnemy, "2012").x, 72) << "not into the fog";

    Lift({"2_1_1"});
    PutTeamAt(valley, WOOD);
    // The hero is put beside one active enemy after another, so the nearest enemy is often a
    // common one. The marker must still match the position of some elite exactly.
    for (auto& enemy : EntitiesManager::Instance().GetListEnemyActive())
    {
        EntitiesManager::Instance().Heroes().front()->PlaceAt(enemy->position);
        Vec2 place = PlaceFor(HuntElite, "2002");
        EXPECT_TRUE(std::ranges::any_of(EntitiesManager::Instance().GetListEnemyActive(),
                                        [&](auto& other) { return other->IsElite() && other->position == place; }));
    }
}

// Even when nobody else is awake there.
TEST(StoryInTheValley, OnlyAQuestForABossLeadsIntoHisCourt)
{
    Valley valley;
    auto quests = DataManager::Config().Loaded<StoryQuestConfig>();
    for (auto& quest : quests->items)
        if (quest.questType == UnlockMapFog)
            Progress().UnlockFog(quest.targetId);
    // Ids of bosses begin with 3 in these tables. The same test tells boss quests from ordinary
    // hunts in the loops below.
    auto isForABoss = [](auto& quest) { return quest.targetId.starts_with("3"); };
    for (auto& fight : quests->items)
    {
        if (fight.questType != KillEnemy || !isForABoss(fight))
            continue;
        Vec2 court = QuestPointer::GetQuestPosition(fight);
        valley.LookAt(court);
        // Loops over a copy, because felling an enemy may change the manager's own list. Bosses
        // are spared, which makes them the tempting answer for a careless search.
        for (auto& enemy : std::vector(EntitiesManager::Instance().EnemyModels()))
            if (enemy->GetEntityType() != EntityType::Boss)
                enemy->DeductHp(1);
        valley.Seconds(0.5f);
        for (auto& quest : quests->items)
        {
            bool isHunt = quest.questType == KillEnemy || quest.questType == Hunt || quest.questType == HuntElite;
            // Compares hunts in the boss's own region only. Each must still have a place, and that
            // place must lie outside the radius of his court, although everybody else there has
            // just been felled.
            if (!isHunt || isForABoss(quest) || quest.chunkViewId != fight.chunkViewId)
                continue;
            Vec2 place = QuestPointer::GetQuestPosition(quest);
            EXPECT_NE(place, Vec2{}) << quest.id;
            EXPECT_GT(Distance(place, court), Constant::BOSS_WORLD_COURT) << quest.id;
        }
    }
}

// He has spent all that he had, and the village's wraiths are gone by then.
TEST(StoryInTheValley, ItPaysANewcomerWhatItAsksForNext)
{
    // Needs no played time: it adds up what the quests pay and compares that with prices from the
    // other tables.
    Valley valley;
    int32_t pub = QuestFor(ConstructBuilding, "Pub"), fog = QuestFor(UnlockMapFog, "2_1_1");
    int32_t hasAWoodCamp = QuestFor(ConstructBuilding, "RequestBoard"), knowsThePub = QuestFor(UnlockMapFog, "3_1_2");
    auto& tables = DataManager::Config();
    // A resource that is missing from the list counts as zero, so a reward without wood adds
    // nothing and a price without wood asks for nothing.
    auto amountOf = [](auto& list, ResourceType type)
    {
        auto found = std::ranges::find(list, type, &ResourceData::resourceType);
        return found == list.end() ? 0 : found->resourceNumber;
    };
    auto pays = [&](int32_t quest, ResourceType type)
    { return amountOf(tables.Find<StoryQuestConfig>(quest)->gainResourceData, type); };
    int64_t light = 0;
    // The fog quest itself is left out of the sum, since its reward comes after the fog has been
    // paid for.
    for (int32_t quest = QuestFor(ConstructBuilding, "GuardianStatue"); quest < fog; quest++)
        light += pays(quest, ResourceType::PieceOfLight);
    auto& price = tables.Find<WorldFogConfig>("2_1")->fogItems.front().requiredResourceData;
    EXPECT_GE(light, amountOf(price, ResourceType::PieceOfLight));

    // The first row holds the price of one recruitment. The quest just before must pay for all
    // that are asked: if two are required, its gold must cover twice that price.
    int64_t round = tables.Loaded<ResourceGachaHeroConfig>()->items.front().requiredResourceData.resourceNumber;
    for (auto& quest : tables.Loaded<StoryQuestConfig>()->items)
        if (quest.questType == Recruit && quest.id < knowsThePub)
            EXPECT_GE(pays(quest.id - 1, ResourceType::Gold), quest.required * round) << quest.id;

    int64_t wood = 0;  // since he last paid some; there are no trees in the village
    // The order inside the loop follows the player: a house is checked against the wood gathered
    // so far, building it or lifting a fog empties the store, and then this quest's own reward is
    // added. If a house quest pays 10 and the next quest 5, the house after them may cost up to
    // 15. The pub is the starting point and is not checked.
    for (int32_t id = pub; id <= hasAWoodCamp; id++)
    {
        auto quest = tables.Find<StoryQuestConfig>(id);
        bool isHouse = quest->questType == ConstructBuilding;
        if (isHouse && id != pub)
            EXPECT_GE(wood, amountOf(tables.Find<WorldBuildingConfig>(ParseEnum<BuildingType>(quest->targetId).value())
                                         ->requiredResourceData,
                                     ResourceType::Wood))
                << quest->targetId;
        if (isHouse || quest->questType == UnlockMapFog)
            wood = 0;
        wood += pays(id, ResourceType::Wood);
    }
}

TEST(StoryInTheValley, NoHuntFollowsAnotherNorCopiesTheOneBefore)
{
    constexpr int32_t FEW = 2;  // no hunt yet
    Valley valley;
    int32_t last = -1;
    std::string lastPrey;
    for (auto& quest : DataManager::Config().Loaded<StoryQuestConfig>()->items)
    {
        bool isFight = quest.questType == KillEnemy || quest.questType == Hunt || quest.questType == HuntElite;
        bool isForABoss = quest.targetId.starts_with("3");
        if (!isFight || (quest.required <= FEW && !isForABoss))
            continue;
        // For a kill the prey is the enemy's id; for the other hunts it is the kind of quest. Two
        // hunts of the same kind in a row therefore count as a copy even if their targets differ.
        std::string prey(quest.questType == KillEnemy ? quest.targetId : ToText(quest.questType));
        // At least one other quest must lie between two hunts. After a hunt with id 10, id 11
        // fails and id 12 passes. A boss may follow directly, but he too is remembered as the last
        // fight. The starting value of -1 lets the first hunt through.
        EXPECT_TRUE(isForABoss || last < quest.id - 1) << quest.id;
        EXPECT_NE(prey, lastPrey) << quest.id;
        last = quest.id;
        lastPrey = prey;
    }
}

// With only one of them, the team would stand where it fell and wait for it to come back.
TEST(StoryInTheValley, AHuntForElitesLeadsFromOneToAnother)
{
    constexpr int32_t FEW = 2;  // no hunt yet
    Valley valley;
    auto& tables = DataManager::Config();
    // Fogs are lifted while the loop walks the story, so at each elite hunt only those that the
    // story has opened by then are gone. This relies on the table listing quests in story order.
    for (auto& quest : tables.Loaded<StoryQuestConfig>()->items)
        if (quest.questType == UnlockMapFog)
            Progress().UnlockFog(quest.targetId);
        else if (quest.questType == HuntElite && quest.required > FEW)
        {
            auto* region = Valley::Map().ChunkAt(QuestPointer::GetQuestPosition(quest));
            // A zone counts if its table row has at least one elite among its spawns and the zone
            // is out of the fog. Zones without a row are passed over.
            auto isTheirHome = [&](auto* zone)
            {
                auto row = tables.GetWorldZoneItemInfo(region->Id(), zone->ZoneId());
                return row && !region->IsInFog(zone->Object().Position()) &&
                       std::ranges::any_of(row->zoneSpawnedEntitiesInfo, &ZoneSpawnedEntityInfo::isElite);
            };
            EXPECT_GE(std::ranges::count_if(region->MapZones(), isTheirHome), 2) << quest.id;
        }
}

// His quest comes later, and a team that is busy with others would fall to him.
TEST(StoryInTheValley, AHuntLeadsPastNoBoss)
{
    constexpr Vec2 SOUTH_OF_HIM{134, 78}, CLAW_SISTER{140, 90};
    Valley valley([] { Lift({"1_2_1", "3_1_1", "3_2_1", "3_2_2", "6_1_1", "6_1_2"}); });
    valley.LookAt(SOUTH_OF_HIM);
    // Everybody below y 89 is felled, so no elite on the near side can answer the quest and the
    // path has to lead past her surroundings.
    for (auto& enemy : std::vector(EntitiesManager::Instance().EnemyModels()))
        if (enemy->position.y < CLAW_SISTER.y - 1)
            enemy->DeductHp(1);
    PutTeamAt(valley, SOUTH_OF_HIM);
    Vec2 from = Valley::Leader();
    // Checks the whole way, not just its corners. The exchange hands over the last point and
    // stores the new one, so a path A, B from start S is tested as S to A and then A to B. No
    // stretch may come within 6 units of her.
    for (Vec2 corner : NavigationManager::FindPath(from, PlaceFor(HuntElite, "2015")))
        ASSERT_GT(Distance(NearestOnLine(std::exchange(from, corner), corner, CLAW_SISTER), CLAW_SISTER), 6);
}

// In some regions the only camp is the one at their portal's foot, and a long hunt brings wounds.
TEST(StoryInTheValley, ACampIsOpenWhereverItHuntsBehindASecondFog)
{
    Valley valley;
    // Collects the regions that have a camp beneath a teleport gate. The check that the set is not
    // empty keeps the test from passing merely because no such camp was found.
    std::set<std::string> needPortals;
    for (auto* camp : World::FindAll<MapRestStation>(true))
        if (camp->Object().GetInParents<TeleportGate>(true))
            needPortals.insert(camp->Object().GetInParents<MapArea>(true)->Id());
    EXPECT_FALSE(needPortals.empty());
    // Holds the region whose second fog was lifted last while its portal is still unbuilt, or
    // nothing. Say the story lifts the second fog of a region in the set: a hunt there fails until
    // a portal quest clears the name. Another fog quest replaces or clears it as well.
    std::string campless;
    for (auto& quest : DataManager::Config().Loaded<StoryQuestConfig>()->items)
        if (quest.questType == UnlockMapFog)
            campless = quest.targetViewId == "2" && needPortals.contains(quest.chunkViewId) ? quest.chunkViewId : "";
        else if (quest.questType == ConstructTeleportation)
            campless = "";
        else if (quest.questType == KillEnemy || quest.questType == Hunt || quest.questType == HuntElite)
            EXPECT_NE(quest.chunkViewId, campless) << quest.id;
}

// What lies in the stores counts as gathered.
TEST(StoryInTheValley, NoErrandIsDoneWhenItAppears)
{
    Valley valley;
    // A gathering quest is allowed only if it is the first one for wood. A later one could find
    // its goods already in the store and be done at once.
    for (auto& quest : DataManager::Config().Loaded<StoryQuestConfig>()->items)
        EXPECT_TRUE(quest.questType != GatherResource || quest.id == QuestFor(GatherResource, "Wood")) << quest.id;
}

TEST(StoryInTheValley, WhoeverComesBackStillHasHisLight)
{
    Valley valley;
    valley.Seconds(8);  // the first words are spoken
    // Four is an amount set by hand after the start, so finding it again after the scene is loaded
    // anew shows that loading neither resets nor adds to it.
    Progress().SetResource(ResourceType::PieceOfLight, 0, 4);
    valley.LoadScene("WorldMap");
    ASSERT_TRUE(valley.Until([] { return !EntitiesManager::Instance().Heroes().empty(); }));
    valley.Seconds(1);
    EXPECT_EQ(Progress().GetResource(ResourceType::PieceOfLight), 4);
}

// This also works when the day's chests are used up.
TEST(StoryInTheValley, AQuestForAChestFindsOne)
{
    Valley valley(
        []
        {
            Lift({"1_2_1", "2_1_1"});
            TellNearlyUpTo(QuestFor(OpenTreasureChest));
        });
    // The quest has not begun, so there is no chest and no place. Using up the day's allowance
    // afterwards ensures that the chest found later is there for the quest's sake.
    EXPECT_EQ(PlaceFor(OpenTreasureChest), Vec2{}) << "none lies there yet";
    while (Progress().CanSpawnChest())
        Progress().SubtractValueCurrentRemaining();
    TakeReward(valley);
    auto chests = World::FindAll<ChestGate>();
    ASSERT_EQ(chests.size(), 1u);
    EXPECT_EQ(PlaceFor(OpenTreasureChest), chests.front()->Position());
    // The chest has to outlast these 200 seconds, since the same one is opened below.
    valley.Seconds(200);
    PutTeamAt(valley, PlaceFor(OpenTreasureChest));
    valley.Seconds(1);
    chests.front()->OnClickChest();
    // The allowance was used up above, so it must have been raised for the quest's chest to be
    // worth opening.
    EXPECT_TRUE(Progress().CanSpawnChest()) << "there is something in it";
}

TEST(StoryInTheValley, AQuestForAChestSendsNobodyAroundAWall)
{
    constexpr Vec2 IN_THE_KEEP{47, 137};  // the pass beyond the wall has the nearest place for chests
    Valley valley(
        []
        {
            Lift({"1_2_1", "5_2_1", "5_2_2", "7_2_1", "7_2_2"});
            TellNearlyUpTo(QuestFor(OpenTreasureChest));
        });
    valley.LookAt(IN_THE_KEEP);
    // With all enemies down, no fight can draw the team away from the spot from which the nearest
    // chest is chosen.
    for (auto& enemy : std::vector(EntitiesManager::Instance().EnemyModels()))
        enemy->DeductHp(1);
    PutTeamAt(valley, IN_THE_KEEP);
    TakeReward(valley);
    // A place must exist before the map is asked for its region, because the region found is
    // dereferenced in the next check.
    ASSERT_NE(PlaceFor(OpenTreasureChest), Vec2{});
    EXPECT_EQ(Valley::Map().ChunkAt(PlaceFor(OpenTreasureChest))->Id(), "7_2");
}

TEST(StoryInTheValley, ChestsSendNobodyToAndFro)
{
    Valley valley(
        []
        {
            Lift({"1_2_1", "2_1_1", "2_1_2"});
            TellNearlyUpTo(QuestFor(OpenTreasureChest));
        });
    TakeReward(valley);
    std::vector<Vec2> places;
    // Three chests are opened in turn, the team standing at each. After each one the map is told
    // to provide for the same quest again, and the new place must differ from all the earlier
    // ones.
    for (int i = 0; i < 3; i++)
    {
        Vec2 place = PlaceFor(OpenTreasureChest);
        EXPECT_EQ(std::ranges::count(places, place), 0);
        places.push_back(place);
        PutTeamAt(valley, place);
        auto* chest = World::Find<ChestGate>();
        ASSERT_TRUE(chest);
        chest->OnClickChest();
        Valley::Map().ProvideForStoryQuest(*DataManager::Config().Find<StoryQuestConfig>(QuestFor(OpenTreasureChest)));
        valley.Seconds(0.5f);
    }
}

// The chest that lies there is the last of the day.
TEST(StoryInTheValley, AChestStaysWhileAQuestAsksForIt)
{
    Valley valley(
        []
        {
            Lift({"1_2_1", "2_1_1"});
            Progress().SetHasApplySkipAds(true);  // the game then always has an advertisement to offer
            TellNearlyUpTo(QuestFor(OpenTreasureChest));
        });
    valley.LookAt({74, 54});
    // An ordinary chest has to turn up before the quest begins, which can take minutes. The
    // allowance is then cut to exactly one, so this chest is the last that the day permits.
    ASSERT_TRUE(valley.Until([] { return World::Find<ChestGate>(); }, 240));
    while (Progress().GetValueCurrentRemaining() > 1)
        Progress().SubtractValueCurrentRemaining();
    TakeReward(valley);
    // Longer than a minute passes without anybody opening it. Both the chest and the right to open
    // it must remain.
    valley.Seconds(70);
    EXPECT_TRUE(World::Find<ChestGate>());
    EXPECT_TRUE(Progress().CanSpawnChest());
}

// Any key opens any cage, so the player may have spent this captive's key on another.
TEST(StoryInTheValley, ThereIsAKeyForEachCaptive)
{
    Valley valley([] { TellNearlyUpTo(QuestFor(SaveHero, "1008")); });
    // Emptied after the setup, so the one key found below can only come from taking the reward.
    Progress().SetResource(ResourceType::KeyCage, 0, 0);
    TakeReward(valley);
    EXPECT_EQ(Progress().GetResource(ResourceType::KeyCage), 1) << "the one that the quest pays";

    // Here the quest is running from the start and no reward is taken, yet a key must be at hand.
    // The key is then removed and another captive reported free, after which the quest must
    // provide a new one.
    Valley other([] { TellUpTo(QuestFor(SaveHero, "1008")); });
    EXPECT_EQ(Progress().GetResource(ResourceType::KeyCage), 1);
    Progress().SetResource(ResourceType::KeyCage, 0, 0);
    Messenger::Publish(GameActionNotifiedMessage{SaveHero, "1003", 1});
    EXPECT_EQ(Progress().GetResource(ResourceType::KeyCage), 1) << "the other one freed somebody else";
}

// The player has no scroll left when the quest begins.
TEST(StoryInTheValley, AQuestForADungeonBringsAScroll)
{
    Valley valley([] { TellUpTo(QuestFor(ChallengeDungeon)); });
    EXPECT_EQ(Progress().GetResource(ResourceType::LostCityScrollRare), 1);
}

TEST(StoryInTheValley, ABossIsThereWhenHisQuestBegins)
{
    Valley valley(
        []
        {
            Lift({"1_2_1", "2_1_1", "2_1_2", "2_2_1", "2_2_2"});
            // The quest before the boss's is the running one here, so he can be beaten before his
            // own quest exists.
            TellUpTo(QuestFor(KillEnemy, "3001") - 1);
        });
    PutTeamAt(valley, {128, 54});
    auto boss = Near({139, 54}, 3, "3001");
    ASSERT_EQ(boss.size(), 1u);
    boss.front()->DeductHp(1);
    valley.Seconds(1);
    ASSERT_TRUE(Near({139, 54}, 3, "3001").empty());
    auto before = DataManager::Config().Find<StoryQuestConfig>(QuestFor(KillEnemy, "3001") - 1);
    // Reports the full required number in a single message, which completes the earlier quest at
    // once without playing it.
    Messenger::Publish(GameActionNotifiedMessage{before->questType, before->targetId, before->required});
    TakeReward(valley);
    EXPECT_EQ(Near({139, 54}, 3, "3001").size(), 1u);
}

// The player beat him while the reward of the quest before waited, and takes it where he fell.
TEST(StoryInTheValley, ABossLeavesHisVictorsTimeForHisChest)
{
    Valley valley(
        []
        {
            Lift({"1_2_1", "2_1_1", "2_1_2", "2_2_1", "2_2_2"});
            TellNearlyUpTo(QuestFor(KillEnemy, "3001"));
        });
    Vec2 home = PlaceFor(KillEnemy, "3001");
    PutTeamAt(valley, home - Vec2{7, 0});  // they have run after a neighbour
    auto isThere = [&] { return !Near(home, 3, "3001").empty(); };
    ASSERT_TRUE(isThere());
    Near(home, 3, "3001").front()->DeductHp(1);
    TakeReward(valley);
    // The reward takes three seconds, then he must stay away for ten more and be back within the
    // fifteen after that. The lower limit leaves time for his chest, the upper one keeps the new
    // quest from stalling.
    EXPECT_FALSE(valley.Until(isThere, 10));
    EXPECT_TRUE(valley.Until(isThere, 15));
}

TEST(StoryInTheValley, ARevivedTeamStandsWhereItFellAndTheBossIsStillHurt)
{
    Valley valley(
        []
        {
            Lift({"1_2_1", "2_1_1", "2_1_2", "2_2_1", "2_2_2"});
            TellUpTo(QuestFor(KillEnemy, "3001"));
        });
    Vec2 home = PlaceFor(KillEnemy, "3001");
    PutTeamAt(valley, home - Vec2{3, 0});
    // Fails with an exception if he is not there, instead of reading past the end of an empty
    // list.
    auto boss = Near(home, 8, "3001").at(0);
    boss->DeductHp(0.5f);
    Vec2 fallen = Valley::Leader();
    auto& roster = EntitiesManager::Instance();
    roster.Heroes().front()->Model().DeductHp(1);
    ASSERT_TRUE(valley.Until([] { return WindowNavigator::Instance().IsShowingModal(ModalId::WORLD_REVIVE); }));
    // Exactly the price of one revival, so the button can be paid for whatever the player owned
    // before.
    Progress().SetResource(ResourceType::Gem, 0, ReviveConstant::VALUE_REQUIRED_GEM_TO_REVIVE_WORLD);
    valley.Seconds(1);
    auto* pay = WindowNavigator::Instance().Top()->Object().Find("pay");
    valley.Click(pay->Get<RectTransform>()->WorldBox().Centre());
    ASSERT_TRUE(valley.Until([&] { return !roster.Heroes().empty(); }));
    EXPECT_LT(Distance(Valley::Leader(), fallen), 2);
    // He was brought to half his health. The limit of 0.6 allows him to recover a little while the
    // window is open, but not to start afresh.
    EXPECT_LT(boss->CurrentHp(), 0.6f * boss->MaxHp());
}

// The fight begins near his home: nobody should stand beside him and wait for it.
TEST(StoryInTheValley, ABossStaysWhereHeIsFought)
{
    Valley valley(
        []
        {
            Lift({"1_2_1", "4_2_1", "4_2_2"});
            TellUpTo(QuestFor(KillEnemy, "3004"));
        });
    Vec2 home = PlaceFor(KillEnemy, "3004");
    PutTeamAt(valley, home + Vec2{0, 10});
    auto boss = Near(home, 6, "3004").at(0);
    float farthest = 0;
    // Samples his distance from home once a second for a minute and keeps the greatest. It must
    // exceed 0.4, so he does move, and stay below 1.5, so the fight is where the quest leads.
    for (int i = 0; i < 60; i++)
    {
        valley.Seconds(1);
        farthest = std::max(farthest, Distance(boss->position, boss->originalPosition));
    }
    EXPECT_GT(farthest, 0.4f) << "he strolls about";
    EXPECT_LT(farthest, 1.5f);
}

// Beaten too early, the last boss is back when his quest begins.
TEST(StoryInTheValley, ItEndsWithTheLastBoss)
{
    Valley valley(
        []
        {
            Lift({"1_2_1", "7_2_1", "7_2_2"});
            Progress().UnlockBuilding(BuildingType::GuardianStatue);
            TellNearlyUpTo(QuestFor(KillEnemy, "3003"));
        });
    Vec2 keep = PlaceFor(KillEnemy, "3003");
    PutTeamAt(valley, keep - Vec2{0, 8});
    // Set by hand so that the team does not count as resting while it waits for the boss.
    HeroesControlManager::Instance().IsInRestStation = false;
    ASSERT_TRUE(valley.Until([&] { return Near(keep, 20, "3003").size() == 1; }));
    Near(keep, 20, "3003").front()->DeductHp(1);
    ASSERT_TRUE(valley.Until([&] { return Near(keep, 20, "3003").empty(); }));
    TakeReward(valley);
    ASSERT_TRUE(valley.Until([&] { return Near(keep, 20, "3003").size() == 1; }));
    // Read just before the final blow and compared before the quest's reward is taken, so the gain
    // comes from the victory and not from the reward.
    int64_t gold = Progress().GetResource(ResourceType::Gold);
    Near(keep, 20, "3003").front()->DeductHp(1);
    // The hand on the quest's card shows that the reward is ready to be taken.
    EXPECT_TRUE(valley.Until([&] { return valley.Find("story_quest").Find("hand")->IsActive(); }));
    EXPECT_GT(Progress().GetResource(ResourceType::Gold), gold);
    TakeReward(valley);
    EXPECT_TRUE(valley.Says(LocalizationUtils::GetQuestLocalized(LocalizeKeys::STORY_QUEST_COMPLETE_CONTENT)));
}

// The table of dungeon scrolls has a row for players after the story.
TEST(StoryInTheValley, AfterTheLastQuestTheFirstIsTheCurrentOne)
{
    // One id beyond the last quest, which is where a player stands after finishing the story. The
    // current id then falls back to 1, but no quest may be active.
    Valley valley([] { TellUpTo(QuestFor(KillEnemy, "3003") + 1); });
    EXPECT_EQ(Progress().CurrentStoryQuestId(), 1);
    EXPECT_FALSE(Singleton::Of<QuestManager>().StoryQuest());
}

TEST(StoryInTheValley, WhatIsDoneElsewhereCounts)
{
    Valley valley;
    valley.LoadScene("Arena");
    // Three kills are reported while the arena is loaded. The first quest must count them although
    // they did not happen on the map.
    Messenger::Publish(GameActionNotifiedMessage{KillEnemy, "2001", 3});
    EXPECT_TRUE(Progress().GetQuestHasCompleted(GroupQuestType::StoryQuest, 1));
}

// The game is paused while the camera shows the quest's place.
TEST(StoryInTheValley, OneTouchBringsTheViewBackAndSteersAtOnce)
{
    // The touch comes once late and once early in the camera's ride, since the view must be given
    // back from either moment.
    for (float after : {1.5f, 0.3f})
    {
        TeamPlay play("WorldMap", 1);
        ASSERT_TRUE(QuestPointer::Instance().GoToQuest(*DataManager::Config().Find<StoryQuestConfig>(1)));
        play.Seconds(after);
        ASSERT_EQ(Time::Scale(), 0);
        Vec2 before = play.Centre();
        // The touch is held until the release below. The same touch must end the pause and then
        // carry the team upwards, so y has to grow by more than 1.
        play.Steer(90, 0.1f);
        EXPECT_TRUE(play.Until([] { return Time::Scale() > 0; }, 8)) << after;
        play.Seconds(1);
        EXPECT_GT(play.Centre().y, before.y + 1) << after;
        play.Release();
    }
}

TEST(StoryInTheValley, OneTouchBringsTheViewBackAlsoWhileAGateIsPaid)
{
    TeamPlay play("WorldMap", 1);
    ASSERT_TRUE(QuestPointer::Instance().GoToQuest(*DataManager::Config().Find<StoryQuestConfig>(1)));
    play.Seconds(0.1f);
    // Starts the second camera sequence 0.1 seconds after the first, without waiting for its end,
    // so the two overlap. A single tap must end the pause and bring the time scale back to exactly
    // 1.
    CameraSequences::Instance()
        .PlayGateUnlockedAnimation(UnlockedGateType::NPCExchange, {{ResourceType::Wood, 0, 5}}, play.Centre(),
                                   [] { return Task<>(); })
        .Forget();
    play.Seconds(4);
    ASSERT_EQ(Time::Scale(), 0);
    play.Tap(Vec2{960, 500});
    EXPECT_TRUE(play.Until([] { return Time::Scale() == 1; }, 8)) << "captive";
}

TEST(Camps, ARestingTeamIsLeftInPeace)
{
    constexpr Vec2 BEACH_FIRE{48.6f, 6}, CAMP{128, 54}, ITS_PORTAL{127, 47.4f}, LONELY_PORTAL{13.8f, 19.8f};
    // Covers the fire on the beach, an ordinary camp and two spots at portals, because the peace
    // must hold at all of them.
    for (Vec2 camp : {BEACH_FIRE, CAMP, ITS_PORTAL, LONELY_PORTAL})
    {
        Valley valley(
            []
            {
                Lift({"1_2_1", "2_1_1", "2_1_2", "2_2_1", "2_2_2", "4_2_1", "4_2_2"});
                Progress().SetTeleportationPortalUnlocked("4_2");
                Progress().UnlockBuilding(BuildingType::GuardianStatue);
            });
        valley.LookAt(camp);
        auto& hero = *EntitiesManager::Instance().Heroes().front();
        hero.Hero().DeductHp(0.5f);
        hero.PlaceAt(camp);
        valley.Frames(3);
        // A wraith is placed 4 units from a hero who has lost half his health. Full health after
        // 15 seconds shows both that he was healed and that she did not keep hurting him.
        auto wraith =
            EntitiesManager::Instance().CreateEnemyAsync({.id = "2012", .level = 5, .position = camp + Vec2{4, 0}}, {});
        valley.Seconds(15);
        EXPECT_EQ(hero.Hero().CurrentHp(), hero.Hero().MaxHp()) << camp.x << ", " << camp.y;
    }
}

// Resting heroes neither work nor fight.
TEST(Camps, NobodyLivesThereAndNothingGrows)
{
    Valley valley([] { Progress().UnlockBuilding(BuildingType::GuardianStatue); });
    // Goes through the random points of every zone on the map, where things may be placed. None
    // may lie in a camp.
    for (auto* chunk : Valley::Map().Chunks())
        for (auto* zone : chunk->MapZones())
            for (Vec2 place : zone->GetAreaRandomPoints())
                EXPECT_FALSE(Valley::Map().CampAt(place)) << zone->ZoneFullId() << " " << place.x << ", " << place.y;
}

TEST(Camps, ATeamChosenInTheRuinsFollowsItsLeader)
{
    TeamPlay play("WorldMap", 1);
    Lift({"1_2_1"});
    // Four more heroes are added after the map has started, so they join the team through the
    // message below and not at loading.
    for (const char* id : {"1002", "1003", "1004", "1005"})
        Progress().AddHeroFragmentCount(id, 1, true);
    play.PutAt({51, 50});
    play.Steer(0, 0.7f);
    play.Release();
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::HeroTeamPickUpdated});
    play.Seconds(2);
    // Walks straight down for six seconds. Anyone who stayed behind would stretch the team beyond
    // 5 units.
    play.Steer(270, 6);
    EXPECT_LT(play.Spread(), 5);
}

TEST(StoryInTheValley, WhoFallsOnTheWayHomeIsSoldNoRevival)
{
    Valley valley([] { Lift({"1_2_1"}); });
    auto isSold = [] { return WindowNavigator::Instance().IsShowingModal(ModalId::WORLD_REVIVE); };
    // He falls a few frames after giving up, while the way home is under way. No offer may appear
    // within three seconds and a hero must stand again; falling a second time must bring the offer
    // as usual.
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::GiveUpWorldMapTriggered});
    valley.Frames(6);
    EntitiesManager::Instance().Heroes().front()->Model().DeductHp(1);
    EXPECT_FALSE(valley.Until(isSold, 3));
    ASSERT_FALSE(EntitiesManager::Instance().Heroes().empty());
    EntitiesManager::Instance().Heroes().front()->Model().DeductHp(1);
    EXPECT_TRUE(valley.Until(isSold, 5)) << "the next time he needs one";
}

TEST(StoryInTheValley, TheTeamsCounterShowsLivingAndChosenHeroes)
{
    Valley valley(
        []
        {
            LoadPlayer();
            Progress().AddHeroFragmentCount("1005", 1, false);
            Progress().SetIndexPositionHeroInTeam("1005");
        });
    // The first number counts the living and the second the chosen, so felling one of two changes
    // 2/2 to 1/2.
    EXPECT_EQ(valley.TextOf("heroes"), "2/2");
    EntitiesManager::Instance().Heroes().back()->Model().DeductHp(1);
    valley.Frames(2);
    EXPECT_EQ(valley.TextOf("heroes"), "1/2");
}
