/*
 * Loads the world map and holds the constructor until a hero exists, so a test can use the leader
 * at once; a team that doesn't come ends the test by an exception.
 */
#pragma once

#include "engine/drawing/Camera.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/WorldMapManager.h"

#include "tests/Play.h"

// The valley with its team. A test can look anywhere with the camera.
class Valley : public Play
{
public:
    Valley() { Enter(); }
    explicit Valley(const std::function<void()>& before)
    {
        // Runs before the scene loads, so the scene starts with the progress set here.
        before();
        Enter();
    }

    void LookAt(Vec2 place, float seconds = 1.5f)
    {
        // The rig stays disabled afterwards, so the camera no longer follows the team.
        Get<CameraRig>().SetEnabled(false);
        Get<CameraRig>().PlaceAt(place);
        Seconds(seconds);
    }
    bool IsShown(const std::string& chunk)
    {
        auto shown = Map().GetActiveMapAreaIds();
        return std::ranges::find(shown, chunk) != shown.end();
    }
    static WorldMapManager& Map() { return WorldMapManager::Instance(); }
    static Vec2 Leader() { return EntitiesManager::Instance().MainHeroModel()->position; }

private:
    void Enter()
    {
        LoadScene("WorldMap");
        if (!Until([] { return !EntitiesManager::Instance().Heroes().empty(); }))
            throw std::runtime_error("the team does not come");
        Seconds(0.5f);
    }
};
