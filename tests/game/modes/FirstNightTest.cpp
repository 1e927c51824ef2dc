#include "engine/drawing/Camera.h"
#include "game/core/GameManager.h"
#include "game/entities/EnemyEntity.h"
#include "game/gameplay/gates/GateUnlockPanel.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/player/LocalDataManager.h"
#include "game/ui/SpriteRendererButton.h"

#include "tests/game/gameplay/TeamPlay.h"

namespace
{
// A player who knows nothing but what he sees: he walks up the street, stops when somebody comes near, and taps what
// he can pay.
class FirstNight : public TeamPlay
{
public:
    FirstNight() : TeamPlay("TutorialMap", 1) {}

    bool IsOver() const { return World::Active().name != "TutorialMap"; }
    float elapsed = 0;
    int shot = 0;

    void Note(const std::string& what)
    {
        if (!getenv("NIGHT"))
            return;
        fmt::print("{:6.1f} {} at {:.1f},{:.1f} heroes {} light {}\n", elapsed, what, Centre().x, Centre().y,
                   Heroes().size(), DataManager::Local().GetResource(ResourceType::PieceOfLight));
        SavePicture(fmt::format("{}/{:03}_{}.png", getenv("NIGHT"), shot++, what));
    }

    void Step()
    {
        auto* button = Affordable();
        std::string what = "over";
        if (button)
        {
            Release(0.1f);
            Click(Camera::Main()->WorldToCanvas(button->Object().ToWorld({0, 0.6f})));
            what = "tap";
        }
        else if (GameManager::Instance().IsGameOver())
            Release(0.5f);
        else if (auto enemy = Nearest(); enemy && Distance(*enemy, Centre()) < 3)
        {
            Release(0.5f);
            what = "fight";
        }
        else
        {
            if (Vec2 here = Centre(); Distance(std::exchange(_lastPlace, here), here) < 0.1f)
                Release(0.1f);  // a sequence has taken the stick from him
            Vec2 way = enemy ? *enemy - Centre() : Vec2{(18 - Centre().x) * 0.2f, 1};
            Steer(ToDegrees(std::atan2(way.y, way.x)), enemy ? 0.25f : 0.5f);
            what = enemy ? "to enemy" : "walk";
        }
        elapsed += 0.5f;
        Note(what);
    }

private:
    Vec2 _lastPlace;
    std::optional<Vec2> Nearest() const
    {
        std::optional<Vec2> nearest;
        for (auto& enemy : EntitiesManager::Instance().EnemyModels())
            if (float distance = Distance(enemy->position, Centre());
                distance < 6 && !MapFog::IsHidden(enemy->position) && (!nearest || distance < Distance(*nearest, Centre())))
                nearest = enemy->position;
        return nearest;
    }
    SpriteRendererButton* Affordable()
    {
        for (auto* panel : World::FindAll<GateUnlockPanel>())
            for (auto* button : panel->Object().GetAllInChildren<SpriteRendererButton>())
                if (button->Object().Name() == "pay")
                    return button;
        return nullptr;
    }
};
}

TEST(FirstNight, EndsInTheBoat)
{
    FirstNight night;
    for (int i = 0; i < 300 && !night.IsOver(); i++)
        night.Step();
    EXPECT_TRUE(night.IsOver());
    EXPECT_EQ(World::Active().name, "WorldMap");
}
