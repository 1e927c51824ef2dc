/*
 * Drives a sprite animator by hand, one fixed time step after another, and compares the frames it
 * shows with a written list. The fixture puts the animator on a scene object; its Run moves the
 * clock, updates the world and hands back what was shown since the last call. Play shows its first
 * frame at once, outside of Run, so that frame heads the next result. Counters record the events
 * and stops. One more test reads animations from a temporary content folder.
 */
#include "game/presentation/SpriteAnimator.h"

#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/drawing/AtlasFile.h"
#include "engine/objects/World.h"

#include "tests/Play.h"

namespace
{
// Records the frames that it shows.
class Flipbook : public SpriteAnimator
{
public:
    std::string shown;
    void ChangeFrame(int32_t frame) override { shown += std::to_string(frame) + " "; }
    void Switch(Asset<SpriteAnimation> to) { MakeCurrent(std::move(to)); }
};

// Ticks holds how long each frame lasts; left empty, a frame takes one tick. At 30 fps a tick
// equals TICK, so Run(1) is one step at speed 1.
Asset<SpriteAnimation> Make(const char* name, int frames, std::vector<int32_t> ticks = {}, int32_t fps = 30)
{
    return std::make_shared<SpriteAnimation>(name, std::vector<SpriteRef>(size_t(frames)), std::move(ticks), fps);
}

struct SpriteAnimatorTest : testing::Test
{
    static constexpr double TICK = 1.0 / 30;
    Flipbook* book = nullptr;
    int events = 0, stops = 0;

    void SetUp() override
    {
        Time::Reset();
        Log::TakeErrorCount();
        book = &SceneObject::Create("book").Add<Flipbook>();
        book->animations = {Make("run", 3), Make("hit", 4), Make("slow", 2, {3, 1})};
        book->AnimationStoppedAction = [this] { stops++; };
        Run(0);
    }
    void TearDown() override
    {
        World::Clear();
        Time::Reset();
    }
    // Zero frames still makes one pass, with a step of 0 seconds, which gets the first-frame work
    // done. The exchange empties the list, so no frame is returned twice.
    std::string Run(int frames, double seconds = TICK)
    {
        for (int i = 0; i < std::max(frames, 1); i++)
        {
            Time::BeginFrame(frames ? seconds : 0);
            World::RunFirstFrames();
            World::RunUpdates();
        }
        return std::exchange(book->shown, {});
    }
    std::function<void()> Count()
    {
        return [this] { events++; };
    }
};
}

TEST_F(SpriteAnimatorTest, RepeatsAndGoesToAndFro)
{
    book->Play("run");
    EXPECT_EQ(Run(8), "0 1 2 0 1 2 0 ");  // the return to the first frame takes a tick of its own
    // Each turn has a silent tick too, and then shows the end frame again. Of the 11 ticks the
    // 3rd, 7th and 11th are silent, which leaves 8 frames after the one from Play.
    book->Play(Make("run", 3), 1, false, nullptr, -1, false, LoopType::Yoyo);
    EXPECT_EQ(Run(11), "0 1 2 2 1 0 0 1 2 ");
}

TEST_F(SpriteAnimatorTest, AOneShotStopsOnceAtItsLastFrame)
{
    struct Case
    {
        const char* name;
        float speed;
        bool backwards;
        const char* shown;
        // How many updates the play lasts: slow has 3 + 1 ticks, and hit needs 2 updates for its 4
        // frames at speed 2.
        int frames;
    };
    for (auto& c : {Case{"run", 1, false, "0 1 2 ", 3}, Case{"run", 1, true, "2 1 0 ", 3},
                    Case{"hit", 2, false, "0 1 2 3 ", 2}, Case{"slow", 1, false, "0 1 ", 4}})
    {
        stops = 0;
        book->Play(c.name, c.speed, true, nullptr, -1, c.backwards);
        std::string shown = Run(c.frames - 1);
        EXPECT_EQ(stops, 0) << c.name;
        EXPECT_EQ(shown + Run(3), c.shown) << c.name;
        EXPECT_EQ(stops, 1) << c.name;
        EXPECT_FALSE(book->IsPlaying());
    }
}

