/*
 * Runs coroutine tasks by hand, one Frame at a time, and checks in which order they get on. The
 * small tasks at the top write letters or numbers to a log string, wait for some frames, or throw.
 * A test starts them, lets frames pass and compares the log, so each letter shows both that a step
 * ran and when. Time and the waiting tasks are shared by the whole program, which is why the
 * fixture resets them around each test.
 */
#include "engine/app/Time.h"

#include "tests/Common.h"

namespace
{
// The clock moves first, so a delay that runs out in this frame is noticed by the tasks tested
// right after.
void Frame(double seconds = 1.0 / 60)
{
    Time::BeginFrame(seconds);
    Tasks::RunWaiting();
}

struct TasksTest : testing::Test
{
    std::string log;  // what happened, in order
    void SetUp() override { Time::Reset(); }
    // Waiting tasks hold references to log, so they have to be unwound while the fixture still
    // exists.
    void TearDown() override
    {
        Tasks::UnwindAll();
        Time::Reset();
    }
};

// Writes its letter once inside the call and once after each wait, so 2 frames give three letters.
// The log is held by reference and must outlive the task.
Task<> Step(std::string& log, char name, int frames, CancelToken token = {})
{
    log += name;
    for (int i = 0; i < frames; i++)
    {
        co_await NextFrame(token);
        log += name;
    }
}

// With 0 frames it reaches its result without waiting at all.
Task<int> Answer(int frames)
{
    for (int i = 0; i < frames; i++)
        co_await NextFrame();
    co_return 42;
}

Task<> AwaitAnswer(std::string& log, int frames)
{
    int answer = co_await Answer(frames);
    log += std::to_string(answer);
}

// With 0 frames it throws before the first wait. The error still goes into the task and not to the
// caller, because the function is a coroutine either way.
Task<> Fail(int frames)
{
    for (int i = 0; i < frames; i++)
        co_await NextFrame();
    throw std::runtime_error("broken");
}
}

TEST_F(TasksTest, RunsToTheFirstWaitInsideTheCall)
{
    Step(log, 'a', 2).Forget();
    Step(log, 'b', 1).Forget();
    EXPECT_EQ(log, "ab");
    // Both tasks write in this frame. Then b is finished, and the next frame adds only an a.
    Frame();
    EXPECT_EQ(log, "abab");
    Frame();
    EXPECT_EQ(log, "ababa");
}

TEST_F(TasksTest, AwaitingSomethingFinishedCostsNoFrame)
{
    AwaitAnswer(log, 0).Forget();
    EXPECT_EQ(log, "42");
    AwaitAnswer(log, 1).Forget();
    Frame();
    EXPECT_EQ(log, "4242");
}

TEST_F(TasksTest, DelaysAreNeverEarlyAndScaledOnesStandStillWithTheGame)
{
    // The lambda captures nothing on purpose of lifetime: a coroutine reads captures through the
    // lambda object, which may be gone when it resumes, while parameters are kept in its own
    // frame.
    auto wait = [](std::string& log, bool scaled) -> Task<>
    {
        if (scaled)
            co_await Delay(100);
        else
            co_await DelayUnscaled(100);
        log += scaled ? 's' : 'u';
    };
    Time::SetScale(0);
    wait(log, true).Forget();
    wait(log, false).Forget();
    // Neither wait may end at 0.09 s. With 0.02 s more the unscaled one has passed its 0.1 s,
    // while the scaled one has counted nothing and needs the 0.05 s and 0.06 s that follow.
    Frame(0.09);
    EXPECT_EQ(log, "");
    Frame(0.02);
    EXPECT_EQ(log, "u");
    Time::SetScale(1);
    Frame(0.05);
    Frame(0.06);
    EXPECT_EQ(log, "us");
}

TEST_F(TasksTest, AZeroDelayAndAConditionThatHoldsStillLetAFramePass)
{
    auto wait = [](std::string& log) -> Task<>
    {
        co_await Until([] { return true; });
        log += 'c';
        // This wait begins in the middle of a frame and ends in the next, so c and d never share
        // one.
        co_await Delay(0);
        log += 'd';
    };
    wait(log).Forget();
    EXPECT_EQ(log, "");
    Frame();
    EXPECT_EQ(log, "c");
    Frame();
    EXPECT_EQ(log, "cd");
}

TEST_F(TasksTest, CancellingEndsATaskAtItsNextTestAndBeforeItsCondition)
{
    struct Guard
    {
        std::string& log;
        ~Guard() { log += '!'; }
    };
    auto wait = [](std::string& log, CancelToken token) -> Task<>
    {
        Guard guard{log};
        // The comma makes the condition write its mark and then hold, so a question mark in the
        // log would prove that it was asked.
        co_await Until([&] { return log += '?', true; }, token);
        log += "never";
    };
    CancelSource source;
    wait(log, source.Token()).Forget();
    // Cancels the token already handed out and gives the source a new one. The task is not unwound
    // inside this call, only in the next frame, where its guard writes the exclamation mark.
    source.Renew();
    EXPECT_EQ(log, "");
    EXPECT_FALSE(source.Token().IsCancelled());
    Frame();
    EXPECT_EQ(log, "!");
}

