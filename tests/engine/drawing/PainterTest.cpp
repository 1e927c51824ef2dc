/*
 * Checks the real painter by the pixels it leaves: blending, clipping, faded groups, bars beside
 * the canvas and the skipping of unchanged pictures. Most tests hand a painting function to
 * Graphics and compare colours at places of the canvas, which are first converted to pixels. The
 * expected colours are worked out by hand from the ground and what is laid over it. The window's
 * size is shared by the tests, so whoever changes it puts it back.
 */
#include "tests/engine/drawing/TestAtlas.h"

namespace
{
struct Painting : testing::Test
{
    Play play;  // 1280 x 720 pixels
    std::shared_ptr<Texture> texture = Texture::Create(2, 1);

    // The picture's colour at a place of the canvas.
    static Color At(const Screenshot& image, Vec2 canvas)
    {
        Vec2 pixel = Graphics::CanvasToPixels() * canvas;
        return image.At(int(pixel.x), int(pixel.y));
    }
    void Quad(Painter& painter, const Box& box, Color color, Blend blend = Blend::Normal) const
    {
        // The texture's left half is white. Coordinates from 0.1 to 0.2 stay left of that texel's
        // middle at 0.25, so nothing of the clear right texel is mixed in and the quad has exactly
        // the given colour.
        Vec2 a = box.min, b = box.Max();
        painter.Quad(texture.get(), {a, {b.x, a.y}, b, {a.x, b.y}}, {{0.1f, 1}, {0.2f, 1}, {0.2f, 0}, {0.1f, 0}}, color,
                     blend);
    }
    Painting()
    {
        const uint8_t pixels[] = {255, 255, 255, 255, 0, 0, 0, 0};
        texture->Upload(0, 0, 2, 1, pixels);
    }
};
}

TEST_F(Painting, BlendsAndClips)
{
    Screenshot image = Graphics::TakePicture(
        [&](Painter& painter)
        {
            painter.Rectangle({{0, 0}, {1000, 1080}}, {0.5f, 0.5f, 0, 1});
            Quad(painter, {{0, 0}, {100, 100}}, BLUE.WithAlpha(0.5f));
            Quad(painter, {{200, 0}, {100, 100}}, BLUE.WithAlpha(0.5f), Blend::Add);
            Quad(painter, {{400, 0}, {100, 100}}, BLUE.WithAlpha(0.5f), Blend::Multiply);
            painter.PushClip({{600, 0}, {50, 100}});
            // Clips narrow each other: what remains is x from 620 to 650 and y from 0 to 50. The
            // places checked below lie left of the second clip, right of the first, and beyond the
            // second one's height.
            painter.PushClip({{620, 0}, {500, 50}});
            Quad(painter, {{600, 0}, {300, 300}}, RED);
            painter.PopClip();
            painter.PopClip();
        });
    // Normal blending takes half the ground and half the blue. Add keeps the ground and puts 0.5
    // blue on top. Multiply goes halfway to ground times blue, which is black, so half the ground
    // is left.
    EXPECT_THAT(At(image, {50, 50}), IsColor(Color{0.25f, 0.25f, 0.5f}));
    EXPECT_THAT(At(image, {250, 50}), IsColor(Color{0.5f, 0.5f, 0.5f}));
    EXPECT_THAT(At(image, {450, 50}), IsColor(Color{0.25f, 0.25f, 0}));
    EXPECT_THAT(At(image, {635, 25}), IsColor(RED));
    for (Vec2 outside : {Vec2{610, 25}, {660, 25}, {635, 60}})
        EXPECT_THAT(At(image, outside), IsColor(Color{0.5f, 0.5f, 0}));
}

TEST_F(Painting, WhatSticksOutOverTheEdgeIsNotStretched)
{
    auto many = Texture::Create(4, 4);
    std::vector<uint8_t> pixels;
    // Red grows with the column, green with the row and blue with the number of the texel. No two
    // texels look alike, so a shifted or stretched picture gives itself away.
    for (int i = 0; i < 16; i++)
        for (int part : {i % 4 * 80, i / 4 * 80, i * 15, 255})
            pixels.push_back(uint8_t(part));
    many->Upload(0, 0, 4, 4, pixels.data());
    for (bool isMirrored : {false, true})
    {
        auto draw = [&](Vec2 middle)
        {
            Vec2 a = middle - Vec2{400, 400}, b = middle + Vec2{400, 400};
            // Swapping left and right mirrors the picture, so cutting at an edge is also tested
            // with coordinates that run backwards.
            float left = isMirrored ? 1 : 0, right = 1 - left;
            return Graphics::TakePicture(
                [&](Painter& painter)
                {
                    painter.Quad(many.get(), {a, {b.x, a.y}, b, {a.x, b.y}},
                                 {{left, 1}, {right, 1}, {right, 0}, {left, 0}}, {});
                });
        };
        Vec2 centre{960, 540};
        Screenshot whole = draw(centre);
        // Centred on a corner, three quarters of the square stick out. What is left must look like
        // the same part of the whole square in the middle of the canvas.
        for (Vec2 corner : {Vec2{0, 0}, {1920, 0}, {1920, 1080}, {0, 1080}})
        {
            Screenshot part = draw(corner);
            // Points from the corner into the canvas: from {1920, 0} it is {-1, 1}. The distances
            // below stay under 400, half the side of the square.
            Vec2 inwards{corner.x > 0 ? -1.0f : 1.0f, corner.y > 0 ? -1.0f : 1.0f};
            for (Vec2 away : {Vec2{10, 10}, {150, 10}, {10, 250}, {350, 350}})
                EXPECT_THAT(At(part, corner + inwards * away), IsColor(At(whole, centre + inwards * away)))
                    << corner.x << ", " << corner.y;
        }
    }
}

