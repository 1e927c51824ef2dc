/*
 * Checks the world map as a place: what its chunks are filled with, where plants, light and rain
 * are, and how a team enters, rests in and leaves a camp. Most tests move the camera or the heroes
 * to a chosen spot, let some time pass and compare what is there with the configuration or with a
 * limit. The camp tests share one pattern: Border finds the edge in a direction, heroes are set at
 * measured distances from it, a short Steer gives them a heading, and the rest state is read after
 * Release.
 */
#include "tests/game/gameplay/Valley.h"

#include "engine/drawing/Ground.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/WorldLabel.h"
#include "game/config/BuildingType.h"
#include "game/config/ZoneTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TransitionedData.h"
#include "game/entities/ObjectEntity.h"
#include "game/gameplay/MapRestStation.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/WeatherController.h"
#include "game/gameplay/WorldMapLight.h"
#include "game/player/DataManager.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/presentation/Scatter.h"

#include "tests/game/gameplay/TeamPlay.h"

namespace
{
std::map<std::string, int> CountByKind(const Box& in)
{
    // Enemies count by the place where they were created, since they stroll about, and objects by
    // where they stand. Adding false still makes an entry, so a kind that lives only elsewhere
    // would appear with 0 and spoil the comparison of whole maps; such entries are erased at the
    // end.
    std::map<std::string, int> count;
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        count[enemy->entityId] += in.Contains(enemy->spawn.position);
    for (auto* object : World::FindAll<ObjectEntity>(true))
        if (object->Object().IsInUse())
            count[object->Model().entityId] += in.Contains(object->Position());
    std::erase_if(count, [](auto& kind) { return kind.second == 0; });
    return count;
}

// Where a straight way from the camp's middle leaves it.
Vec2 Border(const MapRestStation& camp, Vec2 way)
{
    Vec2 place = camp.Object().Position();
    // The result is the last step that the camp still holds, so it lies up to 0.1 inside the true
    // edge. If the camp doesn't hold its own middle, the middle is returned.
    while (camp.Holds(place + way * 0.1f))
        place += way * 0.1f;
    return place;
}

// A team in the valley, where the village's statue shines and the camps are open.
struct CampPlay : TeamPlay
{
    // The team is gathered before the statue is unlocked, so it starts outside of any rest and
    // each test decides how it enters a camp.
    explicit CampPlay(size_t count) : TeamPlay("WorldMap", count)
    {
        Seconds(10);  // the first words are spoken
        DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    }
};
}

// Checks the whole valley, and that no enemy stands where heroes can't walk.
TEST(WorldMap, EachChunkFillsByItsTableWhenItIsFirstSeen)
{
    Valley valley;
    auto chunks = World::FindAll<WorldMapChunkScenePart>(true);
    EXPECT_EQ(chunks.size(), 14u);
    auto& land = valley.Get<Ground>();
    for (auto* chunk : chunks)
    {
        // The look lasts 1.5 seconds, in which the chunk has to be shown and filled completely.
        valley.LookAt(chunk->Bounds().Centre());
        ASSERT_TRUE(valley.IsShown(chunk->MapAreaId()));
        std::map<std::string, int> expected;
        // Several zones of a chunk may name the same kind, so their numbers are summed: 2 in one
        // zone and 3 in another make 5 expected.
        for (auto& zone : DataManager::Config().Find<WorldZoneConfig>(chunk->MapAreaId())->zoneItems)
            for (auto& kind : zone.zoneSpawnedEntitiesInfo)
                expected[kind.spawnedEntityId] += kind.minSpawnedObjects;
        EXPECT_EQ(CountByKind(chunk->Bounds()), expected) << chunk->MapAreaId();
        for (auto& enemy : EntitiesManager::Instance().EnemyModels())
            EXPECT_LT(land.ShareOf("~f.", enemy->spawn.position), 0.5f)
                << chunk->MapAreaId() << " " << enemy->spawn.position.x << " " << enemy->spawn.position.y;
    }
    auto before = EntitiesManager::Instance().EnemyModels().size();
    // Returning to the first chunk hides the last one. Filling it again would raise the number of
    // enemies above what it was before.
    valley.LookAt(chunks.front()->Bounds().Centre());
    EXPECT_FALSE(valley.IsShown(chunks.back()->MapAreaId()));
    EXPECT_LE(EntitiesManager::Instance().EnemyModels().size(), before);  // nothing is created a second time
}

// Else the player sees how they appear.
TEST(WorldMap, AChunkFillsAsQuicklyOnASlowComputer)
{
    Valley valley;
    Box chunk = World::FindAll<WorldMapChunkScenePart>(true).back()->Bounds();
    // No time passes in this call, so the 30 long frames below are the first that the chunk gets.
    // They make 3 seconds, but filling that went by a fixed amount per frame would be far from
    // done.
    valley.LookAt(chunk.Centre(), 0);
    for (int frame = 0; frame < 30; frame++)
        Application::RunFrame(0.1);
    auto there = CountByKind(chunk);
    valley.Seconds(3);
    EXPECT_EQ(CountByKind(chunk), there);
}

TEST(WorldMap, AChunkIsFullWhenAJourneyEndsThere)
{
    Valley valley;
    Vec2 portal = Valley::Map().GetTeleportPortalPosition("2_2", "2_2");
    Messenger::Publish(TeleportationSelectedMessage{"2_2", "2_2"});
    ASSERT_TRUE(valley.Until([&] { return Distance(Camera::Main()->VisibleArea().Centre(), portal) < 3; }));
    Box chunk = Valley::Map().ChunkAt(portal)->Object().GetInParents<WorldMapChunkScenePart>()->Bounds();
    // Counted in the very moment when the camera reaches the portal. Anything that still appeared
    // in the following two seconds would change the second count.
    auto there = CountByKind(chunk);
    valley.Seconds(2);
    EXPECT_EQ(CountByKind(chunk), there);
}

