/*
 * Checks the poses of figures: where their parts lie in a frame, how two frames are mixed, and how
 * a pose is faded, filled and outlined. Parts are swapped for a Witness that notes how it is
 * painted, while NoPainter takes the place of a real painter and notes the fades. The tests thus
 * compare matrices and looks and need no pixels. Other tests walk through the figures' animations
 * and check rules that hold for them in common.
 */
#include "engine/drawing/Figure.h"

#include "tests/Play.h"

namespace
{
// A part that remembers where and how it was painted.
class Witness : public Sprite
{
public:
    // Paint is const, so both lists must be mutable. They grow by one entry per call, in the order
    // of painting, so back() tells of the latest one.
    mutable std::vector<Matrix> places;
    mutable std::vector<Look> looks;
    void Paint(Painter&, const Matrix& toSpace, const Look& look) const override
    {
        places.push_back(toSpace);
        looks.push_back(look);
    }
    void PaintInto(Painter&, const Box&, float, const Look&) const override {}
};

// Draws nothing. It keeps the space it is given, as callers may read it back, and the alpha of
// each faded group in the order the groups begin.
class NoPainter : public Painter
{
public:
    std::vector<float> fades;
    Matrix space;
    void SetSpace(const Matrix& to) override { space = to; }
    const Matrix& Space() const override { return space; }
    float PixelsPerUnit() const override { return 1; }
    void Triangles(const Texture*, std::span<const Vertex>, std::span<const int>, Blend) override {}
    void PushClip(const Box&) override {}
    void PopClip() override {}
    void BeginFaded(float alpha, const Box&) override { fades.push_back(alpha); }
    void EndFaded() override {}
};

struct FigureTest : testing::Test
{
    Play play;
    NoPainter painter;
    std::shared_ptr<Witness> witness = std::make_shared<Witness>();

    // The name of the animation must exist, as the result of Find is used without a check. Frames
    // may be fractions: 45.5 lies halfway between frames 45 and 46.
    Matrix PlaceOf(const char* id, const char* animation, float frame, const char* slot)
    {
        auto figure = Assets::Get<Figure>(id);
        return figure->PlaceOf(slot, *figure->Find(animation), frame);
    }
};
}

TEST_F(FigureTest, PosesLikeTheArtistsDrewThem)
{
    struct Case
    {
        const char *id, *animation;
        float frame;
        const char* slot;
        Matrix place;  // y points down, as in the files
    };
    for (auto& c : {Case{"1001", "MeleeAttack", 8, "shield", {0.953f, 0.303f, -0.302f, 0.966f, 23.154f, -38.720f}},
                    Case{"1001", "Idle", 45.5f, "arm_r", {0.906f, -0.424f, 0.425f, 0.904f, 17.010f, -55.968f}},
                    Case{"1003", "MeleeAttack", 8, "arm_r", {1, 0, 0, 1, 19.792f, -55.230f}},  // a thrust
                    Case{"3002", "Move", 13, "head", {1.998f, -0.084f, 0.084f, 1.998f, -13.855f, -181.684f}},
                    Case{"1001", "ChopAttack", 12, "scarf", {0.970f, -0.242f, 0.230f, 0.922f, -8, -26}}})
    {
        Matrix place = PlaceOf(c.id, c.animation, c.frame, c.slot);
        EXPECT_NEAR(place.a, c.place.a, 2e-3f) << c.id << c.slot;
        // Turning the y axis round changes the sign of b, c and y and leaves a, d and x alone. The
        // shield's b of 0.303 in the table is thus expected as -0.303. Shifts get ten times the
        // tolerance of the other numbers.
        EXPECT_NEAR(place.b, -c.place.b, 2e-3f) << c.id << c.slot;
        EXPECT_NEAR(place.c, -c.place.c, 2e-3f) << c.id << c.slot;
        EXPECT_NEAR(place.d, c.place.d, 2e-3f) << c.id << c.slot;
        EXPECT_NEAR(place.x, c.place.x, 2e-2f) << c.id << c.slot;
        EXPECT_NEAR(place.y, -c.place.y, 2e-2f) << c.id << c.slot;
    }
    // A determinant of 0 means that the part is squeezed to no area at all, so nothing of it can
    // be seen.
    EXPECT_EQ(PlaceOf("1001", "Idle", 0, "swing").Determinant(), 0);  // effects show only when an animation says so
    EXPECT_NE(PlaceOf("1001", "MeleeAttack", 10, "swing").Determinant(), 0);
}

