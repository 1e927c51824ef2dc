/*
 * Checks how pooled objects are handed out, taken back and reused, with templates that the fixture
 * writes into a content folder of its own. Get starts the coroutine Ask, which stores what the
 * pool delivers in got and counts the deliveries; Get can then run some frames and returns got, so
 * null means that no answer has come yet. The later tests use the synchronous Take instead. Folder
 * and templates are shared by the whole process, so the fixture switches them on entry and back on
 * exit.
 */
#include "game/core/PoolManager.h"

#include "engine/base/Files.h"
#include "engine/objects/Registry.h"

#include "tests/Allocations.h"
#include "tests/Play.h"

namespace
{
// Notes where its object stands when that is switched on.
class Surveyor : public Component
{
public:
    Vec2 at;

protected:
    void OnEnabled() override { at = Object().Position(); }
};

struct Pool : testing::Test
{
    Play play;
    SceneObject* got = nullptr;
    int count = 0;

    // The order matters: the template text names Surveyor, the path of the file is built from the
    // new content folder, and the reload has to find the finished file.
    Pool()
    {
        Components::Register<Surveyor>("Surveyor");
        Files::SetFolders(Files::DataFolder(), Files::DataFolder() + "/content");
        Files::CreateFolder(Files::ContentFolder() + "/templates");
        Files::Write(Files::ContentFolder() + "/templates/some.txt",
                     "object shot\n"
                     "object body scale=(2, 2)\n"
                     "    Surveyor\n"
                     "    object hand\n"
                     "object puff\n"
                     "    ReturnPoolAfterDuration duration=0.5\n"
                     "object smoke\n"
                     "    AutoReturnPool isReturnByParticleTime=true\n"
                     "    Particles life=(1, 2)\n"
                     "    object thin\n"
                     "        Particles life=(1, 3) simulationSpeed=2\n");
        Templates::Reload();
    }
    // This body runs before play is destroyed, and it puts the content folder of the options back
    // so that later tests read the usual templates.
    ~Pool() override
    {
        Files::SetFolders(Files::DataFolder(), Application::Options().contentFolder);
        Templates::Reload();
    }

    // The object that the pool gives within that many frames; null if none came.
    SceneObject* Get(std::string key, int frames = 0, bool active = true)
    {
        // Cleared first, so that a result of an earlier call can't pass for the answer to this
        // one.
        got = nullptr;
        Ask(this, std::move(key), active).Forget();
        if (frames)
            play.Frames(frames);
        return got;
    }
    // The coroutine may go on after Get has returned. It therefore takes the key by value, which
    // keeps a copy in its own frame. If the awaited call throws, neither got nor count changes.
    static Task<> Ask(Pool* test, std::string key, bool active)
    {
        test->got = co_await PoolManager::Get(key, {}, active);
        test->count++;
    }
};
}

TEST_F(Pool, GivesWhatCameBackFirst)
{
    EXPECT_EQ(Get("shot"), nullptr);  // the first object of a key takes a frame
    play.Frames(2);
    SceneObject* first = got;
    ASSERT_NE(first, nullptr);
    EXPECT_EQ(first->Name(), "shot");
    EXPECT_EQ(first->Parent(), nullptr);
    SceneObject* second = Get("shot", 0, false);  // later ones are there at once
    ASSERT_NE(second, nullptr);
    EXPECT_NE(second, first);
    EXPECT_FALSE(second->IsActive());

    // The reference stands for this one use of the object: it turns false when the object goes
    // back, though the object itself lives on and is handed out again.
    UseRef<SceneObject> use = first;
    first->SetPosition({3, 4});
    PoolManager::Remove(*first);
    // Returned twice on purpose. The three calls of Get below give first, then second, then
    // something other than first, so the second return put no further entry into the pool.
    PoolManager::Remove(*first);
    PoolManager::Remove(*second);
    EXPECT_FALSE(first->IsActive());
    EXPECT_FALSE(use);
    EXPECT_EQ(Get("shot"), first);
    // Ask passes an empty place, which leaves the object where it stood when it was returned.
    EXPECT_EQ(first->Position(), (Vec2{3, 4}));
    EXPECT_EQ(Get("shot"), second);
    EXPECT_NE(Get("shot"), first);
}

