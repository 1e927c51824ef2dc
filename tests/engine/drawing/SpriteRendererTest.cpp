/*
 * Tests how sprites are put on the screen, by drawing a small scene and reading single pixels from
 * the picture. Each test adds objects written as content to a play that already has a camera,
 * takes a picture and compares the colour at a place of the world with the sprite expected on top.
 * Other tests follow the atlas behind the sprites: when it is requested, how a handler answers,
 * and when it is released again.
 */
#include "tests/engine/drawing/TestAtlas.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"

namespace
{
struct WorldPicture : testing::Test
{
    AtlasPlay play;
    // The camera has to be there before the first look, since places of the world are turned into
    // pixels through the main camera.
    WorldPicture() { play.Add("object camera\n    Camera size=5\n"); }

    // Takes a new picture at each call, so a check sees what the lines before it changed.
    Color At(Vec2 world) { return play.At(play.Picture(), world); }
};
}

TEST_F(WorldPicture, TheLowerFootIsDrawnOverTheHigherOne)
{
    play.Add("object front at=(0, -0.25)\n"
             "    SpriteRenderer sprite=Test[red]\n"
             "object back at=(0.25, 0.25)\n"
             "    SpriteRenderer sprite=Test[green]\n"
             "    object lamp at=(0, -0.5)\n"  // lower than the front's foot, but part of the back
             "        SpriteRenderer sprite=Test[blue]\n"
             "object ground at=(0, -3)\n"
             "    SpriteRenderer sprite=Test[white] layer=Ground\n"
             "    object flower at=(0, 0.5)\n"
             "        SpriteRenderer sprite=Test[red] layer=Ground\n"
             "        object leaf\n"
             "            SpriteRenderer sprite=Test[blue] layer=Ground order=-1\n");
    // The front covers y from -0.25 to 0.75, and the lamp, at (0.25, -0.25) in the world, covers
    // this place too. Red wins because the lamp is sorted with its parent's foot at 0.25.
    EXPECT_THAT(At({0.25f, 0}), IsColor(RED));
    // The front ends at x = 0.5, so what remains is the lamp over its own parent. At y = 1 the
    // lamp has ended as well, and the back shows.
    EXPECT_THAT(At({0.6f, 0.5f}), IsColor(BLUE));
    EXPECT_THAT(At({0.6f, 1}), IsColor(GREEN));
    // Ground, flower and leaf all cover this place. The flower lies over its parent although its
    // foot is higher, and order=-1 puts the leaf beneath the flower.
    EXPECT_THAT(At({0, -2.25f}), IsColor(RED));
    play.Find("front").SetPosition({0, 0.5f});
    // The front's foot is now at 0.5, behind the back's 0.25, so the back and its lamp cover it.
    EXPECT_THAT(At({0.25f, 0.6f}), IsColor(BLUE));
    play.Find("back").SetActive(false);
    EXPECT_THAT(At({0.25f, 0.6f}), IsColor(RED));
}

TEST_F(WorldPicture, AGroupStandsAndFadesAsOne)
{
    play.Add("object wolf at=(0, 0)\n"
             "    WorldGroup alpha=0.5\n"
             "    object body at=(0, 0)\n"
             "        SpriteRenderer sprite=Test[red]\n"
             "    object bar at=(0, 0.5)\n"  // its own foot is behind the tree's
             "        SpriteRenderer sprite=Test[green]\n"
             "object tree at=(0, 0.25)\n"
             "    SpriteRenderer sprite=Test[blue]\n");
    EXPECT_THAT(At({0, 0.1f}), IsColor(Color{0.5f, 0, 0}));
    // The bar hides the body inside the group, then the whole is mixed half and half with the blue
    // tree. Fading each sprite by itself would give (0.25, 0.5, 0.25).
    EXPECT_THAT(At({0, 0.75f}), IsColor(Color{0, 0.5f, 0.5f}));  // the red body does not shine through
}