// The ground of the woods is only a darker green, so plants must show where it blocks the way.
TEST(WorldMap, WhereWoodsBlockTheWayPlantsShowIt)
{
    constexpr float GAP = 1.3f;  // units to the next trunk or shrub
    constexpr std::array<std::pair<int, int>, 4> SIDES{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};
    Valley valley;
    auto& land = valley.Get<Ground>();
    // Rows are counted from the top of the map's text while y grows upwards, so the row is turned
    // round: of 10 rows, row 9 lies at y = 0 and row 0 at 18, with 2 units from sign to sign.
    auto placeOf = [&](float column, float row)
    { return land.Object().ToWorld(Vec2{column, float(land.map.size()) - 1 - row} * 2); };
    std::set<std::pair<int, int>> walked;
    std::vector<Vec2> ends;  // places where woods block the way
    // The walk starts from this one cell and spreads to its neighbours, so only woods that
    // somebody can really reach are examined later.
    std::vector<std::pair<int, int>> ahead{{31, 71}};
    while (!ahead.empty())
    {
        auto [column, row] = ahead.back();
        ahead.pop_back();
        // A cell can be queued from several sides. The set refuses it the second time, which also
        // ends the walk.
        if (!walked.insert({column, row}).second)
            continue;
        for (auto [x, y] : SIDES)
            if (char sign = land.SignOf(column + x, row + y); sign == 'f')
                ends.push_back(placeOf(float(column) + float(x) / 2, float(row) + float(y) / 2));
            else if (sign != '~' && sign != '.')
                ahead.push_back({column + x, row + y});
    }
    for (auto* chunk : World::FindAll<WorldMapChunkScenePart>(true))
    {
        valley.LookAt(chunk->Bounds().Centre());
        // Plants that are still being set would be reported as gaps.
        ASSERT_TRUE(valley.Until([] { return !Scatter::IsAtWork(); }));
        std::vector<Box> things;
        // A picture is reduced to a line at its foot, as wide as the picture and without height,
        // before it grows by GAP. A high crown would otherwise cover ground that has no trunk near
        // it.
        for (auto* thing : World::FindAll<SpriteRenderer>())
            if (Box picture = thing->Bounds(); thing->layer == WorldLayer::Standing)
                things.push_back(Box{{picture.min.x, thing->Object().Position().y}, {picture.size.x, 0}}.Grown(GAP));
        std::string gaps;
        // The chunk is shrunk by 1 because plants for a place on its very edge may belong to its
        // neighbour, which need not be shown now. All gaps go into one text, so a failure names
        // every place at once.
        for (Vec2 end : ends)
            if (chunk->Bounds().Grown(-1).Contains(end) &&
                std::ranges::none_of(things, [&](const Box& thing) { return thing.Contains(end); }))
                gaps += fmt::format(" ({}, {})", end.x, end.y);
        EXPECT_EQ(gaps, "") << chunk->MapAreaId();
    }
}

TEST(WorldMap, NothingGrowsOverTheNamesOfHouses)
{
    Valley valley;
    valley.LookAt(Valley::Map().BasePortalGatePosition());
    ASSERT_TRUE(valley.Until([] { return !Scatter::IsAtWork(); }));
    int names = 0;
    for (auto* name : World::FindAll<WorldLabel>(true))
        if (name->layer == WorldLayer::Marks)
        {
            names++;
            for (auto* meadow : World::FindAll<Scatter>())
                for (auto& plant : meadow->Object().Children())
                    EXPECT_FALSE(name->Bounds().Contains(plant->Position())) << name->Text();
        }
    // Without this the test would also pass if no name were found at all.
    EXPECT_GT(names, 5);
}

// Figures have dark outlines, and warnings are red: on dark ground both are lost.
TEST(WorldMap, NobodyFightsInTheDark)
{
    constexpr float LEAST = 0.14f;  // of a white sheet's light
    Valley valley(
        []
        {
            // Seven columns times four endings open 28 fogs, from 1_1_1 to 7_2_2, so that fog
            // darkens none of the measured places.
            for (int column = 1; column <= 7; column++)
                for (const char* fog : {"1_1", "1_2", "2_1", "2_2"})
                    DataManager::Local<MapData>().UnlockFog(fmt::format("{}_{}", column, fog));
        });
    for (auto* chunk : World::FindAll<WorldMapChunkScenePart>(true))
    {
        float sum = 0;
        int count = 0;
        for (auto* zone : chunk->Area().MapZones())
        {
            if (zone->confinedAreaType != ConfinedAreaType::Enemy)
                continue;
            Vec2 place = zone->Object().Position();
            valley.LookAt(place, 0.5f);
            auto picture = valley.Picture();
            for (auto& foe : EntitiesManager::Instance().EnemyModels())
                for (int degrees = 0; degrees < 360; degrees += 45)
                {
                    // Eight points on a circle around each enemy are taken, because the ground
                    // beside the figure matters and not the figure's own colours.
                    Vec2 ground = foe->position + Rotate({1.2f, 0}, float(degrees));
                    if (Distance(ground, place) > 4)  // there might be a button
                        continue;
                    // Canvas units become pixels of the picture by the ratio of the heights: in a
                    // picture half as high as the canvas, 300 becomes 150.
                    Vec2 pixel =
                        Camera::Main()->WorldToCanvas(ground) * (float(picture.height) / Graphics::CANVAS_HEIGHT);
                    // The canvas counts its rows from below and the picture from above, so y is
                    // turned round.
                    Color seen = picture.At(int(pixel.x), picture.height - 1 - int(pixel.y));
                    // The usual weights for the eye's response to red, green and blue, applied
                    // after the stored values are made linear with 2.2. The weights add up to 1,
                    // so white gives 1 and LEAST is a share of it.
                    sum += 0.21f * std::pow(seen.r, 2.2f) + 0.72f * std::pow(seen.g, 2.2f) +
                           0.07f * std::pow(seen.b, 2.2f);
                    count++;
                }
        }
        EXPECT_GT(sum / float(count), LEAST) << chunk->MapAreaId();
    }
}

