#include "game/gameplay/MapZone.h"
#include "game/player/PlayerService.h"
#include "game/player/SaveLoadService.h"
#include "game/presentation/QuestPointer.h"

#include "tests/game/Roads.h"
#include "tests/game/Traveller.h"

#include <malloc.h>

namespace
{
// All that is saved but for the time spent, which goes on.
Json Progress()
{
    Json documents;
    Singleton::Of<PlayerService>().Player.ForEach(
        [&](auto& component, const char* collection)
        {
            documents[collection] = Json::parse(SaveLoadService::ToDocument(*component));
            documents[collection].erase("online_time");
        });
    return documents;
}
}

// The game's main test: all that a new player does, from the title on, in the order in which the game leads him there.
TEST(Story, ANewPlayerFindsHisWay)
{
    auto& player = DataManager::Local();
    Traveller traveller;
    traveller.FollowStory(16);
    traveller.Restart();
    EXPECT_EQ(traveller.CurrentQuest(), 16);
    traveller.FollowStory(35);  // past the first boss
    EXPECT_LT(traveller.Minutes(), 90) << traveller.Diary();
    traveller.Teleport("2_2", "1_2");
    EXPECT_LT(Roads::Length(traveller.Team(), Roads::HOME), 20);
    Application::Farewell();  // rewards that still fly are his
    Json saved = Progress();
    traveller.Restart();
    Json changes = Json::diff(saved, Progress());
    EXPECT_TRUE(changes.empty()) << "coming back changed " << changes.dump(4);

    traveller.FollowStory(44);  // into the first dungeon
    traveller.Climb();
    EXPECT_EQ(player.GetChallengeCountUsedTimes(ChallengeType::TowerTrial), 1);
    traveller.BeatTheMimic();
    EXPECT_EQ(player.GetChallengeCountUsedTimes(ChallengeType::Golden), 1);
    traveller.ClaimQuests();
    int64_t gold = player.GetResource(ResourceType::Gold);
    traveller.TakePresents();
    EXPECT_FALSE(Singleton::Of<PlayerService>().Player.BattlePass->FreeReceived.empty());
    EXPECT_GE(player.GetResource(ResourceType::Gold), gold + 200);

    traveller.SaveToTheCloud();
    traveller.BuyAComputer();
    EXPECT_EQ(traveller.CurrentQuest(), 1);
    traveller.LoadFromTheCloud();
    traveller.FollowStory(45);
}

// To be started by hand, for it takes minutes: whether the story keeps its pace. SEED=2 throws other dice.
TEST(Story, DISABLED_TenHours)
{
    auto* seed = getenv("SEED");
    Traveller traveller(seed ? strtoull(seed, nullptr, 10) : 1);
    std::vector<size_t> memory;  // in MB
    for (int hour = 1; hour <= 10; hour++)
    {
        traveller.FollowStory(INT32_MAX, float(60 * hour));
        memory.push_back((mallinfo2().uordblks + mallinfo2().hblkhd) >> 20);
        fmt::print("{} h: quest {}, level {}, {} MB\n", hour, traveller.CurrentQuest(),
                   DataManager::Local().PlayerLevel(), memory.back());
    }
    EXPECT_LT(memory.back(), memory.front() + 10);
    EXPECT_THAT(traveller.CurrentQuest(), testing::AllOf(testing::Ge(93), testing::Le(187)));
    EXPECT_THAT(DataManager::Local().PlayerLevel(), testing::AllOf(testing::Ge(18), testing::Le(36)));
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
