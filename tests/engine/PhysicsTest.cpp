/*
 * Checks who is told of whom when colliders meet and part, which shapes the queries find and how
 * layers are read. In the trigger tests Circle places an object with a Witness, Step moves time
 * and physics on by one frame, and the witnesses write what they hear into s_log, which Take
 * returns and empties. The expected strings therefore fix the order of the calls as well as their
 * number. Queries need no step and are compared by the names of what they find. Each test begins
 * and ends with cleared physics.
 */
#include "engine/Register.h"
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "engine/physics/Physics2D.h"

#include "tests/Common.h"

namespace
{
std::string s_log;

class Witness : public Component
{
public:
    std::function<void()> whenEntered, whenLeft;

protected:
    void OnTriggerEnter(Collider2D& other) override { Tell('+', other, whenEntered); }
    void OnTriggerExit(Collider2D& other) override { Tell('-', other, whenLeft); }

private:
    void Tell(char what, Collider2D& other, const std::function<void()>& then)
    {
        // Written before the callback runs, so whatever the callback sets off stands behind its
        // cause in the log.
        s_log += Object().Name() + what + other.Object().Name() + " ";
        if (then)
            then();
    }
};

// Time comes first: physics must see the new frame, and a time scale of 0, before it steps.
void Step(double seconds = 1.0 / 60)
{
    Time::BeginFrame(seconds);
    Physics2D::Step();
}

struct PhysicsTest : testing::Test
{
    void SetUp() override
    {
        RegisterPhysics();
        Physics2D::Clear();  // other tests use the content's layers
        s_log.clear();
    }
    void TearDown() override
    {
        World::Clear();
        Physics2D::Clear();
        Time::Reset();
    }

    Witness& Circle(const char* name, float x, float radius = 1, SceneObject* parent = nullptr)
    {
        auto& object = SceneObject::Create(name, parent);
        object.SetPosition({x, 0});
        object.Add<CircleCollider2D>().radius = radius;
        return object.Add<Witness>();
    }
    // Leaves the log empty, so each check sees just what happened since the last one.
    std::string Take() { return std::exchange(s_log, {}); }
};

std::string Names(const std::vector<Collider2D*>& found)
{
    std::string names;
    for (auto* collider : found)
        names += collider->Object().Name();
    return names;
}
}

TEST_F(PhysicsTest, BothSidesHearOfEachComingAndGoingOnce)
{
    auto& a = Circle("a", 0);
    Circle("b", 5);
    Step();
    EXPECT_EQ(Take(), "");
    // Centres 3 and 5 are 2 apart, exactly the sum of both radii. At 2.9 the distance is 2.1 and
    // they part.
    a.Object().SetPosition({3, 0});  // touching counts
    Step();
    EXPECT_EQ(Take(), "a+b b+a ");
    Step();
    EXPECT_EQ(Take(), "");
    a.Object().SetPosition({2.9f, 0});
    Step();
    EXPECT_EQ(Take(), "a-b b-a ");
}

TEST_F(PhysicsTest, SwitchingOffPoolingAndDestroyingTellTheExitAtOnce)
{
    auto& a = Circle("a", 0);
    auto& b = Circle("b", 1);
    auto enter = [&]
    {
        Step();
        EXPECT_EQ(Take(), "a+b b+a ");
    };
    enter();
    Time::SetScale(0);
    // No Step follows before the check: the exits must be told from within SetActive, even while
    // time stands still.
    a.Object().SetActive(false);
    EXPECT_EQ(Take(), "a-b b-a ");
    a.Object().SetActive(true);
    Step();
    EXPECT_EQ(Take(), "");  // nothing enters while the game is paused
    Time::SetScale(1);
    enter();
    b.Object().Get<Collider2D>()->SetEnabled(false);
    EXPECT_EQ(Take(), "a-b b-a ");
    b.Object().Get<Collider2D>()->SetEnabled(true);
    enter();
    b.Object().Destroy();
    // Destroy only marks the object; the exits come when the frame ends.
    EXPECT_EQ(Take(), "");
    World::RunEndOfFrame();
    EXPECT_EQ(Take(), "a-b b-a ");
}

