#pragma once

#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/gameplay/HeroesControlManager.h"

#include "tests/Play.h"

// A team that the test steers like a player, in one of the game's scenes or on land of its own.
//
//     TeamPlay play({}, "map=(gggg gg~~ gggg)");
//     play.Steer(90, 2);    // the stick is held up for two seconds
//     play.Release();
class TeamPlay : public Play
{
public:
    // Land of the test's own, with three heroes around `place`. `more` adds other objects.
    explicit TeamPlay(const std::string& map, Vec2 place = {8, 8}, const std::string& more = "")
        : Play(fmt::format("object camera\n    Camera\n    CameraRig\nobject land\n    Ground map=({})\n"
                           "use visit at=({}, {})\n{}"
                           "object screen\n    Canvas\n    InputManager joystick=joystick\n    use joystick\n",
                           map, place.x, place.y, more))
    {
        Frames();
        GameplayDataManager::Instance().LoadConfig({}).Forget();
        Arrive(3);
    }

    // A scene of the game, with `count` heroes.
    TeamPlay(const std::string& scene, size_t count)
    {
        LoadScene(scene);
        Arrive(1);
        Invite(count);
    }

    // Makes the team as large as that.
    void Invite(size_t count)
    {
        for (const char* id : {"1005", "1008", "1014", "1022", "1011", "1002"})
            if (Heroes().size() < count)
            {
                auto arrival = EntitiesManager::Instance().CreateHeroAsync(id, 5, MovementStrategyType::GoToFormation,
                                                                           Centre() + Vec2{0.5f, 0.5f}, {});
                Until([&] { return arrival.IsDone(); });
            }
        Seconds(1);
    }

    const std::vector<HeroEntity*>& Heroes() const { return EntitiesManager::Instance().Heroes(); }
    Vec2 Centre() const
    {
        Vec2 sum;
        for (auto* hero : Heroes())
            sum += hero->Position() / float(Heroes().size());
        return sum;
    }
    // The distance of the hero who is farthest from the team's middle.
    float Spread() const
    {
        float most = 0;
        for (auto* hero : Heroes())
            most = std::max(most, Distance(hero->Position(), Centre()));
        return most;
    }

    void Steer(float degrees, float seconds)
    {
        if (!std::exchange(_isHeld, true))
        {
            Input::Push({Input::Event::Type::Down, STICK});
            Frames();
        }
        Input::Push({Input::Event::Type::Move, STICK + Rotate({100, 0}, degrees)});
        Seconds(seconds);
    }
    void Release(float seconds = 1)
    {
        _isHeld = false;
        Input::Push({Input::Event::Type::Up, STICK});
        Seconds(seconds);
    }

    void PutAt(Vec2 place)
    {
        for (auto* hero : Heroes())
        {
            hero->PlaceAt(place);
            hero->Hero().formationPosition = place;
        }
    }

private:
    static constexpr Vec2 STICK{300, 300};

    void Arrive(size_t count)
    {
        Until([&] { return Heroes().size() >= count; });
        Seconds(0.5f);
    }

    bool _isHeld = false;
};
