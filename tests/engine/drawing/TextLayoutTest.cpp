/*
 * Tests how text is measured, broken into lines, tagged and painted. The first tests need only the
 * numbers a layout reports; the later ones paint into a picture and count the pixels that have
 * about the colour of the letters or of their outline. The last one does the same for a label in
 * the world, which is seen through a camera and fades with its object.
 */
#include "engine/drawing/TextLayout.h"
#include "engine/drawing/Recording.h"
#include "engine/drawing/Tween.h"
#include "engine/drawing/WorldLabel.h"

#include "tests/Play.h"

namespace
{
// The number of pixels with about this colour.
int Count(const Screenshot& image, Color color)
{
    // The differences of the three channels are added up, so blended pixels at the letters' rims
    // mostly don't count. Counts are therefore compared with a tolerance.
    int count = 0;
    for (int y = 0; y < image.height; y++)
        for (int x = 0; x < image.width; x++)
        {
            Color c = image.At(x, y);
            count += std::abs(c.r - color.r) + std::abs(c.g - color.g) + std::abs(c.b - color.b) < 0.03f;
        }
    return count;
}

Screenshot Draw(const TextLayout& text, std::optional<Color> color = {}, Color tint = {})
{
    return Graphics::TakePicture(
        [&](Painter& painter)
        {
            // Green is neither a letter's nor an outline's colour here, so the background is never
            // counted as text.
            painter.Rectangle({{0, 0}, {1920, 1080}}, {0, 1, 0});
            text.Paint(painter, Matrix{1, 0, 0, 1, 100, 500}, color, tint);
        });
}

constexpr Color LIGHT{1, 0.973f, 0.918f}, DARK{0.169f, 0.129f, 0.251f}, RED{1, 0, 0};
}

TEST(TextLayoutTest, ShrinksByAFifthThenWraps)
{
    TextStyle style{.size = 40};
    Vec2 natural = TextLayout::Measure("Save to the cloud", style);
    EXPECT_NEAR(natural.y, 52, 0.01f);
    // A width of 0.85 is reached by shrinking, while 0.7 is too narrow for that and leads to a
    // second line at full size. Wrap never shrinks, and None keeps one line even where it sticks
    // out.
    struct
    {
        TextFit fit;
        Vec2 room;  // as shares of the text's natural size
        int lines;
        float scale;
    } cases[] = {
        {TextFit::Shrink, {1, 1}, 1, 1},    {TextFit::Shrink, {0.85f, 1}, 1, 0.85f},
        {TextFit::Shrink, {0.7f, 3}, 2, 1}, {TextFit::Shrink, {0.7f, 1.55f}, 2, 0.85f},
        {TextFit::Wrap, {0.85f, 3}, 2, 1},  {TextFit::None, {0.5f, 1}, 1, 1},
    };
    for (auto& c : cases)
    {
        TextLayout text;
        style.fit = c.fit;
        text.Set("Save to the cloud", style, natural * c.room);
        EXPECT_EQ(text.LineCount(), c.lines) << c.room.x;
        EXPECT_NEAR(text.Size().y, natural.y * c.scale * float(c.lines), 0.5f) << c.room.x << ", " << c.room.y;
        // Without a fit the text may be wider than its room.
        if (c.fit != TextFit::None)
            EXPECT_LE(text.Size().x, natural.x * c.room.x + 0.1f);
    }
}

TEST(TextLayoutTest, BreaksLinesWhereReadersExpectIt)
{
    // The second text gives the width of the room. Blank lines count, Japanese breaks between
    // letters without a space, an empty text has no line, and a lone "!" stays with its word
    // although it doesn't fit.
    const std::tuple<const char*, const char*, int> CASES[] = {
        {"one two\nthree", "one two", 2},
        {"one\n\nthree", "three", 3},
        {"one two three", "one two", 2},
        {"日本語日本語", "日本語", 2},
        {"", "one", 0},
        {"table !", "table", 1},  // French writes a space there
    };
    for (auto& [written, widest, lines] : CASES)
    {
        TextStyle style{.fit = TextFit::Wrap};
        TextLayout text;
        // The height of 0 does not limit the lines when wrapping.
        text.Set(written, style, {TextLayout::Measure(widest, style).x, 0});
        EXPECT_EQ(text.LineCount(), lines) << written;
    }
}

