/*
 * Plays the tutorial map from its first step to the world map with a simulated player. A test
 * gives GoOn a condition, and GoOn repeats Step until the condition holds or the patience is used
 * up. Step decides by what is near and ends in Wait or Walk, which both take their time from the
 * patience and then call Look to note the team's size and the boss's arrival. Dialogs are
 * collected by a message subscription alongside. Some tests kill the team, restart the game or
 * skip the night in between, and then let GoOn finish it.
 */
#include "engine/drawing/Camera.h"
#include "game/core/GameManager.h"
#include "game/core/SceneManager.h"
#include "game/entities/EnemyEntity.h"
#include "game/gameplay/gates/GateUnlockPanel.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/modes/TutorialGates.h"
#include "game/modes/TutorialMessages.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/PlayerService.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletData.h"
#include "game/ui/SpriteRendererButton.h"

#include "tests/game/gameplay/TeamPlay.h"

namespace
{
// A new player, who knows only what he sees: he walks up the street, stops at enemies, and taps gates that he can pay.
class FirstNight : public TeamPlay
{
public:
    std::vector<int32_t> heard;  // ids of the dialogs, in order
    // The largest team that Look has seen, so it stays at its peak when heroes fall.
    size_t mostHeroes = 0;
    std::optional<float> bossCameAt;  // the boss's distance when he appeared

    FirstNight() : TeamPlay("TutorialMap", 1) {}

    bool IsOver() const { return World::Active().name != "TutorialMap"; }
    bool IsLost() const { return GameManager::Instance().IsGameOver(); }
    // Reads the player's data and not the scene, so it still answers after the map has been left,
    // as CanBeSkipped needs.
    static bool IsClosedIn() { return DataManager::Local<TutorialData>().HasPassedTutorialMap(); }
    static int64_t Light() { return DataManager::Local<WalletData>().GetResource(ResourceType::PieceOfLight); }

    // Plays until the condition holds, or the time is over. Returns whether it holds.
    template<class F> bool GoOn(F until, float seconds = 240)
    {
        // Each way through Step lowers the patience by at least 0.25, so the loop ends: 240
        // seconds allow at most 960 steps. Each call starts with new patience, whatever was spent
        // before.
        for (_patience = seconds; !until() && _patience > 0;)
            Step();
        // Asked again, because the last step may have fulfilled the condition just as the patience
        // ran out.
        return until();
    }
    void Wait(float seconds)
    {
        _patience -= seconds;
        Release(seconds);
        Look();
    }
    void Walk(Vec2 way, float seconds)
    {
        // Compares with the place where the previous Walk began. Less than 0.1 apart means that
        // the stick had no effect, and letting go makes Steer press it anew.
        if (Vec2 here = Centre(); Distance(std::exchange(_lastPlace, here), here) < 0.1f)
            Release(0.1f);  // a sequence has taken the stick away
        _patience -= seconds;
        // Steer takes degrees: a way of {1, 1} becomes 45, and straight up becomes 90.
        Steer(ToDegrees(std::atan2(way.y, way.x)), seconds);
        Look();
    }

    void Restart()  // he leaves the game and comes back
    {
        Release();
        Quit();
        auto& service = Singleton::Of<PlayerService>();
        // The player is read from local storage before the scene loads, so the map has to start
        // from what was saved and not from what was in memory.
        service.Init();
        service.LoadPlayerFromLocal();
        LoadScene("TutorialMap");
        Until([&] { return !Heroes().empty(); });
    }

private:
    // The order is the player's priority: wait while nobody can act, pay a gate, stand still to
    // fight an enemy closer than 3, and otherwise walk. An enemy between 3 and 6 away is
    // approached; without one he follows the street.
    void Step()
    {
        if (IsLost() || Heroes().empty())
            return Wait(0.5f);
        if (auto* button = Affordable())
        {
            // The stick is let go first, so that the click is a press of its own.
            Release(0.1f);
            Click(Camera::Main()->WorldToCanvas(button->Object().ToWorld({0, 0.6f})));
            return Wait(3);
        }
        auto enemy = Nearest();
        if (enemy && Distance(*enemy, Centre()) < 3)
            return Wait(0.5f);
        // The goal moves on with the team and is always 5 further up. From {10, 20} it is {18,
        // 25}, a way of {8, 5}; once x is 18 he walks straight up.
        Vec2 goal{18, Centre().y + 5};
        // With less than 14 light he passes the captive by, since he could do nothing there.
        if (auto* captive = World::Find<TutorialSaveHeroGate>(); captive && Light() >= 14)
            goal = captive->Position() + Vec2{1.5f, -1};
        Walk(enemy.value_or(goal) - Centre(), 0.25f);
    }

