/*
 * Compares pictures of the Rasteriser that must be equal although they come about in different
 * ways. Random quads with textures, fades, clips and blends are recorded, then drawn by a
 * rasteriser that knows the picture before, by a fresh one, and by way of a sheet that covers the
 * picture. A second test compares copying a texture with blending it. The random numbers have a
 * fixed seed, so a failure comes back in the next run.
 */
#include "tests/Common.h"

#include "engine/drawing/Rasteriser.h"

#include <cstring>
#include <random>

namespace
{
// What it takes to draw one quad. A texture of -1 means none, and faded = 1 means that no faded
// group is opened.
struct Thing
{
    Vec2 at, size;
    float turn, faded;
    int texture;
    Color color;
    Blend blend;
    Vec2 uv;     // texture coordinates of the far corner
    int spoilt;  // index of a corner without a valid place; -1: none
};

// Random numbers with a fixed seed. With `nonsense`, one number of so many is unfit for drawing.
struct Dice
{
    std::mt19937 dice{7};
    int nonsense = 0;

    // The result is below `most`: UpTo(4) gives 0 to 3. `most` must be above 0, as it divides.
    int UpTo(int most) { return int(dice() % unsigned(most)); }
    float Number(float from, float to)
    {
        constexpr float ODD[] = {0, 1e-7f, -1, 3e9f, -3e9f, 1e30f, -1e30f, HUGE_VALF, -HUGE_VALF, NAN};
        // With nonsense = 0 the dice are not even thrown, so ordinary rounds use no numbers for
        // this choice. With 12, one in twelve results is taken from the list, whatever the range
        // asked for.
        if (nonsense > 0 && UpTo(nonsense) == 0)
            return ODD[UpTo(std::size(ODD))];
        return std::uniform_real_distribution<float>(from, to)(dice);
    }
    Thing Next(Vec2Int size, int textures)
    {
        // Members in braces are evaluated from first to last, so the dice are thrown in a fixed
        // order and the same seed gives the same things.
        return {.at = {Number(-50, float(size.x)), Number(-50, float(size.y))},
                .size = {Number(0, 200), Number(0, 200)},
                .turn = UpTo(2) ? 0 : Number(0, 360),
                .faded = UpTo(4) ? 1 : Number(0, 1),
                .texture = UpTo(textures + 1) - 1,
                .color = UpTo(2) ? Color{} : Color{Number(0, 1), Number(0, 1), Number(0, 1), Number(0, 1)},
                .blend = Blend(UpTo(4)),
                .uv = UpTo(2) ? Vec2{1, 1} : Vec2{Number(-1, 2), Number(-1, 2)},
                .spoilt = nonsense > 0 && UpTo(nonsense) == 0 ? UpTo(4) : -1};
    }
};

std::unique_ptr<PixelTexture> TextureOf(Dice& dice, Vec2Int size)
{
    auto texture = std::make_unique<PixelTexture>(size.x, size.y);
    // Half of the textures get full alpha throughout, as opaque quads can hide what is below them
    // and others cannot.
    bool isOpaque = dice.UpTo(2);
    std::vector<uint8_t> rgba;
    for (int i = 0; i < size.x * size.y * 4; i++)
        rgba.push_back(isOpaque && i % 4 == 3 ? 255 : uint8_t(dice.UpTo(256)));
    texture->Upload(0, 0, size.x, size.y, rgba.data());
    return texture;
}

// Draws everything on a sheet that is then laid over the empty picture, so that nothing is known to hide anything.
Recording OnASheet(const Recording& recording, Vec2Int size)
{
    Recording sheet = recording;
    PixelBox all{0, 0, size.x, size.y};
    for (auto& step : sheet.steps)
        step.sheet++, step.laidOver += step.laidOver > 0;
    sheet.steps.insert(sheet.steps.begin(), {.sheet = 1, .clears = true, .clip = all});
    // Notes the ends of both lists as the place of its corners and indices, so it must be made
    // before they are added below.
    sheet.steps.push_back({.laidOver = 1,
                           .clip = all,
                           .corner = sheet.corners.size(),
                           .index = sheet.indices.size(),
                           .corners = 4,
                           .indices = 6});
    // White corners and coordinates from 0 to 1 over the full size lay the sheet down texel for
    // texel, without changing its colours.
    for (Vec2 share : {Vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}})
        sheet.corners.push_back(
            {share.x * float(size.x), share.y * float(size.y), {255, 255, 255, 255}, share.x, share.y});
    // Counted from the step's own first corner and not from the start of the list.
    for (int index : {0, 1, 2, 0, 2, 3})
        sheet.indices.push_back(index);
    return sheet;
}

// Counts the rows that differ in at least one byte; 0 means equal pictures. Both must have the
// same size, as the height and width of the first are used for both.
int Differences(const PixelTexture& a, const PixelTexture& b)
{
    int rows = 0;
    for (int y = 0; y < a.Height(); y++)
        rows += std::memcmp(a.Row(y), b.Row(y), size_t(a.Width()) * 4) != 0;
    return rows;
}
}