TEST(WorldMap, OnceTheStatueStandsTheTeamBeginsInAQuietVillage)
{
    Valley first;
    EXPECT_LT(Distance(Valley::Leader(), {54, 6}), 3);
    EXPECT_FALSE(Valley::Map().IsInCamp({54, 56}));
    first.LookAt({54, 54});
    // Before the statue stands, these four occupy the village. The same count after it must be 0;
    // CountByKind drops absent kinds, and the access by key then yields 0.
    EXPECT_EQ(CountByKind({{36, 36}, {36, 36}})["2012"], 4);

    Valley later([] { DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue); });
    EXPECT_LT(Distance(Valley::Leader(), {54, 51}), 3);
    EXPECT_TRUE(Valley::Map().IsInCamp({54, 56}));
    EXPECT_FALSE(Valley::Map().IsInCamp({54, 40}));
    EXPECT_EQ(CountByKind({{36, 36}, {36, 36}})["2012"], 0);
    EXPECT_NE(Valley::Map().GetRestRandomHeroMoveToPosition({1, 1}), (Vec2{1, 1}));
}

// Its fog would close behind him.
TEST(WorldMap, NobodyStrollsIntoAChunkThatIsHidden)
{
    Valley valley([] { DataManager::Local<MapData>().UnlockFog("1_2_1"); });
    auto& leader = *EntitiesManager::Instance().Heroes().front();
    leader.Hero().formationPosition = {50, 46};
    leader.PlaceAt({50, 46});
    valley.LookAt({60, 50});
    ASSERT_FALSE(valley.IsShown("4_1"));
    // His home is 1 unit from x = 36, so an ordinary stroll would soon carry him over that line if
    // nothing held him back.
    Vec2 home{37, 54};
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync({.id = "2012", .level = 2, .position = home}, {});
    ASSERT_TRUE(valley.Until([&] { return arrival.IsDone(); }));
    auto wraith = arrival.await_resume();
    EXPECT_TRUE(valley.Until([&] { return Distance(wraith->position, home) > 1; })) << "he doesn't stroll at all";
    // This waits the whole 60 in the good case. The check before it makes sure that he strolls, or
    // else standing still would pass as well.
    EXPECT_FALSE(valley.Until([&] { return wraith->position.x < 36; }, 60));
}

TEST(WorldMap, TheyRestOnceTheStatueStandsIfTheyAreInItsCamp)
{
    // The first height lies outside the camp and the second inside it, with everything else the
    // same.
    for (auto [height, rests] : {std::pair{46.3f, false}, {50.5f, true}})
    {
        TeamPlay play("WorldMap", 3);
        auto& player = DataManager::Local<MapData>();
        player.UnlockFog("1_2_1");
        play.PutAt({54, height});
        play.Steer(0, 0.1f);  // the camera follows, and the village is shown
        play.Release();
        player.UnlockBuilding(BuildingType::GuardianStatue);
        Messenger::Publish(FeatureUnlockedMessage{FeatureUnlockedType::BaseMainBuilding});
        play.Frames(2);
        // Both sides are truth values, so the line demands Spread from every hero inside the camp
        // and forbids it for every hero outside.
        for (auto* hero : play.Heroes())
            EXPECT_EQ(hero->Hero().GetMovementStrategyType() == MovementStrategyType::Spread, rests) << height;
        if (rests)
            continue;
        play.Seconds(1);
        // The team that got no rest must still follow its leader: nobody may be further than 4
        // from its middle after the walk.
        play.Steer(270, 1.5f);
        EXPECT_LT(play.Spread(), 4);
    }
}

// Figures are drawn over those behind them. Who has just been pushed aside may stand badly for a moment.
TEST(WorldMap, SevenWhoRestByAFireStrollAboutAndHardlyEverHideAFace)
{
    TeamPlay play("WorldMap", 7);
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    auto camps = World::FindAll<MapRestStation>(true);
    auto camp = std::ranges::find(camps, "2_2_1", &MapRestStation::RestStationId);
    ASSERT_NE(camp, camps.end());
    play.PutAt((*camp)->Object().Position() - Vec2{0, 1});
    play.Steer(0, 0.1f);
    play.Release(5);
    int hidden = 0, strolling = 0;
    for (int look = 0; look < 60; look++)
    {
        std::map<HeroEntity*, Vec2> standing;
        for (auto* hero : play.Heroes())
            standing[hero] = hero->Position();
        play.Seconds(0.2f);
        // Whoever moved more than 0.02 in the last 0.2 seconds is walking and leaves the list, so
        // only standing heroes can hide one another.
        std::erase_if(standing, [](auto& hero) { return Distance(hero.first->Position(), hero.second) > 0.02f; });
        // Counts looks and not heroes: one look adds 1, however many were walking in it.
        strolling += standing.size() < play.Heroes().size();
        for (auto& [back, behind] : standing)
            for (auto& [front, before] : standing)
                if (Vec2 way = behind - before; way.y > 0 && way.y < 1 && std::abs(way.x) < 0.6f)
                    hidden++;
        play.Seconds(2);
    }
    EXPECT_LE(hidden, 5);
    EXPECT_GT(strolling, 20);
}

