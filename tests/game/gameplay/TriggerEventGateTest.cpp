/*
 * Places heroes around a gate and compares the messages that it publishes with the expected order;
 * a last test checks the shaking camera. Gate adds the component under test to a duel, turns each
 * message into a word in heard, and moves heroes with Walk, so a test reads as a list of places
 * and a list of words.
 */
#include "engine/drawing/Camera.h"
#include "game/gameplay/GateMessages.h"
#include "game/gameplay/MapManager.h"

#include "tests/game/Duel.h"

namespace
{
class Gate : public Duel
{
public:
    explicit Gate(const std::string& component)
    {
        Play::Add("object gate at=(0, 0) layer=HeroGate\n    " + component + "\n    BoxCollider2D size=(4, 1)");
    }

    // "in" when the leader entered; "through" or "back" when he left
    std::vector<std::string> heard;

    // Heroes jump from place to place, and the three frames after each jump let the gate notice it
    // before the next one.
    void Walk(HeroEntity& hero, std::initializer_list<Vec2> places)
    {
        for (Vec2 place : places)
        {
            hero.PlaceAt(place);
            Frames(3);
        }
    }

private:
    // Declared after heard, so it is destroyed first and its handler can't write into a list that
    // is gone.
    MessageRegistry _hearing = Messenger::Subscribe<GateEventTriggeredMessage>(
        [this](auto& message)
        {
            heard.push_back(message.IsTriggeredEnter ? "in" : message.HasSameTriggeredDirection ? "through" : "back");
        });
};
}

TEST(TriggerEventGate, TellsWhetherTheLeaderWentThroughOrBack)
{
    Gate gate("TriggerEventGate");
    auto &leader = gate.Hero("1001", {0, -5}), &other = gate.Hero("1003", {3, -5});
    // Sharing the leader's model as followingModel makes the second hero a follower, whose
    // crossing must stay unheard.
    other.Hero().followingModel = std::static_pointer_cast<HeroModel>(leader.SharedModel());
    gate.Walk(other, {{0, 0}, {0, 5}});
    EXPECT_THAT(gate.heard, testing::IsEmpty()) << "he only follows";
    gate.Walk(leader, {{0, -0.5f}, {0, 0.5f}, {0, 5}});
    // He starts at {0, 5}, where the first walk ended, and leaves on that same side, hence "back".
    gate.Walk(leader, {{0, 0.5f}, {1, 5}});
    EXPECT_EQ(gate.heard, (std::vector<std::string>{"in", "through", "in", "back"}));
}

TEST(TriggerEventGate, TheTutorialsIsGoneOnceSomebodyHasComeIn)
{
    Gate gate("TutorialTriggerEventGate");
    gate.Walk(gate.Hero("1001", {0, -5}), {{0, -0.5f}, {0, 5}, {0, 0.5f}, {0, -5}});
    EXPECT_EQ(gate.heard, std::vector<std::string>{"in"});
}

// The fog would never close behind a team whose leader has fallen just before it.
TEST(TriggerEventGate, TheTutorialsAlsoNoticesWhoBecomesTheLeaderInside)
{
    Gate gate("TutorialTriggerEventGate");
    auto &leader = gate.Hero("1001", {0, -5}), &other = gate.Hero("1003", {3, -5});
    gate.Walk(other, {{0, 0}});
    EXPECT_THAT(gate.heard, testing::IsEmpty());
    leader.Model().DeductHp(1);
    gate.Frames(3);
    EXPECT_EQ(gate.heard, std::vector<std::string>{"in"});
}

TEST(TriggerEventGate, TheScreenShakesAndComesToRestWhereItWas)
{
    Play play("object camera at=(3, 2)\n    Camera");
    // Where the world's origin appears on the canvas shows how far the camera has been displaced.
    auto seen = [] { return Camera::Main()->WorldToCanvas({}); };
    Vec2 before = seen();
    double began = Time::ScaledNow();
    MapManager::Instance().HandleGateEventTriggered({GateEventTriggeredType::ShakeScreenGate, true, false});
    float most = 0;
    for (int i = 0; i < 45; i++)
    {
        play.Frames();
        most = std::max(most, Distance(seen(), before));
    }
    EXPECT_GT(most, 20) << "pixels";
    EXPECT_LT(Time::ScaledNow() - began, 0.05) << "the fight waits";
    play.Seconds(0.5f);
    EXPECT_EQ(seen(), before);
    EXPECT_EQ(Time::Scale(), 1);
}
