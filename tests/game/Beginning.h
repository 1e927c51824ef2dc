#pragma once

#include "game/gameplay/GameplayDataManager.h"
#include "game/player/PlayerService.h"

#include "tests/Play.h"

// The game's beginning for tests that need a player and the tables, but not the way there.

// Loads the player who was saved last, or a new one.
inline void LoadPlayer()
{
    auto& service = Singleton::Of<PlayerService>();
    service.Init();
    service.LoadPlayerFromLocal();
}

// The interface of the world map, without the world.
constexpr const char* VALLEY_INTERFACE = R"(
object camera
    Camera
    CameraRig
use world_flow
object data
    WorldGameplayDataManager
object screen
    Canvas
    object world
        Rect anchor=Fill
        Image sprite=Cover[village] aspect=Cover
    use ui_windows windows
        WorldWindowNavigator headerPanelCanvasGroup=header containersHolderTransformTopMost=TopMost
        object ScreensContainer
            use heads_up
    use ui_collect_visuals
)";

// `scene` must contain a GameplayDataManager.
inline void Enter(Play& play, std::string_view scene)
{
    play.Add(scene);
    auto tables = GameplayDataManager::Instance().LoadConfig({});
    ASSERT_TRUE(play.Until([&] { return tables.IsDone(); }));
}