TEST(WorldMap, BackFromADungeonTheTeamStandsWhereItWentIn)
{
    Valley valley(
        []
        {
            auto& past = DataManager::Transitioned();
            // What a dungeon visit leaves behind is set before the scene loads, because the scene
            // reads it when it places the team.
            past.HasGoneToDungeon = true;
            past.IsOnDungeonScrollMode = false;
            past.DungeonGoneToBelongedMapAreaId = "3_2";
            past.LastStandDungeonPositions = {{100, 80}};
        });
    EXPECT_LT(Distance(Valley::Leader(), {100, 80}), 2);
    EXPECT_TRUE(valley.IsShown("3_2"));
    // The flag is used up by the arrival, so a later arrival is not taken for another return.
    EXPECT_FALSE(DataManager::Transitioned().HasGoneToDungeon);

    // Giving up after that leads to the map's beginning and not back to the dungeon's door.
    EntitiesManager::Instance().RemoveAllHeroes();
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::GiveUpWorldMapTriggered});
    ASSERT_TRUE(valley.Until([] { return !EntitiesManager::Instance().Heroes().empty(); }));
    EXPECT_LT(Distance(Valley::Leader(), {54, 6}), 3);
}

// The village's dungeon lies outside the village's camp.
TEST(WorldMap, BackFromTheVillagesDungeonTheyGoOnTogether)
{
    TeamPlay play("WorldMap", 1);
    auto& player = DataManager::Local<HeroesData, MapData>();
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.UnlockFog("1_2_1");
    // The two are added to the saved team, not to the running scene, so they appear with the scene
    // that is loaded below.
    for (const char* id : {"1005", "1008"})
        player.AddHeroFragmentCount(id, 1, true);
    auto& past = DataManager::Transitioned();
    past.HasGoneToDungeon = past.IsOnDungeonScrollMode = true;
    past.LastStandDungeonPositions = {{42.4f, 66}, {43.2f, 66.6f}, {43.6f, 65.6f}};
    play.LoadScene("WorldMap");
    ASSERT_TRUE(play.Until([&] { return play.Heroes().size() == 3; }));
    play.Seconds(1);
    play.Steer(0, 3);
    // They come out near x = 43 and walk right for 3 seconds. Passing 50 shows that they move, and
    // the narrow spread shows that nobody was left behind at rest.
    EXPECT_GT(play.Centre().x, 50);
    EXPECT_LT(play.Spread(), 4);
}

TEST(WorldMap, LightAndWeatherAreThoseOfTheRegion)
{
    Valley valley;
    // A reference to the living colours, so dusk[0] gives a new value after each look; the two
    // samples below are copies.
    auto& dusk = valley.Get<WorldMapLight>().Object().Get<Dusk>()->colors;
    valley.LookAt({54, 54}, 0.1f);
    Color village = dusk[0];
    valley.LookAt({90, 54}, 0.1f);
    Color wood = dusk[0];
    // Halfway between the two regions, as (54 + 90) / 2 = 72, where the colours must be mixed in
    // equal parts.
    valley.LookAt({72, 54}, 0.1f);
    EXPECT_NEAR(dusk[0].r, (village.r + wood.r) / 2, 0.01f);
    EXPECT_NE(village.r, wood.r);

    auto& rain = valley.Get<WeatherByMap>("rain");
    auto& drops = valley.Get<Particles>("rain");
    rain.Activate();
    // Each place is visited twice, because the rain has to stop and start again with the camera
    // and not just once.
    for (auto [place, rains] : {std::pair{Vec2{18, 90}, false}, {{54, 54}, true}, {{18, 90}, false}, {{54, 54}, true}})
    {
        valley.LookAt(place, 0.1f);
        EXPECT_EQ(drops.IsPlaying(), rains) << place.x;
    }
    valley.LookAt({18, 90}, 160);
    EXPECT_FALSE(rain.Object().IsActive()) << "its time runs everywhere, and it ends for good";
}

TEST(MapZone, PlacesKeepApartAndFree)
{
    struct Case
    {
        const char* fields;
        size_t least, most;
    };
    // The first zone spans 4 by 4 units at distance 1 and so has 5 * 5 = 25 places; the second is
    // a line with 5. A distance of 0 must still come to an end. The wall around x = 21 takes one
    // column of five from the fourth, which leaves at most 20. A zone without sections has none.
    for (auto [fields, least, most] :
         {Case{"distanceBetweenObjects=1 sections=(((0, 0), 2, -2), ((4, 0), 2, -2))", 25, 25},
          Case{"distanceBetweenObjects=1 sections=(((0, 0), 0, 0), ((4, 0), 0, 0))", 5, 5},
          Case{"distanceBetweenObjects=0 sections=(((0, 0), 0, 0), ((1, 0), 0, 0))", 5, 6},
          Case{"distanceBetweenObjects=1 sections=(((20, 0), 2, -2), ((24, 0), 2, -2))", 10, 20}, Case{"", 0, 0}})
    {
        Play play;
        play.Add("object wall layer=Walls at=(21, 0)\n    BoxCollider2D size=(1.5, 9)");
        auto& zone = *play.Add(fmt::format("object zone\n    MapZone {}", fields)).Get<MapZone>();
        auto places = zone.GetAreaRandomPoints();
        EXPECT_GE(places.size(), least) << fields;
        EXPECT_LE(places.size(), most) << fields;
        for (size_t i = 1; i < places.size(); i++)
            EXPECT_GT(Distance(places[i], places[i - 1]), 0.09f) << fields;
    }
}

TEST(MapRestStation, ItsBorderBelongsToIt)
{
    // The second area is the same square with its corners in the opposite order and one more point
    // in the middle of an edge. Neither may change the answers.
    NoTrespassPolygonArea square{{{0, 0}, {4, 0}, {4, 4}, {0, 4}}}, otherWay{{{0, 4}, {2, 4}, {4, 4}, {4, 0}, {0, 0}}};
    for (auto& area : {square, otherWay})
        for (auto [place, isIn] :
             {std::pair{Vec2{2, 2}, true}, {{0, 0}, true}, {{4, 1}, true}, {{4.1f, 1}, false}, {{-1, 5}, false}})
            EXPECT_EQ(area.IsPositionInArea(place), isIn) << place.x << " " << place.y;
    // An area without corners holds nothing, not even the origin.
    EXPECT_FALSE(NoTrespassPolygonArea{}.IsPositionInArea({}));
}

