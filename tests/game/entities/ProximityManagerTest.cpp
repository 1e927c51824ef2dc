/*
 * Places two entities almost equally far from a hero and checks which of them the manager keeps
 * active as the hero, the watched position or the camera moves. Since the manager looks only at
 * intervals, most tests wait 0.6 seconds after a change before they read the result.
 */
#include "game/entities/ProximityManager.h"
#include "engine/drawing/Camera.h"
#include "game/entities/EntitiesManager.h"

#include "tests/Play.h"

namespace
{
class Roster : public EntitiesManager
{
public:
    Ref<Transform> leader;
    Transform* MainHeroTransform() const override { return leader.Get(); }
};

// Records what the manager last asked for. The hook runs inside SetActive, so a test can change
// the world in the middle of the manager's walk.
class Beast : public Component, public IEntity
{
public:
    bool isUnscaled = false;
    std::function<void()> whenSwitched;

    Vec2 Position() const override { return Object().Position(); }
    bool IsActive() const override { return Object().IsActive(); }
    void SetActive(bool isActive) override
    {
        Object().SetActive(isActive);
        if (whenSwitched)
            whenSwitched();
    }
    void SetAnimationUnscaled(bool value) override { isUnscaled = value; }
};

struct ProximityManagerTest : testing::Test
{
    Play play;
    ProximityManager& proximity = ProximityManager::Instance();
    SceneObject& hero = SceneObject::Create("hero");
    // The limit lies between these two: 20 is still near, 20.1 is not. With the hero at 40.1 the
    // distances swap. Both must follow proximity and play, because Add uses them.
    Beast &near = Add(20), &far = Add(20.1f);

    // The roster is made on demand, so that a test can also begin without a hero.
    void SomebodyLeads() { SceneObject::Create("roster").Add<Roster>().leader = hero; }
    Beast& Add(float x)
    {
        auto& object = SceneObject::Create("beast");
        object.SetPosition({x, 0});
        auto& beast = object.Add<Beast>();
        proximity.Add(beast);
        return beast;
    }
    std::pair<bool, bool> Awake() const { return {near.IsActive(), far.IsActive()}; }
};
}

TEST_F(ProximityManagerTest, OnlyThoseAroundTheHeroAreAwake)
{
    play.Seconds(1);
    EXPECT_EQ(Awake(), std::pair(true, true));  // everybody is awake until a hero comes
    SomebodyLeads();
    play.Seconds(0.6f);
    EXPECT_EQ(Awake(), std::pair(true, false));
    hero.SetPosition({40.1f, 0});
    play.Frames(2);
    EXPECT_EQ(Awake(), std::pair(true, false));  // the manager looks only twice a second
    play.Seconds(0.6f);
    EXPECT_EQ(Awake(), std::pair(false, true));
    // Once removed, an entity is left as it was: near stays asleep although the hero is again 20
    // away.
    proximity.Remove(near);
    hero.SetPosition({0, 0});
    play.Seconds(0.6f);
    EXPECT_EQ(Awake(), std::pair(false, false));
}

TEST_F(ProximityManagerTest, ThoseThatACameraShowsMoveWhileTheGameStandsStill)
{
    SomebodyLeads();
    play.Seconds(0.6f);
    Time::SetScale(0);
    proximity.AddConditionPositionCheckVisible({40.1f, 0}, true);
    // Asking twice must not pile up: one call with false ends it, and no task is left waiting.
    proximity.AddConditionPositionCheckVisible({40.1f, 0}, true);
    play.Seconds(0.6f);
    EXPECT_EQ(Awake(), std::pair(true, true)) << "the view comes back to the hero";
    // Near is awake because of the hero, but 20.1 from the watched position, so it keeps scaled
    // animation.
    EXPECT_EQ(std::pair(near.isUnscaled, far.isUnscaled), std::pair(false, true));
    proximity.AddConditionPositionCheckVisible({}, false);
    play.Frames(2);
    EXPECT_FALSE(far.isUnscaled);
    EXPECT_EQ(Tasks::WaitingCount(), 0u);
}

TEST_F(ProximityManagerTest, NobodyVanishesFromThePicture)
{
    auto& camera = SceneObject::Create("camera").Add<Camera>();
    SomebodyLeads();
    play.Seconds(0.6f);
    EXPECT_EQ(Awake(), std::pair(true, false));
    Graphics::Resize({1920, 540});
    play.Seconds(0.6f);
    EXPECT_EQ(Awake(), std::pair(true, true)) << "a very wide window shows more than what is near";
    // Moving the view left takes far out of the picture, while near stays awake through its
    // distance to the hero.
    camera.Object().SetPosition({-20, 0});
    play.Seconds(0.6f);
    EXPECT_EQ(Awake(), std::pair(true, false));
}

TEST_F(ProximityManagerTest, TheWalkBearsThatOthersComeAndGo)
{
    // Switching far off ends the use of one listed entity and adds another, so the walk must cope
    // with its list changing under it. Three seconds cover several walks.
    far.whenSwitched = [&]
    {
        near.Object().EndUse();  // another entity may use that body from now on
        Add(100);
    };
    SomebodyLeads();
    hero.SetPosition({-100, 0});
    play.Seconds(3);
    EXPECT_EQ(Awake(), std::pair(false, false));
}
