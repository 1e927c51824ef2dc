/*
 * Builds small worlds of scene objects and checks which component hooks run, in which order, and
 * what remains of an object after its destruction. Recorder writes one letter and its name for
 * each hook into a shared log, and Take hands that log out and empties it, so each expectation
 * covers only what happened since the last one. Objects come from code or from content text.
 * Creation and activation hooks run at once, whereas destruction waits for the end of the frame,
 * so tests call Frame or RunEndOfFrame to see it.
 */
#include "engine/app/Time.h"
#include "engine/content/Assets.h"
#include "engine/content/Templates.h"
#include "engine/objects/ObjectFields.h"
#include "engine/objects/Registry.h"

#include "tests/Common.h"

namespace
{
std::string s_log;

// Records the hooks that ran.
class Recorder : public Component
{
public:
    // Read when a hook runs. On an active object Add has already run OnCreated and OnEnabled, so a
    // name set afterwards shows only in later hooks.
    std::string name = "?";
    Ref<Recorder> friendOfMine;
    Event<> done;
    // Runs inside OnCreated, before OnEnabled. It has to be set while the object is inactive, or
    // the hook is over before the function is in place.
    std::function<void()> whenCreated;

    std::function<void()> whenDisabled;
    Vec2 authoredAt;

    void Hide() { Object().SetActive(false); }
    // Takes no token, so destroying the object doesn't end it. It reads the object's name after
    // two waits and relies on the memory still being there.
    Task<> WorkOn()
    {
        co_await NextFrame();
        co_await NextFrame();
        s_log += Object().Name() + " ";
    }
    // The condition never holds, so only its token or an unwinding of all tasks ends this wait.
    Task<> Wait(CancelToken token)
    {
        co_await Until([] { return false; }, token);
    }

    // What is listed here can be set or bound from content text. The two callbacks and authoredAt
    // are left out, so only code reaches them.
    void Describe(Fields& f) override
    {
        f.AddAll(NAMED(name, friendOfMine, done));
        f.Action("Hide", [this] { Hide(); });
    }

protected:
    void OnCreated() override
    {
        // Adds the friend's name in brackets, which shows that the reference was set, and the
        // friend's own fields read, before this hook.
        s_log += "c" + name + (friendOfMine ? "(" + friendOfMine->name + ")" : "") + " ";
        if (whenCreated)
            whenCreated();
    }
    void OnEnabled() override { s_log += "e" + name + " "; }
    void OnStarted() override { s_log += "s" + name + " "; }
    void OnUpdate() override { s_log += "u" + name + " "; }
    void OnDisabled() override
    {
        // Logged before the callback, so whatever the callback causes comes later in the log.
        s_log += "d" + name + " ";
        if (whenDisabled)
            whenDisabled();
    }
    void OnAuthored() override { authoredAt = Object().Position(); }
    void OnDestroyed() override { s_log += "x" + name + " "; }
};

// First frames run twice: once for what was there before, and again for what the tasks have just
// created or switched on, so that it is started before its first update. Destroyed objects leave
// last, in RunEndOfFrame.
void Frame()
{
    Time::BeginFrame(1.0 / 60);
    World::RunFirstFrames();
    Tasks::RunWaiting();
    World::RunFirstFrames();
    World::RunUpdates();
    World::RunLateUpdates();
    World::RunEndOfFrame();
}

std::string Take()
{
    return std::exchange(s_log, {});
}

struct WorldTest : testing::Test
{
    // Content text finds a component by its registered name, so this comes before a test builds
    // anything. Taking the log and the error count drops what earlier tests left.
    void SetUp() override
    {
        Components::Register<Recorder>("Recorder");
        Time::Reset();
        Take();
        Log::TakeErrorCount();
    }
    // Clearing the world runs farewell hooks and unwinding tasks runs their guards. Both may write
    // to the log, so it is emptied last.
    void TearDown() override
    {
        World::Clear();
        Tasks::UnwindAll();
        Take();
    }
};
}