TEST(MapRestStation, ItsBorderIsSeenOnceOneIsSafeThere)
{
    Valley valley;
    valley.LookAt({54, 54});
    auto& border = *valley.Find("1_2_1").Find("border");
    EXPECT_FALSE(border.IsActive());
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    valley.Frames(2);
    EXPECT_TRUE(border.IsActive());
    // An active border without parts would be invisible, so its parts are counted as well.
    EXPECT_GT(border.Children().size(), 40u);
}

// A used-up crystal must look as different as a stump does from a tree, so that nobody waits beside it.
TEST(Harvest, AUsedUpCrystalIsNoLongerGreen)
{
    auto green = [](const std::string& what)
    {
        Play play("object camera\n    Camera\nuse " + what + "\n");
        play.Seconds(0.5f);  // until it has grown
        Screenshot picture = play.Picture();
        int count = 0;
        for (int y = 0; y < picture.height; y++)
            for (int x = 0; x < picture.width; x++)
                count += picture.At(x, y).g > picture.At(x, y).r + 0.3f;
        return count;
    };
    int full = green("5001");
    // The full crystal has to be clearly green first; otherwise two empty pictures could satisfy
    // the comparison below. With 2000 green pixels here, the used one must stay under 100.
    EXPECT_GT(full, 1000);
    EXPECT_LT(green("R5001"), full / 20);
}

TEST(MapRestStation, ItTellsWhenTheLeaderComesAndGoes)
{
    Valley valley([] { DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue); });
    valley.LookAt({128, 54});
    auto& leader = *EntitiesManager::Instance().Heroes().front();
    std::string heard;
    auto listening = Messenger::Subscribe<ChangeRestStateMessage>(
        [&](auto& message) { heard += fmt::format("{}{} ", message.IsInRestStation ? "+" : "-", message.RestId); });
    int64_t battle = EntitiesManager::CurrentBattleIndex;
    // In, out and in again. The gap of three frames lets the camp report each change before the
    // next jump.
    for (Vec2 place : {Vec2{128, 53}, {136, 53}, {129, 53}})
    {
        leader.PlaceAt(place);
        valley.Frames(3);
    }
    EXPECT_EQ(heard, "+2_2_1 -2_2_1 +2_2_1 ");
    // Three changes were heard but the index rose by two, which matches the two entries.
    EXPECT_EQ(EntitiesManager::CurrentBattleIndex, battle + 2);

    valley.Add("use rest_station next at=(144, 53)");
    for (Vec2 place : {Vec2{144, 53}, {129, 53}})  // the leader arrives by portals
    {
        // The record is cleared before each jump, so only the messages of the last one, from the
        // other camp back to this one, are compared.
        heard.clear();
        leader.PlaceAt(place);
        valley.Frames(3);
    }
    EXPECT_EQ(heard, "+2_2_1 ") << "who is here already does not leave";
    heard.clear();
    leader.PlaceAt({54, 6});
    // No frame follows the hiding, so the farewell has to be sent while the chunk is being
    // switched off.
    valley.Find("2_2").SetActive(false);  // a portal took the leader away, and the camp's chunk was hidden
    EXPECT_EQ(heard, "-2_2_1 ");
}

TEST(MapRestStation, WhoComesInBurningIsWell)
{
    TeamPlay play("WorldMap", 1);
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    auto& hero = *play.Heroes().front();
    hero.GetAffected(hero.Model(), {{StatusEffectType::BurnAttack, 0.3f, 60}}, {});
    play.PutAt(play.Get<MapRestStation>("2_2_1").Object().Position());
    ASSERT_TRUE(play.Until([] { return HeroesControlManager::Instance().IsInRestStation; }));
    // Healing alone would not be enough: a fire that burnt on would have hurt him again within
    // these two seconds.
    play.Seconds(2);
    EXPECT_FALSE(hero.Model().IsHurt());
}

// The village is larger than the picture.
TEST(MapRestStation, ALeaderWhoComesBackWithTheRestStandsInThePicture)
{
    CampPlay play(3);
    play.PutAt({55, 69});
    play.Steer(90, 0.5f);
    play.Heroes().front()->Model().DeductHp(1);
    Vec2 last = play.Get<Camera>().Object().Position();
    // The 180 steps of a sixtieth make 3 seconds, in which the leader returns. Looking at every
    // single frame catches a jump of the camera that a comparison of start and end would miss.
    for (int frames = 0; frames < 180; frames++)
    {
        play.Steer(270, 1 / 60.0f);
        Vec2 now = play.Get<Camera>().Object().Position();
        // The exchange hands out the former position and stores the new one for the next frame.
        ASSERT_LT(Distance(std::exchange(last, now), now), 1) << frames;
    }
    EXPECT_EQ(play.Heroes().size(), 3u);
}

// The player let go of the stick on the camp's border, and the resting heroes stroll about.
TEST(MapRestStation, ARestEndsOnlyWhenThePlayerLeadsThemAway)
{
    TeamPlay play("WorldMap", 6);
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    auto& camp = play.Get<MapRestStation>("2_2_1");
    Vec2 middle = camp.Object().Position();
    for (Vec2 way : {Vec2{1, 0}, {0, 1}, {-1, 0}, {0, -1}})
    {
        Vec2 border = Border(camp, way);
        play.PutAt(middle);
        // The rest begins in the middle of the camp. Only then is the leader set on its edge,
        // where resting heroes might drag him out.
        play.Frames(3);
        play.Heroes().front()->PlaceAt(border);
        play.Seconds(30);
        EXPECT_TRUE(HeroesControlManager::Instance().IsInRestStation) << way.x << ", " << way.y;
    }
    play.Steer(270, 1);
    EXPECT_FALSE(HeroesControlManager::Instance().IsInRestStation);
}