TEST_F(SpriteAnimatorTest, TheEventComesOnSteppingOntoItsFrame)
{
    book->Play("run", 1, false, Count(), 2);
    Run(1);
    EXPECT_EQ(events, 0);
    Run(1);
    EXPECT_EQ(events, 1);
    Run(4);
    EXPECT_EQ(events, 2);  // once in each round
    book->Play("hit", 1, true, Count(), 0);
    Run(5);
    EXPECT_EQ(events, 2);  // the first frame is not stepped onto
    book->Play("hit", 1, true, Count(), 4);
    Run(5);
    EXPECT_EQ(events, 3);  // one frame behind the last one
    book->Play("hit", 1, true, Count(), 2);
    // 0.09 seconds are 2.7 ticks, so this one update passes frame 1 and ends on frame 2.
    Run(1, 0.09);
    EXPECT_EQ(events, 4);  // a long frame skips no event
}

TEST_F(SpriteAnimatorTest, PlayingWhatRunsOnlyTakesTheNewFlags)
{
    book->Play("run");
    Run(1);
    // The speed of 9 is not taken, or one update would run to the end; the one-shot flag and the
    // event are.
    book->Play("run", 9, true, Count(), 2);
    EXPECT_EQ(Run(1), "2 ");
    EXPECT_EQ(events, 1);
    Run(1);
    EXPECT_EQ(stops, 1);
    book->Play("run");
    EXPECT_EQ(book->FrameIndex(), 0);
    book->Play("hit");
    EXPECT_EQ(stops, 1);  // a change of the animation is no stop
    book->Play("unknown");
    EXPECT_EQ(book->CurrentAnimation()->Name(), "hit");
    EXPECT_EQ(Log::TakeErrorCount(), 1);
    book->Stop();
    EXPECT_EQ(stops, 2);
    // Both zeros come from the Play calls for run and hit above; after Stop nothing is shown.
    EXPECT_EQ(Run(2), "0 0 ");
    book->Resume();
    EXPECT_EQ(Run(1), "1 ");
}

TEST_F(SpriteAnimatorTest, CallbacksMayPlayStopAndSwitchOff)
{
    book->AnimationStoppedAction = [this]
    {
        stops++;
        book->AnimationStoppedAction = nullptr;
        book->Play("hit", 1, true);
    };
    book->Play("run", 1, true);
    EXPECT_EQ(Run(4), "0 1 2 0 1 ");
    book->Play("run", 1, true, [this] { book->Play("slow"); }, 1);
    // The event comes before its frame is shown: run's frame 1 never appears, and the second 0
    // belongs to slow.
    EXPECT_EQ(Run(1, 0.1), "0 0 ");
    book->Play("run", 1, true, [this] { book->Object().SetActive(false); }, 1);
    Run(1, 0.1);
    EXPECT_EQ(Run(3), "");
}

TEST_F(SpriteAnimatorTest, GoesByTheTimeItIsTold)
{
    Time::SetScale(0);
    book->Play("run");
    EXPECT_EQ(Run(2), "0 ");
    book->UpdateUseScaledDeltaTime(false);
    EXPECT_EQ(Run(2), "1 2 ");
    book->ResetUseScaledDeltaTime();
    // One update wouldn't tell, as the tick after frame 2 is silent in a running play, too.
    EXPECT_EQ(Run(2), "");
}

TEST_F(SpriteAnimatorTest, ShorterFramesTakeOverARunningPlay)
{
    book->Play("hit");
    Run(3);
    book->Switch(Make("two", 2));
    // Index 3 doesn't exist in the new animation and is cut to its last, 1. The switch itself
    // shows nothing; the next three ticks are the silent one, 0 and 1.
    EXPECT_EQ(book->FrameIndex(), 1);
    EXPECT_EQ(Run(3), "0 1 ");
    book->Switch(Make("none", 0));
    Run(3);
    EXPECT_FALSE(book->IsPlaying());
}