TEST_F(WorldTest, AllIsBuiltAndSetBeforeTheFirstHook)
{
    // A names an object that stands further down in the text. The expected "cA(C)" shows that the
    // whole tree and its fields are complete before any hook, and the hooks then go through the
    // tree once per kind: all created, then all enabled.
    auto& root = Templates::InstantiateText("object root\n"
                                            "    Recorder name=A friendOfMine=leaf\n"
                                            "    object branch\n"
                                            "        Recorder name=B\n"
                                            "        object leaf at=(1, 2)\n"
                                            "            Recorder name=C\n");
    EXPECT_EQ(Take(), "cA(C) cB cC eA eB eC ");
    EXPECT_EQ(root.Find("leaf")->Position(), (Vec2{1, 2}));
    Frame();
    EXPECT_EQ(Take(), "sA sB sC uA uB uC ");
    // Only marks the tree. Its objects are still updated in the coming frame, and then all are
    // disabled before the first is destroyed.
    root.Destroy();
    EXPECT_EQ(Take(), "");
    Frame();
    EXPECT_EQ(Take(), "uA uB uC dA dB dC xA xB xC ");
}

TEST_F(WorldTest, AnInactiveObjectIsCreatedWithItsFirstActivation)
{
    auto& root = Templates::InstantiateText("object root\n    object pool off\n        Recorder name=P\n");
    EXPECT_EQ(Take(), "");
    // With true the search includes inactive objects; without it the pool is passed over.
    ASSERT_TRUE(root.GetInChildren<Recorder>(true));
    EXPECT_FALSE(root.GetInChildren<Recorder>());
    root.Find("pool")->SetActive(true);
    EXPECT_EQ(Take(), "cP eP ");
    // Switching off and on again repeats only OnDisabled and OnEnabled, as creation happens once.
    root.SetActive(false);
    root.SetActive(true);
    EXPECT_EQ(Take(), "dP eP ");
}

TEST_F(WorldTest, WhatAHookSwitchesOffIsNotEnabled)
{
    auto& root = SceneObject::Create("root");
    root.SetActive(false);
    auto& first = root.Add<Recorder>();
    auto& child = SceneObject::Create("child", &root);
    child.Add<Recorder>().name = "2";
    first.name = "1";
    // Runs while the root is being activated, before the child's turn. The child is then inactive
    // and gets neither of its hooks, so no 2 appears in the log.
    first.whenCreated = [&] { child.SetActive(false); };
    root.SetActive(true);
    EXPECT_EQ(Take(), "c1 e1 ");
}

TEST_F(WorldTest, TasksOfADestroyedObjectUnwindWhileItCanBeRead)
{
    auto& object = SceneObject::Create("object");
    auto& recorder = object.Add<Recorder>();
    recorder.name = "R";
    Take();
    Ref<Recorder> ref = recorder;
    auto watch = [](Ref<Recorder> ref) -> Task<>
    {
        struct Guard
        {
            Ref<Recorder>& ref;
            // Runs when the task's frame is unwound and writes whether the reference still leads
            // to the object at that moment.
            ~Guard() { s_log += ref ? "read " : "gone "; }
        } guard{ref};
        std::vector<Task<>> all;
        // The object's life token is cancelled by its destruction, which ends this inner wait and
        // with it the task around it.
        all.push_back(ref->Wait(ref->Life()));
        co_await WhenAll(std::move(all));
    };
    watch(ref).Forget();
    recorder.Wait({}).Forget();  // a task without a token keeps its object's memory, not its life
    object.Destroy();
    // No waiting tasks are run here, so the end of the frame itself unwinds the cancelled ones:
    // after OnDestroyed, but before references become empty.
    World::RunEndOfFrame();
    EXPECT_EQ(Take(), "dR xR read ");
    EXPECT_FALSE(ref);
    // The wait without a token is the one left, until TearDown unwinds it.
    EXPECT_EQ(Tasks::WaitingCount(), 1u);
}

TEST_F(WorldTest, ATaskThatKnowsNoTokenFinishesOnItsDestroyedObject)
{
    auto& parent = SceneObject::Create("parent");
    auto& object = SceneObject::Create("object", &parent);
    object.Add<Recorder>().WorkOn().Forget();
    // A weak pointer watches the memory without keeping it alive.
    auto memory = object.weak_from_this();
    parent.Destroy();
    // The first of the two waits passes in this frame, and then the object goes with its parent.
    // The next frame ends the task, which still reads the name, and only then is the memory
    // released.
    Frame();
    Take();
    EXPECT_FALSE(memory.expired());
    Frame();
    Frame();
    EXPECT_EQ(Take(), "object ");
    EXPECT_TRUE(memory.expired());
}