    void Look()
    {
        mostHeroes = std::max(mostHeroes, Heroes().size());
        // Only the first sighting is kept. It is taken after a move, so the distance can be as old
        // as that one move. Without heroes there is no centre to measure from.
        for (auto& enemy : EntitiesManager::Instance().EnemyModels())
            if (enemy->GetEntityType() == EntityType::Boss && !bossCameAt && !Heroes().empty())
                bossCameAt = Distance(enemy->position, Centre());
    }

    std::optional<Vec2> Nearest() const
    {
        std::optional<Vec2> nearest;
        // Both the range of sight and the best distance so far: with enemies at 5, 4 and 5.5 it
        // goes from 6 to 5 to 4, and the last is passed over.
        float least = 6;
        for (auto& enemy : EntitiesManager::Instance().EnemyModels())
            if (float distance = Distance(enemy->position, Centre());
                distance < least && !MapFog::IsHidden(enemy->position))
                least = distance, nearest = enemy->position;
        return nearest;
    }

    // Compares no prices: a button named "pay" below 900 on the canvas counts as payable. The
    // first one found is taken, and null means that there is none.
    static SpriteRendererButton* Affordable()
    {
        for (auto* panel : World::FindAll<GateUnlockPanel>())
            for (auto* button : panel->Object().GetAllInChildren<SpriteRendererButton>())
                if (button->Object().Name() == "pay" &&
                    Camera::Main()->WorldToCanvas(button->Object().Position()).y < 900)
                    return button;
        return nullptr;
    }

    float _patience = 0;
    Vec2 _lastPlace;
    // Begins only after the base class's constructor has loaded the map. Being the last member, it
    // is destroyed before `heard`, which its lambda fills.
    MessageRegistry _hearing = Messenger::Subscribe<TutorialDialogTriggeredMessage>(
        [this](auto& message)
        {
            if (message.TutorialDialogTriggerType == TutorialTriggerType::ShowDialog)
                heard.push_back(message.Id);
        });
};
}

TEST(FirstNight, AStrongTeamGathersAndFallsAndTheBoatIsWaiting)
{
    FirstNight night;
    auto owned = DataManager::Local<HeroesData>().HeroFragments().size();
    ASSERT_TRUE(night.GoOn([&] { return night.IsClosedIn(); }));
    EXPECT_EQ(night.mostHeroes, 4u);
    ASSERT_TRUE(night.GoOn([&] { return night.IsLost(); }, 60)) << "nobody withstands them";
    // If no boss was seen, the 0 makes this fail instead of passing unnoticed.
    EXPECT_GT(night.bossCameAt.value_or(0), 3) << "he comes from beside";
    ASSERT_TRUE(night.GoOn([&] { return night.IsOver(); }, 30));
    EXPECT_EQ(World::Active().name, "WorldMap");
    // The order is left open, but each dialog must come exactly once; a repeated one fails here
    // too.
    EXPECT_THAT(night.heard, testing::UnorderedElementsAre(1, 2, 3, 4, 5, 6, 7, 8));
    EXPECT_EQ(DataManager::Local<HeroesData>().HeroFragments().size(), owned) << "they were there for one night";
}

