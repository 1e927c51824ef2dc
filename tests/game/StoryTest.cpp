#include "engine/base/Random.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/core/TimeManager.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/Veil.h"
#include "game/gameplay/MapZone.h"
#include "game/gameplay/QuestPointer.h"
#include "game/gameplay/WorldMapChunk.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/player/SaveLoadService.h"

#include "tests/game/Beginning.h"
#include "tests/game/Roads.h"
#include "tests/game/Traveller.h"

#include <malloc.h>

#include <thread>

namespace
{
// Everything that is saved except what time alone changes: the time spent in the game, and what lies in the mines.
Json Progress()
{
    Json documents;
    Singleton::Of<PlayerService>().Player.ForEach(
        [&](auto& component, const char* collection)
        {
            documents[collection] = Json::parse(SaveLoadService::ToDocument(*component));
            for (auto* key : {"online_time", "mining_value_can_claim_dictionary", "mining_check_point_time_dictionary"})
                documents[collection].erase(key);
        });
    return documents;
}
}

// The game's main test: does everything that a new player does, in the order in which the game leads him there.
TEST(Story, ANewPlayerFindsHisWay)
{
    auto& player = DataManager::Local();
    Traveller traveller;
    int32_t fog = QuestFor(GameActionType::UnlockMapFog, "2_1_2");
    traveller.FollowStory(fog);
    traveller.Restart();
    EXPECT_EQ(traveller.CurrentQuest(), fog);
    traveller.FollowStory(QuestFor(GameActionType::ConstructTeleportation, "2_2") + 1);  // past the first boss
    EXPECT_LT(traveller.Minutes(), 90) << traveller.Diary();
    traveller.Teleport("2_2", "1_2");
    EXPECT_LT(Roads::Length(traveller.Team(), Roads::HOME), 20);
    Application::Farewell();  // rewards that are still flying belong to the player
    Json saved = Progress();
    traveller.Restart();
    Json changes = Json::diff(saved, Progress());
    EXPECT_TRUE(changes.empty()) << "coming back changed " << changes.dump(4);

    int32_t captive = QuestFor(GameActionType::SaveHero, "1008");
    traveller.FollowStory(captive);  // past the first dungeon, until the trials open
    // The traveller may have tried the trials before, for their rewards.
    auto tries = [&](ChallengeType type) { return player.GetChallengeCountUsedTimes(type); };
    int32_t climbed = tries(ChallengeType::TowerTrial);
    traveller.Climb();
    EXPECT_EQ(tries(ChallengeType::TowerTrial), climbed + 1);
    traveller.BeatTheMimic();
    EXPECT_GE(tries(ChallengeType::Golden), 1) << "today, once";
    traveller.ClaimQuests();
    int64_t gold = player.GetResource(ResourceType::Gold);
    traveller.TakePresents();
    EXPECT_FALSE(Singleton::Of<PlayerService>().Player.BattlePass->FreeReceived.empty());
    EXPECT_GT(player.GetResource(ResourceType::Gold), gold);

    traveller.SaveToTheCloud();
    traveller.BuyAComputer();
    EXPECT_EQ(traveller.CurrentQuest(), 1);
    traveller.LoadFromTheCloud();
    traveller.FollowStory(captive + 1);
}