// He would dash through his foe again, out of the camp, and back.
TEST(MapRestStation, WhoDashesIntoItEndsHisBlow)
{
    CampPlay play(1);
    Vec2 border = Border(play.Get<MapRestStation>("2_2_1"), {1, 0});
    // The hero starts 1 unit outside and the foe stands 0.4 outside, so a dash through the foe
    // ends in the camp.
    play.PutAt(border + Vec2{1, 0});
    play.Steer(0, 0.2f);
    play.Release();
    auto skill = GameplayDataManager::Instance().GetSkillModelsAsync({{SkillType::WindStep, 1}}, {});
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "2001", .level = 30, .position = border + Vec2{0.4f, 0}}, {});
    ASSERT_TRUE(play.Until([&] { return skill.IsDone() && arrival.IsDone(); }));
    auto& leader = *play.Heroes().front();
    leader.Model().UpdateSkillModels(skill.await_resume());
    int changes = 0;
    auto counting = Messenger::Subscribe<ChangeRestStateMessage>([&](auto&) { changes++; });
    // Target and state are set by hand, so the blow starts now and doesn't depend on whether he
    // picks this foe himself.
    leader.Model().currentTargetedTarget = *arrival.await_resume()->body;
    leader.Model().UpdateState(CharacterState::Attack);
    play.Seconds(3);
    // One change is the entry. Leaving and returning would add two more.
    EXPECT_EQ(changes, 1);
}

// His friends stand inside, the kettle at arm's length. But nobody calls back a leader who leads them away.
TEST(MapRestStation, WhoStopsAStepOutsideRestsWithTheOthersUnlessHeIsLeaving)
{
    CampPlay play(4);
    auto& camp = play.Get<MapRestStation>("2_2_1");
    // A reference, so the loops below see the state change while they steer.
    auto& isResting = HeroesControlManager::Instance().IsInRestStation;
    for (float degrees : {0, 90, 270})  // a closed gate stands in the west
        for (float outside : {0.3f, 0.8f})
        {
            Vec2 way = Rotate({1, 0}, degrees), border = Border(camp, way);
            // Four heroes stand in a row along the border, at -1.5, -0.5, 0.5 and 1.5, all 1 unit
            // inside it.
            float side = -1.5f;
            for (auto* hero : play.Heroes())
                hero->PlaceAt(border - way + Rotate(way, 90) * std::exchange(side, side + 1));
            play.Heroes().front()->PlaceAt(border + way * outside);
            // He is steered along the border and not outwards, so his stop doesn't count as
            // leaving.
            play.Steer(degrees + 90, 0.1f);
            play.Release(4);
            EXPECT_TRUE(isResting) << degrees << ", " << outside;

            play.Heroes().front()->PlaceAt(border - way);  // he has strolled about
            // Small steps end close to the moment when the rest ends. The short walk after that is
            // the first sign of leaving, and a stop there must not call him back.
            while (isResting)
                play.Steer(degrees, 0.05f);
            play.Steer(degrees, 0.4f);
            play.Release(4);
            EXPECT_FALSE(isResting) << degrees << ", " << outside;
            // Takes the team away from the camp before the next case sets it up anew.
            play.Steer(degrees, 1);
        }
}

// His friends jostle the leader on his way round the gold mine.
TEST(MapRestStation, ATeamThatIsLedAlongItsBorderDoesNotComeAndGo)
{
    CampPlay play(4);
    for (float degrees : {15, 30, 60})
    {
        size_t hero = 0;
        for (Vec2 place : {Vec2{65.4f, 58.4f}, {64.6f, 59.7f}, {65.3f, 61.5f}, {63.7f, 60.5f}})
            play.Heroes()[hero++]->PlaceAt(place);
        int changes = 0;
        auto counting = Messenger::Subscribe<ChangeRestStateMessage>([&](auto&) { changes++; });
        play.Steer(degrees, 2);
        // One entry and one departure are fine; a third change would mean that the team flickers
        // on the border.
        EXPECT_LE(changes, 2) << degrees;
        play.Release(0.5f);
    }
}

