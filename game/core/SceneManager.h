#pragma once

#include "engine/content/Templates.h"
#include "game/core/Singleton.h"
#include "game/core/TransitionCovers.h"

namespace SceneName
{
constexpr const char* TUTORIAL_MAP_SCENE_NAME = "TutorialMap";
constexpr const char* WORLD_MAP_SCENE_NAME = "WorldMap";
constexpr const char* DUNGEON_MAP_SCENE_NAME = "DungeonMap";
constexpr const char* GOLDEN_CHALLENGE_MAP_SCENE_NAME = "GoldenChallengeMap";
constexpr const char* TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME = "TowerTrialChallengeMap";
}

// Takes the player from scene to scene, one at a time, behind a cover that lifts when the new scene has finished all
// that it asked for. Components hook in by registering; every hook runs once.
class SceneManager : public PersistentSingleton<SceneManager>
{
public:
    using SceneTask = std::function<Task<>(CancelToken)>;

    // Ends when the new scene is there; its hooks run after that, and then the cover lifts. A request while another
    // load runs does nothing.
    static Task<> LoadSceneAsync(std::string sceneName);

    // Run a task behind a flash, or behind a loading panel, while the scene stays.
    static constexpr int64_t FLASH = 500;  // milliseconds that the flash stays after the task is done
    static Task<> LoadFlashbangAsync(CoveredTask flashTask, int64_t flashDelayInMilliseconds = FLASH,
                                     bool isGlow = false);
    static Task<> LoadFakeSceneAsync(CoveredTask loadSceneTask, int64_t loadSceneTaskDelayInMilliseconds);

    // Shows a new player's first words; `callback` starts the first scene behind them.
    static void ShowFirstSession(std::function<void()> callback);

    // The first kind runs when the next load begins; the second behind the cover, before the old scene goes.
    static void RegisterTriggerChangeScene(std::function<void()> action);
    static void RegisterBeforeChangeScene(std::function<void()> action);
    // Tasks that the new scene finishes before the player sees it: first all of the first kind, then those of the
    // second.
    static void RegisterCompletedTaskBeforeNewSceneAppeared(SceneTask task);
    static void RegisterWaitedTaskBeforeNewSceneAppeared(SceneTask task);

    // Loads a scene that runs beside the present one.
    static Task<Scene*> LoadAdditiveSceneAsyncOperation(std::string additiveSceneName);
    static void UnloadAdditiveSceneAsyncOperation(Scene& scene) { World::RemoveScene(scene); }

    static bool IsLoadingScene() { return s_isLoadingScene; }
    static bool IsSceneCovered();  // by any of the covers, so that the player can do nothing in the scene

    // Also creates the covers, for a game that was started in another scene than the first.
    static SceneManager& Instance();

    FIELDS_OF(PersistentSingleton, _scenesLoadingInfo, _sceneLoadingProgressSmoothSpeed, _mainLoadScale,
              _progressBarRoundValue, _sceneLoaderScreen, _sceneFlashbangScreen, _sceneFakeLoaderScreen)

protected:
    void RegisterInstance() override;
    void OnEnabled() override;
    void OnDisabled() override { _onActiveSceneChanged.Stop(); }
    void OnUpdate() override;
    void OnDestroyed() override { _hookTasks.Cancel(); }

private:
    Task<> Load(std::string sceneName);
    void ShowProgress(float value);
    Task<> FillBar(CancelToken token);
    void ResetWhenSceneChanged();
    CoveredTask InThisScene(CoveredTask task);
    Task<> RunHooks(CancelToken token);

    std::vector<SceneLoadingInfo> _scenesLoadingInfo;
    float _sceneLoadingProgressSmoothSpeed = 3;  // per second
    float _mainLoadScale = 1;                    // the bar's share for loading; the rest is for the new scene's tasks
    float _progressBarRoundValue = 0;            // 0: not rounded
    Ref<SceneLoaderScreen> _sceneLoaderScreen;
    Ref<SceneFlashbangScreen> _sceneFlashbangScreen;
    Ref<SceneFakeLoaderScreen> _sceneFakeLoaderScreen;

    std::shared_ptr<SceneLoading> _loading;  // until its bar is full
    float _sceneLoadingProgressSmoothValue = 0;
    float _sceneLoadingTime = 0, _sceneLoadingMinTime = 0;  // seconds, behind the full cover
    CancelSource _hookTasks;                                // of the previous load
    CancelSource _scene;                                    // fires when the current scene has gone
    Listening _onActiveSceneChanged;

    static inline bool s_isLoadingScene = false;
};