// The villain has won and walks home; he must stop while the notice with his name is shown.
TEST(FirstNight, TheVillainIsThereWhenHisNameIsShown)
{
    TeamPlay play("TutorialMap", 1);
    auto arrival =
        EntitiesManager::Instance().CreateEnemyAsync({.id = "3003", .position = play.Centre() + Vec2{0, 1}}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    // The coroutine's result can be taken directly because Until has just seen that it is done.
    auto villain = arrival.await_resume();
    static_cast<EnemyEntity&>(*villain->body).PlaceAt(play.Centre() + Vec2{0, 7});
    DataManager::Local<TutorialData>().UpdatePassTutorialMap();  // the fog has closed behind the team
    villain->UpdateState(CharacterState::Move);
    play.Heroes().front()->Model().DeductHp(1);
    ASSERT_TRUE(play.Until([&] { return play.IsShown("notice"); }));
    // Time enough for a villain who walks on to get out of the picture.
    play.Seconds(3);
    EXPECT_TRUE(play.Get<Camera>().VisibleArea().Contains(villain->CenterPosition()));
}

TEST(FirstNight, GoesOnWhateverThePlayerDoes)
{
    FirstNight night;
    night.Wait(90);  // the player does nothing for a while
    ASSERT_TRUE(night.GoOn([&] { return night.IsClosedIn(); }));
    // At most 720 moves of a quarter of a second, thus 3 minutes; 18 moves make one circle.
    for (float angle = 0; angle < 360 * 40 && !night.IsLost(); angle += 20)  // the player runs in circles
        night.Walk(Rotate({1, 0}, angle), 0.25f);
    EXPECT_TRUE(night.IsLost());
    EXPECT_TRUE(night.GoOn([&] { return night.IsOver(); }, 30));
}

TEST(FirstNight, ATeamThatFallsBeforeTheFogClosesTriesAgain)
{
    FirstNight night;
    auto hasCompany = [&] { return night.Heroes().size() > 1; };
    ASSERT_TRUE(night.GoOn(hasCompany));
    // Takes the first hero each time, because the list shrinks as they fall.
    while (!night.Heroes().empty())
        night.Heroes().front()->Hero().DebuffHp({.damage = 1e9f});
    EXPECT_TRUE(night.Until([&] { return !night.Heroes().empty() && !SceneManager::IsSceneCovered(); }, 5));
    EXPECT_FALSE(night.IsOver());
    EXPECT_TRUE(night.GoOn(hasCompany)) << "whoever had joined does so again";
    EXPECT_TRUE(night.GoOn([&] { return night.IsOver(); }));
}

// The light for her is spent, and none is left to earn.
TEST(FirstNight, WhoWasFreedComesAlongAgain)
{
    FirstNight night;
    auto isFree = [&]
    { return std::ranges::any_of(night.Heroes(), [](auto* hero) { return hero->Model().entityId == "1022"; }); };
    ASSERT_TRUE(night.GoOn(isFree));
    night.Wait(2);
    while (!night.Heroes().empty())
        night.Heroes().front()->Hero().DebuffHp({.damage = 1e9f});
    ASSERT_TRUE(night.Until([&] { return !night.Heroes().empty() && !SceneManager::IsSceneCovered(); }, 5));
    // Also stops when the fog closes, so that a night without her fails at the next line rather
    // than after a long wait.
    EXPECT_TRUE(night.GoOn([&] { return isFree() || night.IsClosedIn(); }));
    EXPECT_TRUE(isFree());
}

TEST(FirstNight, GoesOnTheNextTimeWhereItWasLeft)
{
    FirstNight night;
    // Leaving before anything has happened must do no harm either.
    night.Restart();
    auto isLifted = [] { return DataManager::Local<MapData>().IsFogUnlocked("0_1_1"); };
    ASSERT_TRUE(night.GoOn(isLifted));
    auto light = night.Light();
    night.Restart();
    EXPECT_TRUE(isLifted());
    // What was paid for the fog is neither given back nor taken again.
    EXPECT_EQ(night.Light(), light);
    EXPECT_TRUE(night.GoOn([&] { return night.IsOver(); }));
}

TEST(FirstNight, CanBeSkipped)
{
    FirstNight night;
    night.Tap("skip");
    EXPECT_TRUE(night.Until([&] { return night.IsOver(); }, 10));
    EXPECT_TRUE(night.IsClosedIn()) << "it never comes again";
}