// A figure that turns round is narrow for a moment, but never disappears.
TEST_F(FigureTest, NobodyVanishesWhileHeTurns)
{
    for (const char* id : {"1001", "2001", "2005", "3001", "3011"})
    {
        auto figure = Assets::Get<Figure>(id);
        for (auto& name : figure->AnimationNames())
        {
            auto& motion = *figure->Find(name);
            float narrowest = INFINITY;
            // Half steps also test the mixed places between two frames, where a turn from one side
            // to the other could pass through zero width. A matrix of zeros stands for a hidden
            // body and is skipped; if the body is hidden throughout, the width stays infinite and
            // the check passes.
            for (float frame = 0; frame < float(motion.length); frame += 0.5f)
                if (Matrix body = figure->PlaceOf("body", motion, frame); body != Matrix{0, 0, 0, 0, 0, 0})
                    narrowest = std::min(narrowest, body.Direction({1, 0}).Length());
            EXPECT_GT(narrowest, 0.2f) << id << " " << name;
        }
    }
}

TEST_F(FigureTest, EveryFigureStandsAndTheSameFrameHoldsAllItsPoses)
{
    for (auto& id : Figure::Ids())
    {
        auto figure = Assets::Get<Figure>(id);
        for (auto& name : figure->AnimationNames())
        {
            auto* animation = figure->Find(name);
            ASSERT_NE(animation, nullptr) << id << name;
            // An event at or after the length would lie behind the last frame, which is length -
            // 1.
            EXPECT_LT(animation->event, animation->length) << id << name;
            auto pose = figure->Pose(*animation, animation->length - 1);
            // Poses of different animations must have the same size as the first one of Idle, or
            // the figure would jump when one follows another.
            EXPECT_EQ(pose->size, figure->Pose(*figure->Find("Idle"), 0)->size);
            // The name of a pose must lead back to a pose of the same name.
            EXPECT_EQ(Figure::FindPose(pose->name)->name, pose->name);
        }
    }
    // A name that belongs to no pose gives null, while an unknown figure throws.
    EXPECT_EQ(Figure::FindPose("World[pub]"), nullptr);
    EXPECT_THROW(Assets::Get<Figure>("nobody"), UnknownAsset);
}

TEST_F(FigureTest, ShowsWhatLiesBetweenTwoFrames)
{
    // With gives a figure whose shield is the witness, so the last place it noted is where
    // PaintBetween put the shield.
    auto figure = Assets::Get<Figure>("1001")->With("shield", SpriteRef(Asset<Sprite>(witness)));
    auto& move = *figure->Find("Move");
    auto between = [&](int from, int to, float share)
    {
        figure->Pose(move, from)->PaintBetween(*figure->Pose(move, to), share, painter, {}, {});
        return witness->places.back();
    };
    // A share of 0.25 on the way from frame 3 to 4 must equal frame 3.25. Going back from 4 to 3
    // must work as well, and halfway is again 3.5.
    EXPECT_EQ(between(3, 4, 0.25f), figure->PlaceOf("shield", move, 3.25f));
    EXPECT_EQ(between(4, 3, 0.5f), figure->PlaceOf("shield", move, 3.5f));
    // The last frame and frame 0 are neighbours. With a length of 20, halfway between 19 and 0 is
    // 19.5 and not 9.5, in both directions.
    EXPECT_EQ(between(move.length - 1, 0, 0.5f), figure->PlaceOf("shield", move, float(move.length) - 0.5f));
    EXPECT_EQ(between(0, move.length - 1, 0.5f), figure->PlaceOf("shield", move, float(move.length) - 0.5f));
}

TEST_F(FigureTest, FadesFlashesAndIsOutlinedAsOnePicture)
{
    auto plain = Assets::Get<Figure>("1001")->With("shield", SpriteRef(Asset<Sprite>(witness)));
    auto shadow = std::make_shared<Witness>();
    auto figure = plain->With("shadow", SpriteRef(Asset<Sprite>(shadow)));
    Sprite::Look look{.color = {1, 1, 1, 0.5f}, .fill = {1, 0, 0, 0.7f}, .outline = {0, 1, 0, 1}};
    figure->Pose(*figure->Find("Idle"), 0)->Paint(painter, {}, look);
    // One single fade of 0.5 encloses the whole pose, and the parts within are painted with alpha
    // 1. If each part were faded by itself, those behind would show through those in front.
    EXPECT_THAT(painter.fades, testing::ElementsAre(0.5f));
    EXPECT_EQ(witness->looks.size(), 9u);  // eight times for the rim, below everything else, then once in full
    EXPECT_EQ(witness->looks.back().color.a, 1);
    EXPECT_EQ(witness->looks.back().fill, look.fill);
    // The shadow is painted once, so it has no part in the rim, and its fill is taken away, so it
    // does not flash with the body.
    ASSERT_EQ(shadow->looks.size(), 1u);
    EXPECT_EQ(shadow->looks[0].fill.a, 0);
}