// The rasteriser leaves out what has not changed and what is hidden. The picture must be the same as without that.
// Memory checks find out whether odd numbers do harm.
TEST(Rasteriser, LeavesOutOnlyWhatNobodySees)
{
    Dice dice;
    for (int round = 0; round < 40; round++)
    {
        // Even rounds are ordinary, odd ones mix in unfit numbers. The large size comes in rounds
        // 0, 10, 20 and 30, so always with ordinary numbers.
        dice.nonsense = round % 2 ? 12 : 0;
        Vec2Int size = round % 10 ? Vec2Int{1 + dice.UpTo(300), 1 + dice.UpTo(200)} : Vec2Int{1283, 725};  // threads
        std::vector<std::unique_ptr<PixelTexture>> textures;
        // Includes textures without any texels, such as 70 x 0, which quads may use like the
        // others.
        for (Vec2Int of : {Vec2Int{0, 0}, {0, 5}, {70, 0}, {1, 1}, {2, 90}, {64, 64}, {200, 150}, {300, 300}})
            textures.push_back(TextureOf(dice, of));
        std::vector<Thing> things;
        for (int i = 0; i < 25; i++)
            things.push_back(dice.Next(size, int(textures.size())));

        // Lives through all eight frames together with its picture, so from the second frame on it
        // can build on what it drew before. A new one in each frame would not test that.
        Rasteriser changes;
        PixelTexture picture(size.x, size.y);
        Recording recording;
        RecordingPainter painter(recording);
        for (int frame = 0; frame < 8; frame++)
        {
            // One of 25 things changes per frame, so much of the picture can stay as it is.
            things[size_t(dice.UpTo(25))] = dice.Next(size, int(textures.size()));
            // Changes one texel of the 64 x 64 texture without changing the quads that use it. The
            // rasteriser must notice this by the texture and not by the recording alone.
            if (frame == 4)
                textures[5]->Upload(3, 3, 1, 1, std::array<uint8_t, 4>{1, 200, 3, 100}.data());
            painter.Begin(size, {0, 0, size.x, size.y});
            for (auto& thing : things)
            {
                if (thing.faded < 1)
                    painter.BeginFaded(thing.faded, {thing.at - thing.size, thing.size * 3});
                painter.PushClip({thing.at - thing.size, thing.size * 2.4f});
                Vec2 corners[] = {{}, {thing.size.x, 0}, thing.size, {0, thing.size.y}};
                // Turned about the first corner, then moved to its place.
                for (Vec2& corner : corners)
                    corner = Rotate(corner, thing.turn) + thing.at;
                if (thing.spoilt >= 0)
                    corners[thing.spoilt].x = NAN;
                // A single quad fades without a sheet.
                for (int copies = thing.faded < 0.5f ? 2 : 1; copies > 0; copies--)
                    painter.Quad(thing.texture < 0 ? nullptr : textures[size_t(thing.texture)].get(), corners,
                                 {{0, 0}, {thing.uv.x, 0}, thing.uv, {0, thing.uv.y}}, thing.color, thing.blend);
                painter.PopClip();
                if (thing.faded < 1)
                    painter.EndFaded();
            }
            changes.Draw(recording, picture);
            PixelTexture whole(size.x, size.y), everything(size.x, size.y);
            // A fresh rasteriser knows no earlier picture, so its result shows whether the one
            // that draws changes has left something old behind.
            Rasteriser().Draw(recording, whole);
            ASSERT_EQ(Differences(picture, whole), 0) << "round " << round << ", picture " << frame;
            Rasteriser().Draw(OnASheet(recording, size), everything, Rasteriser::NOTHING);
            // Drawn anew with the same last argument as the sheet above, so that the sheet is the
            // only difference between the two.
            Rasteriser().Draw(recording, whole, Rasteriser::NOTHING);
            ASSERT_EQ(Differences(whole, everything), 0) << "round " << round << ", picture " << frame;
        }
    }
}

// A picture that covers everything is copied if its texels lie on pixels. The result must look like normal drawing.
TEST(Rasteriser, CopiesWhatItWouldDraw)
{
    Dice dice;
    PixelTexture texture(40, 30);
    std::vector<uint8_t> rgba;
    // Full alpha is needed here: only then does normal blending replace what is below, as Cover
    // does.
    for (int i = 0; i < 40 * 30 * 4; i++)
        rgba.push_back(i % 4 == 3 ? 255 : uint8_t(dice.UpTo(256)));
    texture.Upload(0, 0, 40, 30, rgba.data());
    // Whole shifts put texels on pixels, halves put them in between, so both sides of the choice
    // are tested.
    for (float shift : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f})  // in texels; beyond the edge the outermost ones are repeated
    {
        auto draw = [&](Blend blend)
        {
            auto picture = std::make_unique<PixelTexture>(40, 30);
            Recording recording;
            RecordingPainter painter(recording);
            painter.Begin({40, 30}, {0, 0, 40, 30});
            // One texel is 1 / 40 of the width: a shift of 0.5 gives coordinates from 0.0125 to
            // 1.0125, which run past the right edge.
            float left = shift / 40, right = left + 1;
            painter.Quad(&texture, {{0, 0}, {40, 0}, {40, 30}, {0, 30}}, {{left, 0}, {right, 0}, {right, 1}, {left, 1}},
                         {}, blend);
            Rasteriser().Draw(recording, *picture);
            return picture;
        };
        EXPECT_EQ(Differences(*draw(Blend::Cover), *draw(Blend::Normal)), 0) << shift;
    }
}
