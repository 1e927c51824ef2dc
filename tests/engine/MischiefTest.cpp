/*
 * Runs 150 rounds of 60 frames in which imps act on themselves and on others at random. Each imp
 * tracks its own stage and the colliders it is inside of, and checks both whenever a hook is
 * called. Hooks, the Wander task and tweens all lead to Act, which may call further hooks before
 * it returns. The test function seeds each round, keeps the number of imps within limits and
 * finally clears the application to see that no task is left.
 */
#include "engine/base/Random.h"
#include "engine/drawing/Tween.h"
#include "engine/objects/World.h"
#include "engine/physics/Physics2D.h"

#include "tests/Play.h"

// Objects that switch, move, build and destroy each other at random from inside all of their hooks, tasks and tweens.
// Whatever they do, each component's hooks must run in their order and once, and each enter must have its exit. The
// checked build also finds objects that are used after their end.
namespace
{
constexpr int ROUNDS = 150, FRAMES = 60, MOST = 300;
constexpr float LIKELY = 0.2f;

// Chooses among components, so an object with many is picked more often. Gives null when no
// component is found, which callers have to check.
SceneObject* PickAny()
{
    auto all = World::FindAll<Component>(true);
    return all.empty() ? nullptr : &all[size_t(Random::Range(0, int32_t(all.size())))]->Object();
}

class Imp : public Component
{
public:
    // Acts in four later frames, outside any hook, so that changes also come from tasks.
    Task<> Wander(CancelToken token)
    {
        for (int i = 0; i < 4; i++)
        {
            co_await NextFrame(token);
            Act();
        }
    }

private:
    enum class Stage { New, Created, Enabled, Disabled, Gone } _stage = Stage::New;
    std::map<Collider2D*, int> _inside;

    void GoTo(Stage stage, std::initializer_list<Stage> from)
    {
        EXPECT_TRUE(std::find(from.begin(), from.end(), _stage) != from.end())
            << "from " << int(_stage) << " to " << int(stage);
        // Set before Act, because the action may call this imp's next hook at once, and that hook
        // checks the stage.
        _stage = stage;
        Act();
    }

    void Act()
    {
        // Shared by all imps, so a chain that runs from one to another is counted as well. At most
        // four actions are nested, at depths 0 to 3.
        static int depth = 0;
        if (depth > 3 || Random::Share() > LIKELY)
            return;
        depth++;
        SceneObject* target = Random::Share() < 0.5f ? &Object() : PickAny();
        if (target)
            Act(*target);
        // The action may have removed this very component, so nothing but the static counter is
        // touched after it.
        depth--;
    }

    void Act(SceneObject& target)
    {
        switch (Random::Range(0, 12))
        {
        case 0:
            return target.SetActive(!target.IsActive());
        case 1:
            return target.Destroy();
        case 2:
            // A parent from below the target would close the tree into a ring.
            if (auto* parent = PickAny(); parent && !parent->IsBelow(target))
                target.SetParent(parent);
            return;
        case 3:
            return target.SetParent(nullptr);
        case 4:
            return Build(&target);
        case 5:
            if (!target.Components().empty())
                target.RemoveNow(*target.Components().back());
            return;
        case 6:
            return target.SetPosition({Random::Range(-3.0f, 3.0f), 0});
        case 7:
            // The imp may be gone when the tween ends after 0.02 seconds, so it is held as a Ref
            // and asked first.
            Tweens::Call(target, 0.02f, [imp = Ref<Imp>(target.Get<Imp>())] { imp ? imp->Act() : void(); });
            return;
        case 8:
            target.SetActive(false);
            return target.EndUse();
        case 9:
            if (auto* imp = target.Get<Imp>())
                imp->Wander(Random::Share() < 0.5f ? imp->Use() : CancelToken()).Forget();
            return;
        case 10:
            if (auto* collider = target.Get<Collider2D>())
                collider->SetEnabled(!collider->IsEnabled());
            return;
        default:
            // Reached by 11 alone, and then in one case of twenty: about one action in 240
            // replaces the scene, so that most rounds can also grow.
            if (Random::Share() < 0.05f)
                World::Replace(std::make_unique<Scene>(), [] { Build(nullptr); });
        }
    }

protected:
    void OnCreated() override { GoTo(Stage::Created, {Stage::New}); }
    void OnEnabled() override { GoTo(Stage::Enabled, {Stage::Created, Stage::Disabled}); }
    void OnDisabled() override { GoTo(Stage::Disabled, {Stage::Enabled}); }
    // Enabled is missing from the list: an enabled imp must hear OnDisabled before its end.
    void OnDestroyed() override { GoTo(Stage::Gone, {Stage::Created, Stage::Disabled}); }
    void OnStarted() override { Act(); }
    // Changes no stage but fails if an update reaches an imp that is not enabled.
    void OnUpdate() override { GoTo(Stage::Enabled, {Stage::Enabled}); }
    void OnTriggerEnter(Collider2D& other) override
    {
        // Counted for each collider: a second enter without an exit would give 2, an exit without
        // an enter -1.
        EXPECT_EQ(++_inside[&other], 1);
        Act();
    }
    void OnTriggerExit(Collider2D& other) override
    {
        EXPECT_EQ(--_inside[&other], 0);
        Act();
    }

public:
    static void Build(SceneObject* parent)
    {
        auto& object = SceneObject::Create("imp", parent);
        object.Add<CircleCollider2D>();
        object.Add<Imp>();
    }
};
}

TEST(MischiefTest, HooksMayDoWhatTheyLike)
{
    for (int round = 0; round < ROUNDS && !testing::Test::HasFailure(); round++)
    {
        Play play;
        // The seed follows from the round, so a failing round can be repeated.
        Random::Seed(uint64_t(round) + 1);
        for (int frame = 0; frame < FRAMES; frame++)
        {
            // Refills to 20 imps and thins out above 300, so that a round neither dies out nor
            // grows without end.
            size_t count = World::FindAll<Imp>(true).size();
            for (; count < 20; count++)
                Imp::Build(nullptr);
            // PickAny cannot give null here, since more than 300 imps were just counted.
            for (; count > MOST; count--)
                PickAny()->Destroy();
            play.Frames();
        }
        Application::Clear();
        EXPECT_EQ(Tasks::WaitingCount(), 0u);
    }
}