TEST_F(WorldPicture, ASpriteShowsItsLook)
{
    struct Case
    {
        const char* look;
        Vec2 at;
        Color expected;
    };
    constexpr float LIGHT = 150.0f / 256;
    // The colour multiplies, alpha included: red 1 * 0.5 at alpha 0.5 over black is 0.25. The fill
    // is mixed into the picture first, by its own alpha. The red sprite ends at x = -0.5, so -0.52
    // meets only the outline. The panel reaches 0.75 from its centre, and 0.6 lies in its red
    // frame. A sector runs clockwise from its start, where 90 is straight up: 90 degrees show the
    // upper right quarter, 270 all but the upper left.
    const Case CASES[] = {
        {"color=#8080ff80", {0, 0.5f}, {0.25f, 0, 0}},
        {"fill=#0000ff80", {0, 0.5f}, {0.5f, 0, 0.5f}},
        {"fill=#0000ff80 color=#ffffff80", {0, 0.5f}, {0.25f, 0, 0.25f}},
        {"sprite=Test[green] grey=true", {0, 0.5f}, {LIGHT, LIGHT, LIGHT}},
        {"outline=#0000ff", {-0.52f, 0.5f}, BLUE},
        {"outline=#0000ff", {-0.48f, 0.5f}, RED},
        {"sprite=Test[panel] sector=90 sectorFrom=90", {0.6f, 0.6f}, RED},
        {"sprite=Test[panel] sector=90 sectorFrom=90", {0.6f, -0.6f}, BLACK},
        {"sprite=Test[panel] sector=90 sectorFrom=90", {-0.6f, 0.6f}, BLACK},
        {"sprite=Test[panel] sector=270 sectorFrom=90", {0.6f, -0.6f}, RED},
        {"sprite=Test[panel] sector=270 sectorFrom=90", {-0.6f, -0.6f}, RED},
        {"sprite=Test[panel] sector=270 sectorFrom=90", {-0.6f, 0.6f}, BLACK},
        {"sprite=Test[panel] sector=0", {0.6f, 0.6f}, BLACK},
    };
    for (auto& [look, at, expected] : CASES)
    {
        // A look that names its own sprite must not get a second one.
        std::string sprite = std::string_view(look).starts_with("sprite") ? "" : "sprite=Test[red] ";
        auto& object = play.Add("object thing\n    SpriteRenderer " + sprite + look + "\n");
        EXPECT_THAT(At(at), IsColor(expected)) << look;
        object.Destroy();
        // Destroyed objects go at the end of a frame, so one has to pass before the next case
        // draws at the same place.
        play.Frames();
    }
}

TEST_F(WorldPicture, NineSlicesKeepTheirFrame)
{
    auto panel = Assets::Get<Sprite>("Test[panel]");
    auto paint = [&](Box box, float scale)
    {
        return Graphics::TakePicture(
            [&](Painter& painter)
            {
                // Turns the y axis upwards, and the reader below turns it back with 719 - y.
                painter.SetSpace({1, 0, 0, -1, 0, 720});
                panel->PaintInto(painter, box, scale, {});
            });
    };
    paint({}, 1);  // requests the pixels
    // Without this the second painting could still lack the pixels that the first one asked for.
    Atlases::FinishRequests();
    Screenshot image = paint({{100, 100}, {500, 200}}, 0.5f);
    auto at = [&](float x, float y) { return image.At(int(x), 719 - int(y)); };
    // The box spans x from 100 to 600. At scale 0.5 the frame is 16 wide instead of 32, so it ends
    // at 116 and begins again at 584.
    EXPECT_THAT(at(114, 200), IsColor(RED));
    EXPECT_THAT(at(150, 200), IsColor(GREEN));
    EXPECT_THAT(at(550, 250), IsColor(GREEN));
    EXPECT_THAT(at(590, 250), IsColor(RED));
    EXPECT_THAT(at(602, 200), IsColor(BLACK));
    // In a box that is too small for the frame, the frame shrinks.
    image = paint({{100, 100}, {32, 32}}, 1);
    // Two frames of 32 don't fit into 32, so each may take 16 at most. The box ends at 132, and
    // nothing may spill over to 134.
    EXPECT_THAT(at(102, 102), IsColor(RED));
    EXPECT_THAT(at(134, 134), IsColor(BLACK));
}