TEST_F(WorldTest, FarewellsComeOnceAndWhatTheyTakeOutLivesOn)
{
    auto& pool = SceneObject::Create("pool");
    auto& parent = SceneObject::Create("parent");
    auto& child = SceneObject::Create("child", &parent);
    auto& shot = SceneObject::Create("shot", &parent);
    parent.Add<Recorder>().name = "P";
    child.Add<Recorder>().name = "C";
    Ref<Recorder> living = shot.Add<Recorder>();
    living->name = "S";
    // Runs while the parent says farewell. The shot moves to the pool and so is spared: no hook of
    // S is logged and its life token stays valid.
    parent.Get<Recorder>()->whenDisabled = [&]
    {
        shot.SetParent(&pool);
        SceneObject::Create("late", &parent).Add<Recorder>().name = "L";  // created too late for its hooks to begin
    };
    Take();
    parent.Destroy();
    // The child is already going with its parent, so this second request must not repeat its
    // hooks.
    child.Destroy();
    World::RunEndOfFrame();
    EXPECT_EQ(Take(), "dP dC xP xC ");
    EXPECT_TRUE(living);
    EXPECT_FALSE(living->Life().IsCancelled());
}

TEST_F(WorldTest, UsingAnAbsentReferenceEndsOnlyTheHookAndNamesWhatIsMissing)
{
    std::string error;
    Log::SetListener([&](Log::Level, std::string_view text) { error = text; });
    auto& object = SceneObject::Create("object");
    // Inactive until the callback is in place, since Add on an active object would run OnCreated
    // too early.
    object.SetActive(false);
    object.Add<Recorder>().whenCreated = [] { Ref<Recorder>()->Hide(); };
    object.SetActive(true);
    // The listener refers to a local string, so it has to be taken away before the test ends.
    Log::SetListener(nullptr);
    EXPECT_THAT(error, testing::ContainsRegex("OnCreated of \"object\": .*Recorder"));
}

TEST_F(WorldTest, APooledBodysNextUseIsAnotherLife)
{
    auto& object = SceneObject::Create("body");
    UseRef<Recorder> living = object.Add<Recorder>();
    Ref<Recorder> body = living;
    // Converting to the base type keeps the reference bound to the same use, so it ends together
    // with the original.
    UseRef<Component> alsoLiving = living;
    EXPECT_TRUE(alsoLiving);
    CancelToken use = object.UseToken();
    object.SetActive(false);
    // Ends the current use without destroying the object. Its token is cancelled and each UseRef
    // taken during it becomes empty, even after the object is switched on again, while a plain Ref
    // follows the object through all its uses.
    object.EndUse();
    object.SetActive(true);
    EXPECT_FALSE(living);
    EXPECT_FALSE(alsoLiving);
    EXPECT_FALSE(Ref<Recorder>(living));  // and there is no way to the object's next use
    EXPECT_TRUE(body);
    EXPECT_TRUE(use.IsCancelled());
    EXPECT_FALSE(object.UseToken().IsCancelled());
}

TEST_F(WorldTest, ANewSceneTakesOverBehindTheOldOne)
{
    SceneObject::Create("old").Add<Recorder>().name = "O";
    auto& kept = SceneObject::Create("kept");
    kept.Add<Recorder>().name = "K";
    kept.Survive();
    Frame();
    Take();

    // Built outside the world, so adding the component runs no hook yet. They come when the scene
    // takes over.
    auto scene = std::make_unique<Scene>();
    auto fresh = std::make_shared<SceneObject>();
    fresh->Add<Recorder>().name = "N";
    scene->roots.push_back(fresh);
    World::ActiveSceneChanged().Add(
        []
        {
            s_log += "changed ";
            throw std::runtime_error("a listener's own error");
        });
    // Nothing changes before the end of the frame. Then the old objects leave, the new ones are
    // created, enabled and started, the listeners hear of it, and the function given here runs
    // last, even though a listener throws.
    World::Replace(std::move(scene), [] { s_log += "done "; });
    EXPECT_FALSE(World::FindObject("new"));
    World::RunEndOfFrame();
    EXPECT_EQ(Take(), "dO xO cN eN sN changed done ");
    // N was started during the change, so this frame only updates it. K survived and gets no
    // second creation.
    Frame();
    EXPECT_EQ(Take(), "uK uN ");
}

