#include "tests/game/Traveller.h"

// The game's main test: from the landing on the beach into the Whisper Wood, as a player plays it.
TEST(Story, DISABLED_LeadsFromTheBeachIntoTheWood)
{
    Traveller traveller;
    traveller.FollowStory(10);
    traveller.Restart();
    EXPECT_EQ(traveller.CurrentQuest(), 10);
    traveller.FollowStory(24);
}