TEST_F(SpriteAnimatorTest, TimesCountTicks)
{
    EXPECT_FLOAT_EQ(book->GetAnimationTime("slow"), 4 / 30.0f);
    EXPECT_EQ(book->GetAnimationTime("unknown"), 0);
    // That makes 3 + 1 + 2 ticks of 0.1 seconds: 0.35 falls in tick 3, the only one of frame 1,
    // and 0.45 in tick 4, where frame 2 begins.
    auto slow = Make("slow", 3, {3, 0, 2}, 10);  // each frame has a tick at least
    for (auto [time, frame] : {std::pair{-1.0f, 0}, {0.25f, 0}, {0.35f, 1}, {0.45f, 2}, {9.0f, 2}})
        EXPECT_EQ(slow->GetFrameAtTime(time), frame) << time;
    EXPECT_EQ(slow->GetFrameAtTime(0.25f, 20), 2);
    EXPECT_EQ(slow->GetFrameAtNormalizedTime(0.6f), 1);

    book->Play("hit", 1, true);
    book->SetAnimationNormalizedTime(0.6f);
    EXPECT_EQ(book->FrameIndex(), 2);
    book->SetAnimationTime(9);
    EXPECT_EQ(book->FrameIndex(), 3);
    Run(1);
    EXPECT_EQ(stops, 1);
}

TEST(SpriteAnimationTest, ContentListsFrames)
{
    Play play;
    std::string folder = testing::TempDir() + "/animations_test";
    Files::CreateFolder(folder + "/animations");
    Files::CreateFolder(folder + "/atlases");
    AtlasFile atlas{.width = 1, .height = 1, .pictures = {{.key = "World[coin_1]"}, {.key = "World[coin_3]"}}};
    Files::Write(folder + "/atlases/World.atlas", atlas.Pack({0, 0, 0, 0}));
    Files::Write(folder + "/animations/some.txt",
                 "animation coin fps=12 frames=(World[coin_1], World[coin_3]) useSpriteNamePostFixAsDuration=true\n"
                 "animation empty\n"
                 "animation coin frames=(World[coin_1])\n");
    std::string data = Files::DataFolder(), content = Files::ContentFolder();
    Files::SetFolders(data, folder);
    SpriteAnimation::Provide();
    std::vector<std::string> problems;
    SpriteAnimation::Check(problems);
    EXPECT_THAT(problems, testing::UnorderedElementsAre(testing::HasSubstr("some.txt:2: an animation needs frames"),
                                                        testing::HasSubstr("some.txt:3: a second animation \"coin\"")));
    auto coin = Assets::Get<SpriteAnimation>("coin");
    // The first coin stands, with 1 + 3 ticks taken from the numbers at the end of its sprite
    // names.
    EXPECT_EQ(coin->AnimationDuration(), 4);
    EXPECT_EQ(coin->GetFrame(1)->Key(), "World[coin_3]");
    EXPECT_EQ(coin->GetFrame(2), nullptr);
    Files::SetFolders(data, content);
    SpriteAnimation::Provide();
}

TEST_F(SpriteAnimatorTest, ABlowThatIsStruckAgainLandsAgain)
{
    // PlayAnew is given no frame for the event; it comes at the 3 set here, three ticks into the
    // blow.
    auto blow = std::make_shared<SpriteAnimation>("blow", std::vector<SpriteRef>(6), std::vector<int32_t>(), 30, 3);
    book->PlayAnew(blow, 1, Count());
    Run(4);
    EXPECT_EQ(events, 1);
    book->PlayAnew(blow, 3, Count());  // before the blow has ended, and faster
    Run(1);
    EXPECT_EQ(events, 2);
    book->PlayAnew(blow, 1, Count());
    Run(2);
    book->PlayAnew(blow, 1, Count());  // before the blow has landed
    Run(2);
    EXPECT_EQ(events, 2);
    Run(1);
    EXPECT_EQ(events, 3);
}

TEST_F(SpriteAnimatorTest, SlowMotionComesToItsEnd)
{
    book->Play(Make("drip", 3, {}, 2), 0.25f, true);  // a frame in two seconds
    // 2 fps at a quarter of the speed makes 60 updates a frame and 180 in all. 177 and 181 leave
    // room for rounding on both sides of the end.
    EXPECT_EQ(Run(59 * 3), "0 1 2 ");
    EXPECT_EQ(stops, 0);
    Run(4);
    EXPECT_EQ(stops, 1);
    book->Play("run", 0);
    EXPECT_EQ(Run(100), "0 ");
}