// To be started by hand, because it takes minutes: checks that the story keeps its pace, from the title to the last
// boss. SEED=2 uses other random numbers. The progress at the beginning of each region, before each boss and at the end
// is kept in build/journeys/SEED/QUEST. FROM=build/journeys/1/89 goes on there, and UNTIL=107 ends sooner.
TEST(Story, DISABLED_ToTheLastBoss)
{
    auto given = [](const char* name, const char* otherwise) { return std::string(getenv(name) ?: otherwise); };
    auto seed = given("SEED", "1"), from = given("FROM", "");
    Traveller traveller(std::stoull(seed), from);
    int32_t last = std::stoi(given("UNTIL", "0"));
    std::string region;
    int32_t kept = 0;
    std::vector<size_t> memory;  // in MB
    fmt::print("{} MB |\n", TravelLog::TableHead());
    auto keep = [&]
    { traveller.KeepProgress(SourcePath(fmt::format("/build/journeys/{}/{}", seed, traveller.CurrentQuest()))); };
    auto goOn = [&]
    {
        auto quest = DataManager::Config().Find<StoryQuestConfig>(traveller.CurrentQuest());
        bool isBoss = quest->questType == GameActionType::KillEnemy && Constant::IsVisualBoss(quest->targetId);
        bool isGate = quest->questType == GameActionType::UnlockMapFog &&
                      std::exchange(region, quest->chunkViewId) != quest->chunkViewId;
        if ((isBoss || isGate) && std::exchange(kept, quest->id) != quest->id)
            keep();
        return !(last ? traveller.CurrentQuest() >= last : traveller.HasFinishedTheStory());
    };
    for (float hour = 60; goOn();)
    {
        traveller.FollowStory(traveller.CurrentQuest() + 1, hour);
        if (traveller.Minutes() >= hour || !goOn())
        {
            memory.push_back((mallinfo2().uordblks + mallinfo2().hblkhd) >> 20);
            fmt::print("{} {} |\n", traveller.Log.TakeRow(), memory.back());
            fflush(stdout);
            hour += 60;
        }
    }
    keep();
    auto errand = traveller.Log.LongestErrand(), wait = traveller.Log.LongestWithoutNews();
    fmt::print("{}{:.1f} h, {} defeats, an errand takes {:.1f} min, the longest {}, longest without anything new {}\n",
               traveller.Log.LongOnes(), traveller.Minutes() / 60, traveller.Log.Defeats(), traveller.Log.MeanErrand(),
               errand.ToText(), wait.ToText());
    // Memory varies from region to region, so the lowest of the last values is compared with the highest of the first
    // ones.
    size_t few = std::min<size_t>(memory.size(), 3);
    EXPECT_LT(*std::min_element(memory.end() - few, memory.end()),
              *std::max_element(memory.begin(), memory.begin() + few) + 10);
    EXPECT_LE(traveller.Log.MostDefeats(), 4);
    // An errand is meant to take two to five minutes, and something new to come every ten: the rest is luck.
    EXPECT_LE(traveller.Log.MeanErrand(), 4);
    EXPECT_LE(errand.minutes, 8);
    EXPECT_LE(wait.minutes, 14);
    if (from.empty() && !last)
        EXPECT_THAT(traveller.Minutes() / 60, testing::AllOf(testing::Ge(6.5f), testing::Le(10)));
}

// Whoever looks into a journey that went wrong must be able to repeat it.
TEST(Story, GoesTheSameWayOnASlowComputer)
{
    auto begin = [](std::chrono::milliseconds delay)
    {
        Play play;
        std::vector<std::tuple<uint32_t, DateTime, size_t>> frames;
        auto goOn = [&](int count)
        {
            for (int i = 0; i < count; i++)
            {
                std::this_thread::sleep_for(delay);
                play.Frames();
                frames.emplace_back(Random::Bits(), TimeManager::Instance().Time(), Tasks::WaitingCount());
            }
        };
        play.LoadScene("Start");
        goOn(60);
        play.Click("tap_to_start");
        goOn(240);
        return frames;
    };
    using namespace std::chrono_literals;
    auto quick = begin(0ms), slow = begin(4ms);
    EXPECT_EQ(std::ranges::mismatch(quick, slow).in1 - quick.begin(), ssize(quick)) << "the first frame that differs";
}

// The pub takes all gold, and then only gold raises the best heroes: the player would wait before the last fight. The
// others eat whatever there is, so food comes just before they are to grow.
TEST(Story, PaysForTheHeroLevelsThatItWants)
{
    constexpr int32_t LEVEL = 39;  // of the best heroes by then
    Play play;
    play.LoadScene("WorldMap");
    auto& config = DataManager::Config();
    ASSERT_TRUE(play.Until([&] { return bool(config.GetData<StoryQuestConfig>()); }));
    auto price = config.Find<ResourceUpgradeHeroConfig>(LEVEL)->requiredResourceData.front();
    int64_t paid = 0, lastPaid = 0;
    bool paysFood = false;
    for (auto& quest : config.Loaded<StoryQuestConfig>()->items)
    {
        if (quest.questType == GameActionType::Recruit)
            paid = 0;
        else if (quest.questType == GameActionType::UpgradeHero)
        {
            lastPaid = paid;
            EXPECT_TRUE(paysFood) << quest.id;
        }
        paysFood = std::ranges::count(quest.gainResourceData, ResourceType::Food, &ResourceData::resourceType) > 0;
        for (auto& reward : quest.gainResourceData)
            paid += reward.resourceType == price.resourceType ? reward.resourceNumber : 0;
    }
    EXPECT_GE(lastPaid, price.resourceNumber);
}