TEST_F(PhysicsTest, NobodyHearsExitsWhenTheSceneGoes)
{
    Circle("a", 0);
    Circle("b", 1);
    Step();
    // Drops the two enters, so that an exit would be all the log could show.
    Take();
    World::Replace(std::make_unique<Scene>(), nullptr);
    World::RunEndOfFrame();
    EXPECT_EQ(Take(), "");
}

TEST_F(PhysicsTest, WhatAHandlerSwitchesOffGetsNoFurtherEnter)
{
    auto& a = Circle("a", 0);
    auto& b = Circle("b", 0);
    Circle("c", 0);
    // Runs within a's enter, before b has heard of a. The exit a-b comes at once, b hears neither
    // enter nor exit, and the pair of b and c, due later, is skipped.
    a.whenEntered = [&] { b.Object().SetActive(false); };
    Step();
    EXPECT_EQ(Take(), "a+b a-b a+c c+a ");  // b itself is not told of a

    // A body that is switched off and on again within a handler counts as a new one.
    a.whenEntered = nullptr;
    // Called within a-c, before c has heard of it. Switching b off there tells b's four exits at
    // once, hence they stand between a-c and c-a. Back on at 100, b is out of everybody's reach
    // and the next step stays silent.
    a.whenLeft = [&]
    {
        b.Object().SetPosition({100, 0});
        b.Object().SetActive(false);
        b.Object().SetActive(true);
    };
    b.Object().SetActive(true);
    a.Object().Get<CircleCollider2D>()->radius = 50;
    Step();
    Take();
    // 60 away with radii of 50 and 1, so a leaves both b and c.
    a.Object().SetPosition({-60, 0});
    Step();
    EXPECT_EQ(Take(), "a-c a-b b-a b-c c-b c-a ");
    Step();
    EXPECT_EQ(Take(), "");
}

TEST_F(PhysicsTest, ADetectorSeesItsGrownRadiusAndWhatItHangsUnder)
{
    auto& hero = Circle("hero", 0);
    auto& tree = Circle("tree", 8);
    // Radius 0 at the hero's own centre still overlaps the hero, and being its child does not keep
    // the two from meeting.
    auto& eye = Circle("eye", 0, 0, &hero.Object());
    Step();
    EXPECT_EQ(Take(), "hero+eye eye+hero ");
    // 7 and the tree's 1 add up to the distance of 8, so they touch. At half its scale the tree's
    // radius is 0.5, and 7.5 falls short.
    eye.Object().Get<CircleCollider2D>()->radius = 7;
    Step();
    EXPECT_EQ(Take(), "tree+eye eye+tree ");
    tree.Object().SetLocalScale({0.5f, 0.5f});
    Step();
    EXPECT_EQ(Take(), "tree-eye eye-tree ");
}