TEST_F(TasksTest, AForgottenTasksErrorIsLoggedAndAnAwaitedOneReachesTheAwaiter)
{
    // Taking the count also sets it to zero, so errors from earlier tests don't add to this one.
    Log::TakeErrorCount();
    Fail(1).Forget();
    Fail(0).Forget();
    Frame();
    EXPECT_EQ(Log::TakeErrorCount(), 2);

    auto meet = [](std::string& log, int frames) -> Task<>
    {
        try
        {
            co_await Fail(frames);
        }
        catch (const std::runtime_error& error)
        {
            log += error.what();
        }
    };
    meet(log, 0).Forget();
    meet(log, 1).Forget();
    Frame();
    EXPECT_EQ(log, "brokenbroken");
    EXPECT_EQ(Log::TakeErrorCount(), 0);
}

TEST_F(TasksTest, AnErrorInAConditionBelongsToItsTask)
{
    Log::TakeErrorCount();
    auto wait = []() -> Task<> { co_await Until([]() -> bool { throw std::runtime_error("condition"); }); };
    wait().Forget();
    // Waits behind the failing task and must still get its turn in the same frame.
    Step(log, 'a', 1).Forget();
    Frame();
    EXPECT_EQ(log, "aa");
    EXPECT_EQ(Log::TakeErrorCount(), 1);
}

TEST_F(TasksTest, CompletionSourcesWakeTheirWaitersAtTheNextTest)
{
    CompletionSource<int> source;
    auto wait = [](std::string& log, CompletionSource<int> source) -> Task<>
    {
        int value = co_await source.Wait();
        log += std::to_string(value);
    };
    // Both tasks get copies of the source, and the copies share one result. The first Set counts
    // and the 8 is ignored, hence "77".
    wait(log, source).Forget();
    wait(log, source).Forget();
    source.Set(7);
    source.Set(8);
    EXPECT_EQ(log, "");
    Frame();
    EXPECT_EQ(log, "77");
}

// Step writes four letters, one in the call and one in each of three frames. The error arrives
// after the second, and the other two still follow.
TEST_F(TasksTest, WaitingForAllEndsWithTheFirstErrorWhileTheOthersRunOn)
{
    auto wait = [](std::string& log) -> Task<>
    {
        std::vector<Task<>> tasks;
        tasks.push_back(Step(log, 'a', 3));
        tasks.push_back(Fail(1));
        try
        {
            co_await WhenAll(std::move(tasks));
        }
        catch (const std::runtime_error&)
        {
            log += '!';
        }
    };
    wait(log).Forget();
    for (int i = 0; i < 4; i++)
        Frame();
    EXPECT_EQ(log, "aa!aa");
}

TEST_F(TasksTest, ALockLetsInFirstComeFirstServedAndSkipsWhoGaveUp)
{
    AsyncLock lock;
    auto enter = [](std::string& log, AsyncLock& lock, char name, CancelToken token) -> Task<>
    {
        // The turn holds the lock until it is destroyed, here at the end of the coroutine, one
        // frame after the letter.
        auto turn = co_await lock.Enter(token);
        log += name;
        co_await NextFrame();
    };
    CancelSource impatient;
    enter(log, lock, 'a', {}).Forget();
    enter(log, lock, 'b', impatient.Token()).Forget();
    enter(log, lock, 'c', {}).Forget();
    impatient.Cancel();
    for (int i = 0; i < 4; i++)
        Frame();
    EXPECT_EQ(log, "ac");
    EXPECT_FALSE(lock.IsBusy());
}

TEST_F(TasksTest, ATurnThatIsReplacedLeavesItsLock)
{
    AsyncLock lock;
    auto work = [](AsyncLock& lock) -> Task<>
    {
        AsyncLock::Turn turn = co_await lock.Enter();
        turn = {};
        // Had the empty turn not given the lock back, this would wait for a turn that the task
        // itself holds.
        turn = co_await lock.Enter();
    };
    work(lock).Forget();
    EXPECT_FALSE(lock.IsBusy());
}

TEST_F(TasksTest, LoadsAskedForOneAfterTheOtherMayEndInOneFrame)
{
    auto load = [](std::string& log) -> Task<>
    {
        // The first step waits for a frame, but the other 39 may follow within that same frame.
        for (int i = 0; i < 40; i++)
            co_await NextLoadStep();
        log += "loaded";
    };
    load(log).Forget();
    EXPECT_EQ(log, "");
    Frame();
    EXPECT_EQ(log, "loaded");
}