TEST(Story, EveryPlaceIsOpenWhenTheStoryLeadsThereAndHasRoomForWhoLivesThere)
{
    Play play;
    play.LoadScene("WorldMap");
    auto& config = DataManager::Config();
    ASSERT_TRUE(play.Until([&] { return bool(config.GetData<StoryQuestConfig>()); }));
    for (auto* zone : World::FindAll<MapZone>(true))
    {
        size_t inhabitants = 0;
        for (auto& info : zone->GetWorldSpawnedZonesInfo())
            inhabitants += info.randomSpawnedPoints.size();
        EXPECT_GE(zone->GetAreaRandomPoints().size(), inhabitants) << zone->ZoneFullId();
    }
    for (auto& quest : config.Loaded<StoryQuestConfig>()->items)
        if (quest.questType == GameActionType::UnlockMapFog)
            DataManager::Local().UnlockFog(quest.targetId);
        else if (Vec2 place = QuestPointer::GetQuestPosition(quest); place != Vec2{})
            EXPECT_TRUE(Roads::IsOpen(place)) << "quest " << quest.id << " at " << place.x << ", " << place.y;
}

// He comes back every few minutes, and others live behind him.
TEST(Story, NoBossStandsOnTheWayToAnotherRegionOrAChestNorAmongOthers)
{
    Play play;
    play.LoadScene("WorldMap");
    auto zones = World::FindAll<MapZone>(true);
    std::erase_if(zones, [](auto* zone) { return zone->confinedAreaType != ConfinedAreaType::Boss; });
    ASSERT_FALSE(zones.empty());
    auto expectNoBoss = [&](Vec2 from, Vec2 to, const std::string& goal)
    {
        constexpr float TEAM = 1;  // units that the team needs on each side of its way
        for (auto* boss : zones)
            for (float share = 0; share <= 1; share += 0.02f)
                ASSERT_GT(Distance(boss->Object().Position(), from + (to - from) * share),
                          Constant::BOSS_WORLD_SIGHT + TEAM)
                    << boss->ZoneFullId() << " on the way to " << goal;
    };
    for (auto* goal : zones)
        for (Vec2 at = Roads::HOME, there = goal->Object().Position(); Roads::PartAt(at) != Roads::PartAt(there);)
        {
            Vec2 next = Roads::Next(at, there);
            expectNoBoss(at, next, goal->ZoneFullId());
            at = next;
        }

    constexpr float ROOM = 1;
    for (auto* boss : zones)
        for (auto* other : World::FindAll<MapZone>(true))
            if (other->confinedAreaType != ConfinedAreaType::Boss)
                for (Vec2 place : other->GetAreaRandomPoints())
                {
                    bool isEnemy = other->confinedAreaType == ConfinedAreaType::Enemy;  // others don't stroll about
                    EXPECT_GT(Distance(boss->Object().Position(), place),
                              isEnemy ? Constant::BOSS_WORLD_COURT + ROOM : Constant::BOSS_WORLD_SIGHT + ROOM)
                        << other->ZoneFullId() << " lies in the court of " << boss->ZoneFullId();
                }

    constexpr float STROLL = 4;  // from his court
    for (auto* region : World::FindAll<WorldMapChunk>(true))
        for (Vec2 chest : region->ChestSpawnPositions())
        {
            for (auto* boss : zones)
                EXPECT_GT(Distance(boss->Object().Position(), chest), Constant::BOSS_WORLD_SIGHT + STROLL)
                    << boss->ZoneFullId() << " sits on a chest";
            for (Vec2 next : region->ChestSpawnPositions())
                expectNoBoss(chest, next, "a chest");
        }
}

// Whoever stands there sees where the next blow falls.
TEST(Story, WhatIsLargeInABosssCourtFadesOverHisMarks)
{
    constexpr float LARGE = 4;  // square units
    Play play;
    play.LoadScene("WorldMap");
    auto fades = [](const SceneObject* part)
    {
        while (part && !part->Get<Veiled>())
            part = part->Parent();
        return part != nullptr;
    };
    for (auto* court : World::FindAll<MapZone>(true))
        if (court->confinedAreaType == ConfinedAreaType::Boss)
            for (auto* thing : World::FindAll<SpriteRenderer>(true))
                if (Box picture = thing->Bounds();
                    thing->layer == WorldLayer::Standing && picture.size.x * picture.size.y > LARGE &&
                    Distance(picture.Centre(), court->Object().Position()) < Constant::BOSS_WORLD_COURT)
                    EXPECT_TRUE(fades(&thing->Object())) << thing->sprite.Key() << " in " << court->ZoneFullId();
}