TEST_F(PhysicsTest, QueriesFindShapesAsTheyStandInOrderOfCreation)
{
    // The children stand relative to the row, so b is at x = 102. Its box of 4 by 1 is scaled to 8
    // by 1, mirrored and turned upright: x from 101.5 to 102.5, y from -4 to 4.
    Templates::InstantiateText(
        "object row at=(100, 0)\n"
        "    object a\n"
        "        CircleCollider2D radius=0.5\n"
        "    object b at=(2, 0) scale=(-2, 1) turn=90\n"  // 2 wide, 4 high
        "        BoxCollider2D size=(4, 1)\n"
        "    object c at=(4, 0)\n"
        "        CapsuleCollider2D size=(1, 3)\n"
        "    object d at=(6, 0) layer=2\n"
        "        PolygonCollider2D paths=(((0, 0), (1, 0), (0, 1)), ((0, 0), (-1, 0), (0, -1)))\n");
    // Switched off, so no query may find it, not even the last one, which is centred on it.
    Circle("e", 108, 0.5f).Object().SetActive(false);
    // The queries run while this table is filled, with all shapes in place. Some numbers behind
    // the rows: a reaches from 99.5 to 100.5, so a radius of 0.5 at 99 touches it and 0.49 does
    // not. The capsule's upper end is round about (104, 1), so (104.4, 1.4) is 0.57 away and
    // outside its 0.5. The polygon d, on layer 2, is found only if the mask names that layer, and
    // (106.2, -0.2) lies between its two triangles.
    struct Row
    {
        const char* expected;
        std::vector<Collider2D*> found;
    } rows[] = {
        {"a", Physics2D::OverlapCircle({99, 0}, 0.5f)},
        {"", Physics2D::OverlapCircle({99, 0}, 0.49f)},
        {"ab", Physics2D::OverlapBox({101, 0}, {1.1f, 1}, 0)},
        {"b", Physics2D::OverlapPoint({102.4f, 3.9f})},
        {"", Physics2D::OverlapPoint({102.6f, 0})},
        {"c", Physics2D::OverlapPoint({104, 1.5f})},
        {"", Physics2D::OverlapPoint({104.4f, 1.4f})},
        {"c", Physics2D::OverlapBox({105, 0}, {1, 1}, 45)},
        {"", Physics2D::OverlapPoint({106.2f, 0.2f})},
        {"d", Physics2D::OverlapPoint({106.2f, 0.2f}, 1u << 2)},
        {"", Physics2D::OverlapPoint({106.2f, -0.2f}, ~0u)},
        {"abc", Physics2D::BoxCast({98, 0}, {1, 1}, 0, {2, 0}, 6)},
        {"b", Physics2D::BoxCast({102, 0}, {0.1f, 0.1f}, 0, {1, 0}, 0)},
        {"", Physics2D::OverlapCircle({108, 0}, 1)},
    };
    for (auto& row : rows)
        EXPECT_EQ(Names(row.found), row.expected) << "row " << &row - rows;
}

TEST_F(PhysicsTest, NearestPointsAndBounds)
{
    auto& object = Templates::InstantiateText("object box at=(1000, 1000) scale=(2, 2)\n"
                                              "    BoxCollider2D size=(2, 1) offset=(1, 0)\n");
    auto& box = *object.Get<Collider2D>();
    // Scale 2 makes the size 4 by 2 and moves the centre by 2 to x = 1002, so the box spans 1000
    // to 1004 and 999 to 1001. Bounds are given as lower corner and size.
    EXPECT_EQ(box.Bounds(), (Box{{1000, 999}, {4, 2}}));
    EXPECT_EQ(box.ClosestPoint({1007, 1000.5f}), (Vec2{1004, 1000.5f}));
    // A point inside is its own nearest point.
    EXPECT_EQ(box.ClosestPoint({1001, 1000.5f}), (Vec2{1001, 1000.5f}));
    // The corner itself belongs to the box.
    EXPECT_TRUE(box.Contains({1004, 1001}));
    EXPECT_FALSE(box.Contains({999.9f, 1000}));
}

TEST_F(PhysicsTest, LayersOfTheContentSayWhoMeetsWhom)
{
    // Empties the count, so that the last line sees just the errors of loading and using the
    // layers.
    Log::TakeErrorCount();
    Files::SetFolders("", SourcePath("/content"));
    Physics2D::LoadLayers();
    EXPECT_TRUE(Physics2D::LayersMeet(7, *Physics2D::FindLayer("Attacks")));
    EXPECT_FALSE(Physics2D::LayersMeet(7, 10));
    auto& chunk = Templates::InstantiateText("object chunk layer=MapChunk\n    CircleCollider2D\n");
    EXPECT_EQ(chunk.Layer(), 16);
    auto& bound = Circle("bound", 0);
    Step();
    // They overlap at the origin, but the layer that bound begins with does not meet MapChunk.
    EXPECT_EQ(Take(), "");
    bound.Object().SetLayer(*Physics2D::FindLayer("ChunkFinder"));
    Step();
    // One entry only, since the chunk has no Witness to answer.
    EXPECT_EQ(Take(), "bound+chunk ");
    EXPECT_EQ(Log::TakeErrorCount(), 0);
}

