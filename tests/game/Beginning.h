#pragma once

#include "game/gameplay/GameplayDataManager.h"
#include "game/player/PlayerService.h"

#include "tests/Play.h"

// How the game begins, for tests that need a player and the tables, but not the way there.

// A new player, or the one who was saved last.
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

// The scene describes a GameplayDataManager of its own.
inline void Enter(Play& play, std::string_view scene)
{
    play.Add(scene);
    auto tables = GameplayDataManager::Instance().LoadConfig({});
    ASSERT_TRUE(play.Until([&] { return tables.IsDone(); }));
}
