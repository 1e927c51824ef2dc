#pragma once

#include "engine/base/Preferences.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/PlayerService.h"

#include "tests/Play.h"

#include <filesystem>

// The game's beginning for tests that need a player and the tables, but not the way there.

// Puts progress that was kept elsewhere into the data folder.
inline void TakeProgress(const std::string& folder)
{
    using enum std::filesystem::copy_options;
    std::filesystem::copy(folder, Application::Options().dataFolder, recursive | overwrite_existing);
    Preferences::Reload();
}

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
