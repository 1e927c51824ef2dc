#include "game/player/PlayerService.h"

#include "tests/game/Traveller.h"

// The game's main test: all that a new player does, from the title on, in the order in which the game leads him there.
TEST(Story, ANewPlayerFindsHisWay)
{
    auto& player = DataManager::Local();
    Traveller traveller;
    traveller.FollowStory(10);
    traveller.Restart();
    EXPECT_EQ(traveller.CurrentQuest(), 10);
    traveller.FollowStory(44);  // past the first boss, into the first dungeon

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