TEST_F(Painting, WhoIsDrawnTogetherWithWhatNobodySeesIsStillThere)
{
    Screenshot image = Graphics::TakePicture(
        [&](Painter& painter)
        {
            std::vector<Vertex> vertices;
            // The first quad sticks out over the corner and the second lies wholly outside, from y
            // = -400 to -300. As both are in one call, leaving out the second must not take the
            // first with it.
            for (Vec2 from : {Vec2{-50, -50}, {0, -400}})
                for (Vec2 corner : {Vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}})
                    vertices.push_back({from + corner * 100, RED, {0.1f, 1 - corner.y}});
            painter.Triangles(texture.get(), vertices, std::vector{0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7});
        });
    EXPECT_THAT(At(image, {25, 25}), IsColor(RED));
}

TEST_F(Painting, AFadedGroupIsOnePicture)
{
    Screenshot image = Graphics::TakePicture(
        [&](Painter& painter)
        {
            painter.Rectangle({{0, 0}, {1920, 1080}}, RED);
            painter.BeginFaded(0.5f, {{100, 100}, {300, 300}});
            Quad(painter, {{100, 100}, {200, 200}}, BLUE);
            Quad(painter, {{200, 200}, {200, 200}}, GREEN);  // hides the blue one, half the red ground shows through
            // A group with alpha 0 within the other group must leave no trace, though it would
            // cover the whole canvas in blue.
            painter.BeginFaded(0, {{0, 0}, {1920, 1080}});
            Quad(painter, {{0, 0}, {1920, 1080}}, BLUE);
            painter.EndFaded();
            painter.EndFaded();
            Quad(painter, {{500, 100}, {50, 50}}, BLUE);
            // Nested fades multiply: 0.5 * 0.5 leaves a quarter of the blue over three quarters of
            // the red.
            painter.BeginFaded(0.5f, {{600, 100}, {50, 50}});
            painter.BeginFaded(0.5f, {{600, 100}, {50, 50}});
            Quad(painter, {{600, 100}, {50, 50}}, BLUE);
            painter.EndFaded();
            painter.EndFaded();
        });
    EXPECT_THAT(At(image, {625, 125}), IsColor(Color{0.75f, 0, 0.25f}));
    EXPECT_THAT(At(image, {150, 150}), IsColor(Color{0.5f, 0, 0.5f}));
    EXPECT_THAT(At(image, {250, 250}), IsColor(Color{0.5f, 0.5f, 0}));
    // Within the area of the group, but nothing was painted there, so the ground stays untouched.
    EXPECT_THAT(At(image, {150, 350}), IsColor(RED));
    EXPECT_THAT(At(image, {525, 125}), IsColor(BLUE));
}

TEST_F(Painting, ANarrowWindowShowsTheWholeCanvasBetweenBars)
{
    // A window wider than 16:9 gets a wider canvas: 1440 / 600 * 1080 = 2592. A narrower one keeps
    // 1920 x 1080, so at 800 x 600 the picture is 450 pixels high, with bars of 75 above and
    // below.
    const std::pair<Vec2Int, Vec2> CASES[] = {
        {{1280, 720}, {1920, 1080}}, {{1440, 600}, {2592, 1080}}, {{800, 600}, {1920, 1080}}};
    for (auto& [window, canvas] : CASES)
    {
        Graphics::Resize(window);
        EXPECT_EQ(Graphics::CanvasSize(), canvas);
        EXPECT_NEAR(Graphics::WindowToCanvas({float(window.x) / 2, float(window.y) / 2}).y, 540, 0.01f);
    }
    // The rectangle is larger than the canvas on each side, so it would cover the bars if they
    // were not kept free. Rows 60 and 540 lie in the bars, row 80 in the picture.
    Screenshot image =
        Graphics::TakePicture([](Painter& painter) { painter.Rectangle({{-500, -500}, {5000, 5000}}, GREEN); });
    Graphics::Resize({1280, 720});
    EXPECT_THAT(image.At(400, 60), IsColor(BLACK));
    EXPECT_THAT(image.At(400, 540), IsColor(BLACK));
    EXPECT_THAT(image.At(400, 80), IsColor(GREEN));
    EXPECT_THAT(image.At(1, 300), IsColor(GREEN));
}

TEST_F(Painting, APictureThatDidNotChangeIsNotDrawnAgain)
{
    float x = 10;
    // Holds x by reference, so changing x moves the quad the next time it is painted.
    auto paint = [&](Painter& painter) { Quad(painter, {{x, 10}, {50, 50}}, RED); };
    EXPECT_TRUE(Graphics::Show(paint));
    EXPECT_FALSE(Graphics::Show(paint));
    x = 11;
    EXPECT_TRUE(Graphics::Show(paint));
    const uint8_t pixel[] = {255, 255, 255, 0};
    // The quad is the same as before, but its texture has new content, and that must count as a
    // change too.
    texture->Upload(0, 0, 1, 1, pixel);
    EXPECT_TRUE(Graphics::Show(paint));
}
