/*
 * Sends the heroes behind a house and back, one after the other, and checks that the house stays
 * see-through shortly after each return and is fully opaque a second after the last.
 */
#include "engine/drawing/SpriteRenderer.h"

#include "tests/game/gameplay/TeamPlay.h"

TEST(Veil, AHouseStaysTransparentUntilTheWholeTeamHasPassedBehindIt)
{
    TeamPlay play("gggggggg gggggggg gggggggg gggggggg gggggggg", {4, 4}, "use house_1 house at=(8, 8)\n");
    Vec2 beside{2, 2}, behind{8, 9.5f};
    play.PutAt(beside);
    auto opacity = [&] { return play.Get<SpriteRenderer>("house").GetColor().a; };
    for (auto* hero : play.Heroes())
    {
        hero->PlaceAt(behind);
        play.Seconds(0.2f);
        EXPECT_LT(opacity(), 0.8f);
        hero->PlaceAt(beside);
        play.Seconds(0.2f);
        EXPECT_LT(opacity(), 0.8f) << "it would flicker";
    }
    play.Seconds(1);
    EXPECT_EQ(opacity(), 1);
}