TEST_F(WorldTest, ChangingTheParentKeepsThePlaceInTheWorld)
{
    auto& mirror = SceneObject::Create("mirror");
    // A moved, mirrored and turned parent: SetParent must work out new local values that undo all
    // three for the thing to stay where it is.
    mirror.SetLocalPosition({10, 0});
    mirror.SetLocalScale({-2, 2});
    mirror.SetLocalRotation(90);
    auto& thing = SceneObject::Create("thing");
    thing.SetPosition({3, 4});
    thing.SetRotation(30);
    thing.SetParent(&mirror);
    EXPECT_NEAR(thing.Position().x, 3, 1e-4f);
    EXPECT_NEAR(thing.Position().y, 4, 1e-4f);
    EXPECT_NEAR(thing.Rotation(), 30, 1e-4f);
    EXPECT_EQ(thing.WorldScale(), (Vec2{1, 1}));
    // One unit to the right, and the thing goes along from 3 to 4.
    mirror.SetPosition({11, 0});
    EXPECT_NEAR(thing.Position().x, 4, 1e-4f);
}

TEST_F(WorldTest, TheAuthoringStepSeesThePlaceAlsoOfWhatIsSwitchedOff)
{
    auto& area = SceneObject::Create("area");
    area.SetPosition({10, 20});
    auto& root = Templates::InstantiateText("object root off at=(1, 2)\n    Recorder\n", &area);
    // The parent's place is included: (10, 20) + (1, 2). OnAuthored runs although the object is
    // off, while none of the logged hooks do.
    EXPECT_EQ(root.Get<Recorder>()->authoredAt, (Vec2{11, 22}));
    EXPECT_EQ(Take(), "");
}

TEST_F(WorldTest, ContentBindsEventsToActionsAndExtendsUsedTemplates)
{
    auto& root = Templates::InstantiateText("object root\n"
                                            "    Recorder name=A done=(panel.Hide)\n"
                                            "    object panel\n"
                                            "        Recorder name=B\n");
    Take();
    // The text bound panel.Hide to this event: an object's name, then an action from Describe.
    // Raising it switches the panel off.
    root.Get<Recorder>()->done.Raise();
    EXPECT_EQ(Take(), "dB ");
}

TEST_F(WorldTest, ContentChangesWhatATemplateBringsAndMayNameItsOwnAlike)
{
    Templates::Add("object lamp_post\n    object lamp at=(0, 3)\n        Recorder name=old\n");
    // Below use, an object whose name the template already has changes that object: the lamp moves
    // from (0, 3) to (0, 4) and its recorder is renamed, not doubled. The two lamps beside it
    // belong to the street and stay separate despite their equal names.
    auto& street = Templates::InstantiateText("object street\n"
                                              "    use lamp_post\n"
                                              "        object lamp at=(0, 4)\n"
                                              "            Recorder name=new\n"
                                              "    object lamp at=(5, 0)\n"
                                              "    object lamp at=(9, 0)\n");
    ASSERT_EQ(street.Children().size(), 3u);
    EXPECT_EQ(street.Find("lamp_post")->Find("lamp")->LocalPosition(), (Vec2{0, 4}));
    EXPECT_EQ(street.Children()[2]->LocalPosition(), (Vec2{9, 0}));
    EXPECT_EQ(Take(), "cnew enew ");
    Templates::Reload();
}

TEST_F(WorldTest, MistakesInContentAreNamedWithTheirPlaceAndTheRestGoesOn)
{
    std::vector<std::string> lines;
    Log::SetListener([&](Log::Level, std::string_view text) { lines.emplace_back(text); });
    auto& root = Templates::InstantiateText("object root\n"
                                            "    Recorder name=A colour=red friendOfMine=nobody\n"
                                            "    Recoder name=B\n"
                                            "    Recorder World[sign]\n");
    Log::SetListener(nullptr);
    EXPECT_EQ(root.Get<Recorder>()->name, "A");
    // Compared in any order, since a reference to an object may be resolved later than the lines
    // around it are read.
    EXPECT_THAT(lines, testing::UnorderedElementsAre(
                           "(text):3: no component \"Recoder\"", "(text):2: friendOfMine: no object \"nobody\"",
                           "(text):2: Recorder has no field \"colour\"",
                           "(text):4: \"World[sign]\" says nothing here: a component has name=value fields"));
    // Unlike the mistakes above, an unknown template leaves nothing to build, so this throws
    // instead of logging.
    EXPECT_THROW(Templates::InstantiateText("use nothing_of_that_name\n"), AssetError);
}