TEST(TextLayoutTest, ReadsTagsAndLeavesOtherBracketsAlone)
{
    TextStyle style{.size = 40};
    auto width = [&](const char* text) { return TextLayout::Measure(text, style).x; };
    EXPECT_EQ(width("a<color=red>b</color>c"), width("abc"));
    EXPECT_NEAR(width("<size=20px>abc</size>"), width("abc") / 2, 0.01f);
    // A tag with an unknown colour stays in the text and takes up width.
    EXPECT_GT(width("<3 <color=nothing>"), width("<3"));
    style.tags = false;
    EXPECT_GT(width("<color=red>b"), width("b") * 3);

    Play play;
    TextLayout text;
    text.Set("NN<color=red>NN</color>", {.look = TextLook::Title, .size = 100});
    // Blue replaces the colour of the look but not that of the tag. Both halves have the same
    // letters, so their counts nearly agree.
    Screenshot image = Draw(text, Color{0, 0, 1});
    EXPECT_GT(Count(image, RED), 200);
    EXPECT_NEAR(Count(image, RED), Count(image, {0, 0, 1}), 50);
}

TEST(TextLayoutTest, IsDrawnInItsLook)
{
    Play play;
    TextLayout text;
    text.Set("HHH", {.look = TextLook::Light, .size = 100});
    Screenshot image = Draw(text);
    int ink = Count(image, LIGHT), rim = Count(image, DARK);
    EXPECT_GT(ink, 1000);
    EXPECT_GT(rim, 1000);
    // The text fades as one picture: no outline shines through the letters.
    Screenshot faded = Draw(text, {}, Color{1, 1, 1, 0.5f});
    // Half of the letters' colour over green. Where an outline shone through, the pixel would be
    // darker and the count would fall short.
    EXPECT_NEAR(Count(faded, Lerp(Color{0, 1, 0}, LIGHT, 0.5f)), ink, float(ink) * 0.1f);
    // Only one of three letters is shown.
    text.ShowLetters(1);
    // The count is that of the whole text, not of the letters shown.
    EXPECT_EQ(text.LetterCount(), 3u);
    EXPECT_NEAR(Count(Draw(text), LIGHT), ink / 3, float(ink) * 0.05f);
    // In a larger window, letters have more pixels.
    text.ShowLetters(3);
    Graphics::Resize({2560, 1440});
    // Twice the pixels in both directions, from 1280 x 720, make four times the ink.
    EXPECT_NEAR(Count(Draw(text), LIGHT), ink * 4, float(ink) * 0.2f);
}

TEST(WorldLabelTest, LiesAroundItsPlaceAndTakesPartInItsLayer)
{
    Play play("object camera at=(50, 50)\n"
              "    Camera size=5.5\n"
              "object sign at=(50, 50)\n"
              "    WorldLabel text=Entity/pub size=64\n");
    auto& label = play.Get<WorldLabel>("sign");
    // The text is given as a key, and the label shows what the key stands for.
    EXPECT_EQ(label.Text(), "Pub");
    EXPECT_NEAR(label.Bounds().Centre().x, 50, 0.01f);
    EXPECT_NEAR(label.Bounds().Centre().y, 50, 0.01f);
    play.Frames(2);
    int ink = Count(play.Picture(), LIGHT);
    EXPECT_GT(ink, 300);

    // The text grows with its object, and disappears when the object has faded out.
    play.Find("sign").SetLocalScale({2, 2});
    play.Frames(2);
    // Twice the scale in both directions gives about four times the pixels.
    EXPECT_NEAR(Count(play.Picture(), LIGHT), ink * 4, float(ink));
    Tweens::Fade(play.Find("sign"), 0, 0.1f);
    play.Seconds(0.05f);
    // Records the painter's steps halfway through the fade instead of drawing them. Painting into
    // a separate picture would show up as a step that clears.
    Recording recording;
    RecordingPainter painter(recording);
    painter.Begin({1280, 720}, {0, 0, 1280, 720});
    label.Paint(painter);
    EXPECT_TRUE(std::ranges::none_of(recording.steps, &Recording::Step::clears)) << "needs no picture of its own";
    // Together with the time before, this is past the fade's 0.1 seconds.
    play.Seconds(0.15f);
    EXPECT_EQ(Count(play.Picture(), LIGHT), 0);
}
