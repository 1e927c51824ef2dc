/*
 * Sends resource icons from a point on the screen to the counter of their kind and follows them
 * until they land. The scene has a gold counter at the upper right and a wood counter at the upper
 * left, so the direction of a flight tells which counter was chosen. The tests see the icons only
 * through their places in the air: they count them, check how far they spread and note where the
 * last ones were.
 */
#include "game/ui/ResourceVisualDisplayer.h"

#include "game/core/GameManager.h"
#include "game/ui/ToastManager.h"

#include "tests/Play.h"

namespace
{
constexpr const char* SCENE = R"(
object screen
    Canvas
    object gold
        Rect anchor=TopRight size=(60, 60)
        PointResourceSign collect={type=Gold}
    object wood
        Rect anchor=TopLeft size=(60, 60)
        PointResourceSign collect={type=Wood}
    use ui_windows
        WindowNavigator
    use ui_collect_visuals icons
)";

// An empty result means that everything has landed, and the tests wait for that.
std::vector<Vec2> Flying()
{
    std::vector<Vec2> places;
    for (auto* icon : ResourceVisualDisplayer::Instance().Object().GetAllInChildren<RewardVisualCollectItem>())
        places.push_back(icon->Object().Position());
    return places;
}
}

TEST(ResourceVisualDisplayer, IconsBurstOutAndLandInTheirCounter)
{
    Play play(SCENE);
    auto& displayer = play.Get<ResourceVisualDisplayer>();
    GameManager::Instance().StopGameFlow();
    // The amount does not fit into 32 bits and still gives just ten icons, so their number is
    // capped.
    displayer.ShowVisualResources({ResourceType::Gold, 0, 5'000'000'000}, {}, 0.2f);
    EXPECT_EQ(Flying().size(), 10u);
    for (Vec2 place : Flying())
    {
        // Without a given place the icons start around the centre. A spread of 0.2 allows 0.2 *
        // 1920 = 384 to each side and a third of that share, 72, up and down; the 1 is for
        // rounding.
        EXPECT_LE(std::abs(place.x - 960), 0.2f * 1920 + 1);
        EXPECT_LE(std::abs(place.y - 540), 0.2f / 3 * 1080 + 1);
    }
    // From (1900, 20) a spread of 0.3 could reach 576 further right, far off the screen, so the
    // places must be held inside it. The amount of -3 adds no icon: 10 and 3 make 13.
    displayer.ShowVisualResources({ResourceType::Wood, 0, 3}, {1900, 20}, 0.3f);
    displayer.ShowVisualResources({ResourceType::Wood, 0, -3}, {}, 0.3f);
    EXPECT_EQ(Flying().size(), 13u);
    for (Vec2 place : Flying())
        EXPECT_TRUE(place.x >= 0 && place.x <= 1920 && place.y >= 0 && place.y <= 1080);

    // Just before the last icons land, they are at their counters.
    Vec2 last;
    ASSERT_TRUE(play.Until(
        [&]
        {
            auto flying = Flying();
            last = flying.empty() ? last : flying.front();
            return flying.empty();
        },
        5));
    // Either kind may land last, so the nearer of the two counters decides.
    float toGold = (last - play.Find("gold").Position()).Length(),
          toWood = (last - play.Find("wood").Position()).Length();
    EXPECT_LT(std::min(toGold, toWood), 250);
    GameManager::Instance().ContinueGameFlow();
}

TEST(ResourceVisualDisplayer, WithoutACounterOfTheirOwnIconsFlyToTheFirstOne)
{
    Play play(SCENE);
    auto& toasts = play.Get<ToastManager>();
    // With the gold counter switched off, the wood counter at the upper left is the only one left
    // to fly to.
    play.Find("gold").SetActive(false);
    toasts.ShowToastWithVisualResource(ResourceData{ResourceType::Gold, 0, 1}, {}, 0);
    toasts.ShowToastWithVisualResource(ResourceData{ResourceType::HeroFragment, 1001, 5}, {}, 0);
    // Two rewards are shown, but together they put only one icon into the air.
    EXPECT_EQ(Flying().size(), 1u);
    float left = 960;
    // Keeps the smallest x seen on the way from the centre at 960. The check for an empty list
    // must come first, as there is no element 0 once the icon has landed.
    play.Until([&] { return Flying().empty() || (left = std::min(left, Flying()[0].x)) < 100; }, 5);
    EXPECT_LT(left, 100);
    play.Find("wood").SetActive(false);
    // The icon in flight still has to finish though its counter has just gone. Afterwards, with no
    // counter at all, a new reward must not start any icon.
    play.Until([&] { return Flying().empty(); }, 5);
    ResourceVisualDisplayer::Instance().ShowVisualResources({ResourceType::Gold, 0, 1}, {}, 0);
    EXPECT_TRUE(Flying().empty());
}