TEST_F(WorldPicture, TheInterfaceKeepsItsPlaceOverIt)
{
    play.Add("object thing\n"
             "    SpriteRenderer sprite=Test[red]\n"
             "object canvas\n"
             "    Canvas\n"
             "    object box\n"
             "        Rect anchor=TopLeft pivot=(0, 1) size=(90, 90)\n"
             "        Image color=#0000ff\n");
    play.Frames();
    auto picture = play.Picture();
    // The box of 90 canvas units covers 60 pixels from the upper left corner, as the picture has
    // two thirds of the canvas's size.
    EXPECT_THAT(picture.At(30, 30), IsColor(BLUE));
    EXPECT_THAT(picture.At(90, 90), IsColor(BLACK));
}

TEST_F(WorldPicture, AnAtlasIsAskedForOnceAndRequestsWaitForTheirHandler)
{
    Atlases::SetRequestHandler(nullptr);
    auto& object = play.Add("object thing\n    SpriteRenderer sprite=Test[red]\n");
    auto show = [] { Graphics::TakePicture(PaintWorld); };
    // This drawing needs the atlas while nobody can deliver it.
    show();
    std::vector<std::string> asked;
    Atlases::Answer answer;
    Atlases::SetRequestHandler(
        [&](std::string key, Atlases::Answer with)
        {
            asked.push_back(key);
            answer = std::move(with);
        });
    object.Get<SpriteRenderer>()->sprite = SpriteRef("Test[blue]");
    show();
    // Two drawings and two sprites of the same atlas lead to one request.
    EXPECT_THAT(asked, testing::ElementsAre("Test"));
    answer(Assets::Get<Atlas>("Test"));
    EXPECT_THAT(play.At(Graphics::TakePicture(PaintWorld), {0, 0.5f}), IsColor(BLUE));
    EXPECT_EQ(asked.size(), 1u);
    // The handler refers to this test's local variables and must not outlive them.
    Atlases::SetRequestHandler(nullptr);
}

TEST_F(WorldPicture, AnAtlasStaysOnlyWhileItIsSeen)
{
    auto& object = play.Add("object thing\n    SpriteRenderer sprite=Test[red]\n");
    EXPECT_THAT(At({0, 0.5f}), IsColor(RED));
    // A weak pointer, as a shared one would itself keep the atlas alive.
    std::weak_ptr<const Atlas> atlas = Assets::Get<Atlas>("Test");
    play.Frames(250);
    // Being seen starts the wait anew: 250 unseen frames don't release the atlas, though 500 have
    // passed since the first look. After 200 more, 450 unseen frames are enough.
    At({0, 0.5f});
    play.Frames(250);
    Atlases::ReleaseUnseen();
    EXPECT_FALSE(atlas.expired());
    object.SetActive(false);
    play.Frames(200);
    Atlases::ReleaseUnseen();
    EXPECT_TRUE(atlas.expired());
    object.SetActive(true);
    // A released atlas is loaded again as soon as it is needed.
    EXPECT_THAT(At({0, 0.5f}), IsColor(RED));
}

TEST_F(WorldPicture, AnUnknownSpriteIsReportedWhereItStands)
{
    play.Add("object thing\n    SpriteRenderer sprite=Test[violet]\n");
    EXPECT_THAT(play.TakeErrors(), testing::ElementsAre("(text):2: sprite: there is no asset \"Test[violet]\""));
    EXPECT_THAT(At({0, 0.5f}), IsColor(BLACK));
}

TEST_F(WorldPicture, ARendererIsDrawnWhateverItsHooksForget)
{
    // None of these hooks calls its base, so drawing and hiding must not depend on them.
    class Absentminded : public SpriteRenderer
    {
        void OnCreated() override {}
        void OnEnabled() override {}
        void OnDisabled() override {}
    };
    auto& object = play.Add("object thing\n");
    object.Add<Absentminded>().sprite = SpriteRef("Test[red]");
    EXPECT_THAT(At({0, 0.5f}), IsColor(RED));
    object.SetActive(false);
    EXPECT_THAT(At({0, 0.5f}), IsColor(BLACK));
}