TEST_F(PhysicsTest, MistakesInTheLayersAreNamed)
{
    std::string folder = testing::TempDir() + "/layers_test";
    Files::CreateFolder(folder);
    Files::Write(folder + "/physics.txt",
                 "layer Birds 4 meets=(Birds, Cats)\nlayer Dogs 44\nlayer Mice 5 mets=Birds\n");
    Files::SetFolders("", folder);
    std::vector<std::string> problems;
    // With a list to fill, the mistakes are collected and reading goes on, so one call names the
    // mistakes of all three lines.
    Physics2D::LoadLayers(&problems);
    // Put back before the checks, so that later tests find the content again.
    Files::SetFolders("", SourcePath("/content"));
    using testing::HasSubstr;
    EXPECT_THAT(problems, testing::UnorderedElementsAre(HasSubstr("physics.txt:2: \"layer\""),
                                                        HasSubstr("physics.txt:1: no layer \"Cats\""),
                                                        HasSubstr("physics.txt:3: no field \"mets\"")));
    // Birds still meet themselves: the unknown Cats cost the line nothing but that one name.
    EXPECT_TRUE(Physics2D::LayersMeet(4, 4));
}

// Compares the circle query with a slower way to the same answer: the distance from the centre to
// each collider's nearest point. With 300 colliders and 200 circles this makes 60,000 pairs, in
// which a collider that the query overlooks for its turn, scale, offset or parent would show.
TEST_F(PhysicsTest, NobodyIsLeftOutForHisReach)
{
    // A fixed seed, so a failure comes back with the same shapes.
    Random::Seed(5);
    std::vector<Collider2D*> all;
    for (int i = 0; i < 300; i++)
    {
        // Every fifth object hangs under the one before it and takes on its turn and scale too.
        // The first such i is 4, when the list is already filled.
        auto& object = SceneObject::Create("any", i % 5 == 4 ? &all.back()->Object() : nullptr);
        object.SetPosition({Random::Range(-9.0f, 9.0f), Random::Range(-9.0f, 9.0f)});
        object.SetRotation(Random::Range(0.0f, 360.0f));
        // A negative width mirrors the shape, and one near 0 makes it almost flat.
        object.SetLocalScale({Random::Range(-2.0f, 2.0f), Random::Range(0.2f, 3.0f)});
        if (i % 4 == 0)
            all.push_back(&object.Add<CircleCollider2D>());
        else if (i % 4 == 1)
            all.push_back(&object.Add<BoxCollider2D>());
        else if (i % 4 == 2)
            all.push_back(&object.Add<CapsuleCollider2D>());
        else
        {
            auto& polygon = object.Add<PolygonCollider2D>();
            polygon.paths = {{{1, 0}, {2, 0}, {1.5f, 1}}, {{-1, -1}, {0, -1}, {0, 0}}};
            all.push_back(&polygon);
        }
        all.back()->offset = {Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f)};
    }
    for (int i = 0; i < 200; i++)
    {
        Vec2 centre{Random::Range(-10.0f, 10.0f), Random::Range(-10.0f, 10.0f)};
        float radius = Random::Range(0.0f, 3.0f);
        auto found = Physics2D::OverlapCircle(centre, radius);
        for (auto* collider : all)
        {
            float distance = Distance(collider->ClosestPoint(centre), centre);
            // Pairs closer than 0.02 to the edge are left out, as rounding may decide them either
            // way.
            if (std::abs(distance - radius) > 0.02f)
                EXPECT_EQ(std::ranges::count(found, collider), distance < radius) << distance << " of " << radius;
        }
    }
}
