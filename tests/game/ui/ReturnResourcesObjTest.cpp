/*
 * Fills reward cells with resources or equipment and checks their pictures, and then presses them
 * to see the tooltip. One cell is filled again and again, so whatever an earlier filling leaves
 * behind would show. The tooltip is a single box shared by the cells; the tests watch its alpha to
 * see whether it is open and its corners to see to which side it opens.
 */
#include "game/ui/ReturnResourcesObj.h"
#include "game/config/ShopTables.h"
#include "game/player/InventoryData.h"

#include "game/config/ConfigDataManager.h"

#include "tests/Play.h"

namespace
{
constexpr const char* SCENE = R"(
object screen
    Canvas
    use reward_cell cell
        Rect anchor=BottomLeft place=(300, 300)
    use reward_cell neighbour
        Rect anchor=BottomLeft place=(100, 300)
    use ui_info_box tips
)";
}

TEST(ReturnResourcesObj, ShowsEachThingInItsRarity)
{
    Play play(SCENE);
    // The pictures and frames of hero fragments depend on this table, so it must have arrived
    // before the first cell is filled.
    auto load = ConfigDataManager::Instance().Load<HeroFragmentConfig>({});
    ASSERT_TRUE(play.Until([&] { return load.IsDone(); }));
    auto& cell = play.Get<ReturnResourcesObj>("cell");
    auto key = [&](const char* name) { return play.Get<Image>(name).GetSprite().Key(); };

    struct Case
    {
        ResourceData resource;
        const char *picture, *sprite, *frame;
    };
    // The hero comes last, so his portrait is still on when the same cell gets a sword below.
    for (auto& [resource, picture, sprite, frame] :
         {Case{{ResourceType::Gold, 0, 1500}, "icon", "SpriteIconAtlas[Gold]", "SpriteHeroAtlas[Legend]"},
          Case{{ResourceType::LostCityScrollRare, 0, 2},
               "icon",
               "SpriteIconAtlas[LostCityScrollRare]",
               "SpriteHeroAtlas[Rare]"},
          Case{{ResourceType::HeroFragment, 1001, 6}, "portrait", "SpriteHeroAtlas[1001]", "SpriteHeroAtlas[Common]"}})
    {
        cell.Init(resource);
        EXPECT_EQ(key(picture), sprite);
        EXPECT_TRUE(play.Find(picture).IsActive());
        // Exactly one of the two pictures may be on, as they share the cell.
        EXPECT_NE(play.Find("icon").IsActive(), play.Find("portrait").IsActive());
        EXPECT_EQ(key("cell"), frame);
        EXPECT_EQ(play.Get<Label>("amount").Text(), std::to_string(resource.resourceNumber));
    }
    // Equipment goes through an Init of its own. It is a single piece, so the amount left by the
    // hero must be hidden, and the icon must come back in place of the portrait.
    EquipmentData sword;
    sword.EquipmentType = EquipmentType::Weapon;
    sword.SetEquipmentType = SetEquipmentType::Set1;
    sword.EquipmentRarity = RarityType::Epic;
    cell.Init(sword);
    EXPECT_EQ(key("icon"), "SpriteEquipmentIconAtlas[11]");
    EXPECT_TRUE(play.Find("icon").IsActive());
    EXPECT_FALSE(play.Find("portrait").IsActive()) << "the hero before";
    EXPECT_EQ(key("cell"), "SpriteHeroAtlas[Epic]");
    EXPECT_FALSE(play.Find("amount").IsActive());
}

TEST(ReturnResourcesObj, APressTellsWhatItIsUnlessTheWindowWantsIt)
{
    Play play(SCENE);
    auto& cell = play.Get<ReturnResourcesObj>("cell");
    auto& box = play.Get<CanvasGroup>("box");
    int claims = 0;
    // The callback counts the press and returns true, which means that the window has dealt with
    // it, so no tooltip opens.
    cell.Init({ResourceType::Wood, 0, 1}, [&] { return ++claims > 0; });
    play.Click("cell");
    play.Seconds(0.3f);
    EXPECT_EQ(claims, 1);
    EXPECT_EQ(box.alpha, 0);

    // Filling the cell without a callback must also forget the former one, so claims stays at 1.
    cell.Init({ResourceType::Gold, 0, 1});
    play.Click("cell");
    play.Seconds(0.3f);
    EXPECT_EQ(claims, 1) << "the window before";
    EXPECT_EQ(box.alpha, 1);
    EXPECT_EQ(play.Get<Label>("title").Text(), Localization::Text("Resource", "gold"));
    // The cell is in the lower left, so its tooltip opens up and to the right. It stays when another one is asked for.
    EXPECT_GT(box.Rect().WorldBox().Centre().x, 300);
    EXPECT_GT(box.Rect().WorldBox().min.y, 300);
    // While a tooltip is open, a request for another one is ignored and the title stays.
    InfoBoxController::Instance().ShowInfo({"other", ""});
    EXPECT_EQ(play.Get<Label>("title").Text(), Localization::Text("Resource", "gold"));

    // Wherever the player presses, that only puts the tooltip away.
    play.Click("cell");
    // Closing takes effect at once, while opening was given 0.3 s. The press on the cell itself
    // must not open the tooltip again either.
    EXPECT_EQ(box.alpha, 0);
    play.Get<ReturnResourcesObj>("neighbour").Init({ResourceType::Wood, 0, 1});
    Vec2 neighbour = play.Find("neighbour").Get<RectTransform>()->WorldBox().Centre();
    // Tries empty space, the tooltip itself and another cell. The neighbour has been filled, so it
    // would have a tooltip to show, but the press must not open it.
    for (Vec2 place : {Vec2{1500, 900}, box.Rect().WorldBox().Centre(), neighbour})
    {
        play.Click("cell");
        play.Seconds(0.3f);
        EXPECT_EQ(box.alpha, 1);
        play.Click(place);
        EXPECT_EQ(box.alpha, 0) << place.x;
    }
    // In the upper right the tooltip opens down and to the left.
    play.Find("cell").SetPosition({1700, 900});
    play.Click("cell");
    play.Seconds(0.3f);
    EXPECT_LT(box.Rect().WorldBox().Centre().x, 1700);
    EXPECT_LT(box.Rect().WorldBox().Max().y, 900);
    // The tooltip goes with its cell, as when the back key closes the window.
    play.Find("cell").Destroy();
    // Nobody presses anything here: within two frames the box must notice by itself that its cell
    // is gone.
    play.Frames(2);
    EXPECT_EQ(box.alpha, 0);
}