// He would stand on a hero for seconds, and nobody may strike him.
TEST(MapRestStation, AnEnemyWhoHasFollowedTheTeamThereLeavesAtOnce)
{
    TeamPlay play("WorldMap", 3);
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    Vec2 camp = play.Get<MapRestStation>("2_2_1").Object().Position();
    play.PutAt(camp);
    play.Steer(0, 0.2f);
    play.Release();
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync({.id = "2001", .position = camp + Vec2{9, 0}}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    auto enemy = arrival.await_resume();
    play.Seconds(1);
    enemy->body->PlaceAt(camp + Vec2{1, 0});
    // Makes sure that he really stands inside, or else the wait for his departure would be met at
    // once.
    ASSERT_TRUE(Valley::Map().IsInCamp(enemy->position));
    EXPECT_TRUE(play.Until([&] { return !Valley::Map().IsInCamp(enemy->position); }, 4));
}

// This camp reaches far down, to its portal's foot.
TEST(MapRestStation, ATeamIsLedAStepInsideBeforeItRestsAlsoFarFromItsMiddle)
{
    CampPlay play(1);
    // The rightmost edge at the height of the middle, moved 5 down. There the distance to the
    // camp's middle is larger, though the distance to its edge is small.
    Vec2 side = Border(play.Get<MapRestStation>("2_2_1"), {1, 0}) - Vec2{0, 5};
    play.PutAt(side + Vec2{3, 0});
    play.Steer(180, 0.2f);
    // At 0.3 inside a steered team goes on unrested, while at 1.2 inside, further down, it rests.
    // The stick points along the edge both times, so only the depth differs.
    play.Heroes().front()->PlaceAt(side - Vec2{0.3f, 0});
    play.Steer(270, 0.2f);
    EXPECT_FALSE(HeroesControlManager::Instance().IsInRestStation);
    play.Heroes().front()->PlaceAt(side - Vec2{1.2f, 0});
    play.Steer(270, 0.2f);
    EXPECT_TRUE(HeroesControlManager::Instance().IsInRestStation);
}

// The dungeon's door stands close to the village's camp. The team comes in a long row.
TEST(MapRestStation, NobodyCallsTheLeaderBackIntoTheCampThatHeHasLeft)
{
    CampPlay play(4);
    auto& camp = play.Get<MapRestStation>("2_2_1");
    for (float degrees : {0, 90, 270})
    {
        Vec2 way = Rotate({1, 0}, degrees), border = Border(camp, way);
        float behind = 0.5f;
        // The row reaches inwards at 0.5, 1.2, 1.9 and 2.6 behind the border. The first place is
        // the leader's, who is then set 3 outside.
        for (auto* hero : play.Heroes())
            hero->PlaceAt(border - way * std::exchange(behind, behind + 0.7f));
        play.Heroes().front()->PlaceAt(border + way * 3);
        play.Steer(degrees, 0.2f);
        Vec2 goal = play.Heroes().front()->Position();
        play.Release(4);
        // The distance is measured from where the steering stopped; a leader who was called back
        // would walk more than 1 in these four seconds.
        EXPECT_LT(Distance(play.Heroes().front()->Position(), goal), 1) << degrees;
        EXPECT_FALSE(HeroesControlManager::Instance().IsInRestStation) << degrees;
    }
}

// Half of his friends still stand inside, the others have come along. A step to their middle would end in the camp.
TEST(MapRestStation, NobodyCallsBackALeaderWhoStopsOnHisFirstSteps)
{
    CampPlay play(4);
    auto& camp = play.Get<MapRestStation>("2_2_1");
    auto& isResting = HeroesControlManager::Instance().IsInRestStation;
    for (float degrees : {0, 270})
        for (auto& outside : {std::array{0.5f, 0.8f, -2.2f, -2.4f}, {1.8f, -0.6f, 2.1f, -0.6f}})
        {
            Vec2 way = Rotate({1, 0}, degrees), border = Border(camp, way);
            play.PutAt(border - way);
            ASSERT_TRUE(play.Until([&] { return isResting; }));
            // The product with way gives the signed distance beyond the border in that direction,
            // whatever his place along it.
            while (Dot(play.Heroes().front()->Position() - border, way) < outside[0])
                play.Steer(degrees, 1 / 60.0f);
            for (size_t friends = 1; friends < 4; friends++)
                play.Heroes()[friends]->PlaceAt(border + way * outside[friends] + Rotate(way, 90) * (friends - 2.0f));
            play.Steer(degrees, 1 / 60.0f);
            play.Release(4);
            EXPECT_FALSE(isResting) << degrees << ", " << outside[0];
        }
}

// The leader comes last then, and is still outside when the others have arrived.
TEST(MapRestStation, ATeamThatTurnsBackOnItsFirstStepsRestsAgain)
{
    CampPlay play(4);
    auto& camp = play.Get<MapRestStation>("2_2_1");
    auto& isResting = HeroesControlManager::Instance().IsInRestStation;
    for (float degrees : {0, 270})
    {
        Vec2 way = Rotate({1, 0}, degrees), border = Border(camp, way);
        play.PutAt(border - way);
        ASSERT_TRUE(play.Until([&] { return isResting; }));
        // The leader first goes 1.2 out, then everybody turns back until the team's middle is 0.5
        // inside. The check after the loops confirms that he himself is still outside.
        while (Dot(play.Heroes().front()->Position() - border, way) < 1.2f)
            play.Steer(degrees, 1 / 60.0f);
        while (Dot(play.Centre() - border, way) > -0.5f)
            play.Steer(degrees + 180, 1 / 60.0f);
        ASSERT_FALSE(camp.Holds(play.Heroes().front()->Position()));
        play.Release(4);
        EXPECT_TRUE(isResting) << degrees;
    }
}

// Else his friends, who have run ahead, would come out to him.
TEST(MapRestStation, ATeamThatIsLedInRestsAlsoIfItsLeaderComesLast)
{
    CampPlay play(4);
    for (float degrees : {0, 270})
    {
        Vec2 way = Rotate({1, 0}, degrees), border = Border(play.Get<MapRestStation>("2_2_1"), way);
        play.PutAt(border + way * 6);
        // The short walk towards the camp gives the team its heading; after that the heroes are
        // set where a longer walk might have brought them.
        play.Steer(degrees + 180, 0.2f);
        float side = -1.5f;
        for (auto* hero : play.Heroes())
            hero->PlaceAt(border - way * 1.2f + Rotate(way, 90) * std::exchange(side, side + 1));
        // Three friends are 1.2 inside while he is 2 outside, and a single frame of steering
        // inwards is all that tells his intention.
        play.Heroes().front()->PlaceAt(border + way * 2);
        play.Steer(degrees + 180, 1 / 60.0f);
        play.Release(4);
        EXPECT_TRUE(HeroesControlManager::Instance().IsInRestStation) << degrees;
    }
}

// He led them over the camp's edge, too briefly for a rest.
TEST(MapRestStation, NobodyCallsBackALeaderWhoHasOnlyPassed)
{
    CampPlay play(4);
    auto& camp = play.Get<MapRestStation>("2_2_1");
    for (float degrees : {0, 270})
    {
        Vec2 way = Rotate({1, 0}, degrees), border = Border(camp, way);
        play.PutAt(border + way * 4);
        // Here the stick points outwards from the start, so the team has not come to rest although
        // it crosses the edge.
        play.Steer(degrees, 0.2f);
        float side = -1.5f;
        for (auto* hero : play.Heroes())
            hero->PlaceAt(border - way * 0.7f + Rotate(way, 90) * std::exchange(side, side + 1));
        auto& leader = *play.Heroes().front();
        // He is 0.3 inside and his friends 0.7, and he walks on until he is 0.7 outside. They are
        // still within the camp when the stick is let go.
        leader.PlaceAt(border - way * 0.3f);
        while (Dot(leader.Position() - border, way) < 0.7f)
            play.Steer(degrees, 1 / 60.0f);
        play.Release(4);
        EXPECT_FALSE(HeroesControlManager::Instance().IsInRestStation) << degrees;
    }
}

// Else nobody would work or fight there until the player steers again.
TEST(MapRestStation, ATeamThatHasJustLeftItSeesWhatIsAroundIt)
{
    constexpr float REACH = 3;  // units
    TeamPlay play("WorldMap", 1);
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    DataManager::Local<MapData>().UnlockFog("1_2_1");
    // Loaded again so that the team begins with the statue and the village already open.
    play.LoadScene("WorldMap");
    play.Until([&] { return !play.Heroes().empty(); });
    play.Invite(5);
    play.Seconds(10);  // the first words are spoken
    Vec2 way{1, 0}, border{54, 55};
    // This camp's edge is sought from a fixed point in the village and not from the camp's own
    // middle, which is where Border would start.
    while (play.Get<MapRestStation>("1_2_1").Holds(border + way * 0.1f))
        border += way * 0.1f;
    // The five are lined up at 4, 4.8, 5.6, 6.4 and 7.2 inside. The leader and one friend are then
    // moved outside, so three remain deep in the camp.
    float behind = 4;
    for (auto* hero : play.Heroes())
        hero->PlaceAt(border - way * std::exchange(behind, behind + 0.8f));
    play.Heroes().front()->PlaceAt(border + way * 2.5f);
    play.Frames(2);
    play.Heroes()[1]->PlaceAt(border + way * 2);  // one friend has come along
    play.Steer(0, 0.2f);
    play.Release(4);
    auto crystal = EntitiesManager::Instance().CreateObjectAsync("5001", ObjectType::Crystal,
                                                                 play.Centre() + way * REACH, false, {});
    play.Until([&] { return crystal.IsDone(); });
    play.Seconds(0.5f);
    for (auto* hero : play.Heroes())
        EXPECT_TRUE(hero->Hero().currentTargetedTarget.Get()) << hero->Hero().entityId;
}

// Who steps into a camp out of a boss's mark would make the boss whole, too. One who is hurt elsewhere is no hindrance.
TEST(MapRestStation, NobodyRestsBesideAHurtBossAndItSaysWhyOnce)
{
    TeamPlay play("WorldMap", 3);
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    Vec2 camp = play.Get<MapRestStation>("2_2_1").Object().Position(), before = camp - Vec2{6, 0};
    play.PutAt(before);
    play.Steer(0, 0.2f);
    play.Release();
    // Creates a boss at the given home and takes a tenth of his health, which is enough to make
    // him count as hurt.
    auto hurtBoss = [&](Vec2 home)
    {
        auto arrival =
            EntitiesManager::Instance().CreateEnemyAsync({.id = "3002", .level = 1, .position = home, .court = 8}, {});
        play.Until([&] { return arrival.IsDone(); });
        auto boss = arrival.await_resume();
        boss->DeductHp(0.1f);
        return boss;
    };
    auto boss = hurtBoss(before - Vec2{6, 0});
    int64_t battle = EntitiesManager::CurrentBattleIndex;
    int said = 0;
    for (int steps = 0; steps < 3; steps++)
    {
        // Each round starts from the same wound, so neither healing between the visits nor
        // repeated blows change the outcome.
        boss->RestoreHp();
        boss->DeductHp(0.1f);
        play.PutAt(camp);
        play.Seconds(0.5f);
        EXPECT_FALSE(HeroesControlManager::Instance().IsInRestStation);
        said += play.Says(Localization::Text("Toast", "no_rest_in_a_boss_fight"));
        play.PutAt(before);
        play.Seconds(5);
    }
    // The reason is given in only one of the three visits, though rest is refused in all of them.
    EXPECT_EQ(said, 1);
    EXPECT_TRUE(boss->IsHurt());
    EXPECT_EQ(EntitiesManager::CurrentBattleIndex, battle);

    play.PutAt(camp);
    // The team now stays in the camp. The boss recovers meanwhile, and the rest begins without
    // another step by the player.
    EXPECT_TRUE(play.Until([] { return HeroesControlManager::Instance().IsInRestStation; }, 7)) << "he is whole again";
    play.PutAt(before);
    play.Seconds(1);
    // This boss is 19 units from the camp's middle, whereas the first one's home was 12 away, and
    // his wound must not delay the rest.
    hurtBoss(camp + Vec2{19, 0});
    play.PutAt(camp);
    play.Seconds(0.5f);
    EXPECT_TRUE(HeroesControlManager::Instance().IsInRestStation);
}

// Whoever rests outside of a camp neither fights nor can be hurt.
TEST(MapRestStation, AHeroRevivedInItBesideAHurtBossDoesNotRestWhenHeHasLeftIt)
{
    TeamPlay play("WorldMap", 1);
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    Vec2 camp = play.Get<MapRestStation>("2_2_1").Object().Position();
    play.PutAt(camp - Vec2{6, 0});
    play.Steer(0, 0.2f);
    play.Release();
    auto boss = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "3002", .level = 1, .position = camp - Vec2{12, 0}, .court = 8}, {});
    ASSERT_TRUE(play.Until([&] { return boss.IsDone(); }));
    boss.await_resume()->DeductHp(0.5f);
    play.PutAt(camp);
    // The camp has to notice the hero before he falls, so that he is revived in it while the boss
    // is still hurt.
    play.Frames(2);
    play.Heroes()[0]->Model().DeductHp(1);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::ReviveMapTriggered});
    ASSERT_TRUE(play.Until([&] { return !play.Heroes().empty(); }));
    play.Steer(0, 3);
    // Confirms that three seconds of walking were enough to leave the camp; otherwise the last
    // check would say nothing about heroes outside.
    EXPECT_FALSE(Valley::Map().IsInCamp(play.Centre()));
    EXPECT_FALSE(play.Heroes()[0]->Hero().IsResting());
}