TEST_F(Pool, CopesWithForeignAndDestroyedObjects)
{
    // The pool didn't make this object, but giving it back still switches it off.
    auto& stranger = SceneObject::Create("stranger");
    PoolManager::Remove(stranger);
    EXPECT_FALSE(stranger.IsActive());

    Ask(this, "shot", true).Forget();
    Ask(this, "shot", true).Forget();  // both wait for the same first load
    play.Frames(2);
    EXPECT_EQ(count, 2);
    SceneObject* shot = got;
    // The object is destroyed while it lies in the pool. The next Get has to pass over it and
    // deliver a living one.
    PoolManager::Remove(*shot);
    shot->Destroy();
    play.Frames();
    EXPECT_TRUE(Get("shot")->IsActive());

    EXPECT_EQ(Get("nothing", 2), nullptr);
    EXPECT_THAT(play.TakeErrors(), testing::ElementsAre(testing::HasSubstr("nothing")));
}

TEST_F(Pool, EffectsComeBackByThemselves)
{
    SceneObject* puff = Get("puff", 2);
    // The duration is 0.5. Two stretches of 0.4 make 0.8, yet the puff is still there because the
    // count began again in between. The second at time scale 0 adds nothing, and the last 0.2
    // brings the count to 0.6.
    play.Seconds(0.4f);
    puff->SetActive(false);  // switching it off and on starts its time again
    puff->SetActive(true);
    play.Seconds(0.4f);
    EXPECT_TRUE(puff->IsActive());
    Time::SetScale(0);
    play.Seconds(1);
    EXPECT_TRUE(puff->IsActive());
    Time::SetScale(1);
    play.Seconds(0.2f);
    EXPECT_FALSE(puff->IsActive());
    EXPECT_EQ(Get("puff"), puff);
    EXPECT_FLOAT_EQ(Get("smoke", 2)->Get<AutoReturnPool>()->ReturnDelayTime(), 1.5f);
}

TEST_F(Pool, TakingAndReturningAsksForNoMemory)
{
    auto takeAndReturn = []
    {
        for (int i = 0; i < 1000; i++)
            PoolManager::Remove(PoolManager::Take("shot", {float(i), 0}));
    };
    // The first run may create objects and let containers grow. The second one is measured, and it
    // must manage with what is there.
    takeAndReturn();
    int64_t before = AllocationCount();
    takeAndReturn();
    EXPECT_EQ(AllocationCount(), before);
}

TEST_F(Pool, ABodyIsTakenAtOnceInItsPlaceAndAsItsTemplateHasIt)
{
    // The second round gets a used body whose scale was left at 9 and must find the template's 2
    // again. Surveyor notes its place on being enabled, so the place has to be set before the body
    // is switched on.
    for (int life = 0; life < 2; life++)
    {
        SceneObject& body = PoolManager::Take("body", {3, 4}, 90);
        EXPECT_EQ(body.Get<Surveyor>()->at, (Vec2{3, 4})) << "before it was switched on";
        EXPECT_FLOAT_EQ(body.Rotation(), 90);
        EXPECT_EQ(body.LocalScale(), (Vec2{2, 2}));
        body.SetLocalScale({9, 9});
        PoolManager::Remove(body);
    }
    // For an unknown key Take throws, whereas the test's Get above ends with null and a reported
    // error.
    EXPECT_THROW(PoolManager::Take("nobody", {}), std::runtime_error);
}

TEST_F(Pool, WhatHangsOnABodyGoesBackBeforeIt)
{
    SceneObject& body = PoolManager::Take("body", {});
    // One shot hangs directly on the body and one a level deeper on its hand, so the return has to
    // search the whole tree.
    SceneObject &onBody = PoolManager::Take("shot", {}), &onHand = PoolManager::Take("shot", {});
    UseRef<SceneObject> spark = onHand;
    onBody.SetParent(&body);
    onHand.SetParent(body.Find("hand"));
    PoolManager::Remove(body);
    EXPECT_FALSE(spark);

    ASSERT_EQ(&PoolManager::Take("body", {}), &body);
    ASSERT_EQ(body.Children().size(), 1u) << "its own hand";
    EXPECT_TRUE(body.Children()[0]->Children().empty());
    // The pool gives what came back first, so this order shows that the shot on the hand was
    // returned before the one on the body.
    EXPECT_EQ(&PoolManager::Take("shot", {}), &onHand);
    EXPECT_EQ(&PoolManager::Take("shot", {}), &onBody);
}
