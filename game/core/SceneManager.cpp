/*
 * Moves the player from one scene to the next behind a cover. LoadSceneAsync admits one load at a
 * time and hands it to Load, which raises the cover, runs the hooks of the old scene and starts
 * the loading, while OnUpdate moves the bar. When the active scene changes, ResetWhenSceneChanged
 * starts RunHooks, which works through the new scene's tasks, fills the bar and lifts the cover.
 * The hook lists and the loading flag are static, so components can register without a manager
 * being there.
 */
#include "game/core/SceneManager.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"

namespace
{
// The hooks of scenes. A hook that is registered while these run waits for the next change.
std::vector<std::function<void()>> s_triggerChangeScene, s_beforeChangeScene;
std::vector<SceneManager::SceneTask> s_completedTasks, s_waitedTasks;

void RunOnce(std::vector<std::function<void()>>& actions)
{
    // The list is emptied before the first call, so an action may register another without
    // disturbing this loop. If one throws, the rest are lost.
    for (auto& action : std::exchange(actions, {}))
        action();
}

// A task that fails is logged and left out, so that the cover lifts all the same.
Task<> RunOneAfterTheOther(std::vector<SceneManager::SceneTask>* tasks, CancelToken token)
{
    while (!tasks->empty() && !token.IsCancelled())
    {
        // The task leaves the list before it is awaited, because the list can change meanwhile:
        // Load clears it, and a running task may register another, which this same loop then
        // reaches.
        auto task = std::move(tasks->front());
        tasks->erase(tasks->begin());
        try
        {
            co_await task(token);
        }
        catch (const std::exception& error)
        {
            Log::Error("A new scene's task failed: {}", error.what());
        }
        catch (const Cancelled&)
        {
        }
    }
}
}

void SceneManager::RegisterTriggerChangeScene(std::function<void()> action)
{
    s_triggerChangeScene.push_back(std::move(action));
}
void SceneManager::RegisterBeforeChangeScene(std::function<void()> action)
{
    s_beforeChangeScene.push_back(std::move(action));
}
void SceneManager::RegisterCompletedTaskBeforeNewSceneAppeared(SceneTask task)
{
    s_completedTasks.push_back(std::move(task));
}
void SceneManager::RegisterWaitedTaskBeforeNewSceneAppeared(SceneTask task)
{
    s_waitedTasks.push_back(std::move(task));
}

SceneManager& SceneManager::Instance()
{
    constexpr const char* COVERS = "transition_covers";
    // The template is used only if no manager is registered or standing in the scene. Without it
    // the base class makes a bare manager whose covers are null.
    if (!Existing() && !World::Find<SceneManager>() && Templates::Exists(COVERS))
        Templates::Instantiate(COVERS);
    return PersistentSingleton::Instance();
}

bool SceneManager::IsSceneCovered()
{
    auto covers = [](auto& cover) { return cover && cover->IsCovering(); };
    // Existing is used so that merely asking doesn't create a manager. The flag counts too, since
    // a load begins before its cover is up.
    auto* self = Existing();
    return s_isLoadingScene || (self && (covers(self->_sceneLoaderScreen) || covers(self->_sceneFlashbangScreen) ||
                                         covers(self->_sceneFakeLoaderScreen)));
}

void SceneManager::RegisterInstance()
{
    // The flag is static and outlives an instance, so a new manager has to clear it.
    s_isLoadingScene = false;
}

void SceneManager::OnEnabled()
{
    _onActiveSceneChanged = World::ActiveSceneChanged().Add([this] { ResetWhenSceneChanged(); });
}

Task<> SceneManager::LoadSceneAsync(std::string sceneName)
{
    if (s_isLoadingScene)
        co_return;
    // This must come before the flag is set: if the manager is created here, RegisterInstance
    // clears the flag.
    auto& manager = Instance();
    s_isLoadingScene = true;
    // Clears the flag on failure as well; otherwise every later request would be ignored.
    AtEnd clear{[] { s_isLoadingScene = false; }};
    co_await manager.Load(std::move(sceneName));
}

Task<> SceneManager::Load(std::string sceneName)
{
    RunOnce(s_triggerChangeScene);
    _loading = nullptr;
    // The first entry that fits wins, so an entry with a longer prefix or a leftSceneName has to
    // stand before a more general one.
    auto info = std::ranges::find_if(_scenesLoadingInfo,
                                     [&](auto& i)
                                     {
                                         return sceneName.starts_with(i.sceneStartNameFormat) &&
                                                (i.leftSceneName.empty() || i.leftSceneName == World::Active().name);
                                     });
    if (info == _scenesLoadingInfo.end())
        throw std::runtime_error("no loading cover is described for the scene \"" + sceneName + "\"");
    info->LoadedSceneName = sceneName;
    if (_sceneLoaderScreen)
    {
        _sceneLoaderScreen->UpdateSceneLoadingInfo(*info);
        co_await _sceneLoaderScreen->PrepareLoadingSceneAsync();
    }

    std::string failure;
    try
    {
        RunOnce(s_beforeChangeScene);
        co_await NextFrame();
        // Renewing stops the tasks of the previous load, which could otherwise lift this cover.
        // Both lists are emptied before the loading starts, so that they hold only what is
        // registered from then on.
        _hookTasks.Renew();
        s_completedTasks.clear();
        s_waitedTasks.clear();
        // The local copy keeps the loading alive for the wait and the error check below, as
        // FillBar may drop _loading first.
        auto loading = _loading = SceneLoading::Start(info->LoadedSceneName);
        _sceneLoadingProgressSmoothValue = _sceneLoadingTime = 0;
        _sceneLoadingMinTime = info->sceneLoadingMinTime;
        co_await Until([&] { return loading->IsDone(); });
        failure = loading->error;
    }
    catch (const std::exception& error)
    {
        failure = error.what();
    }
    // On success the cover stays up; RunHooks lifts it. After a failure it is lifted below, before
    // the caller gets the exception.
    if (failure.empty())
        co_return;
    _loading = nullptr;
    if (_sceneLoaderScreen)
        _sceneLoaderScreen->ResetWhenSceneChanged();
    throw std::runtime_error("\"" + sceneName + "\" can't be entered: " + failure);
}

// The progress bar moves as long as the cover hides the scene.
void SceneManager::OnUpdate()
{
    if (!_loading)
        return;
    _sceneLoadingTime += Time::UnscaledDelta();
    // Each frame closes a part of the remaining gap. At speed 3 a frame of 0.02 seconds gives
    // 0.06, so towards 1 the bar goes from 0 to 0.06 and then to 0.1164. The clamp keeps a long
    // frame from overshooting.
    float step = Clamp01(Time::UnscaledDelta() * _sceneLoadingProgressSmoothSpeed);
    _sceneLoadingProgressSmoothValue += (Clamp01(_loading->Progress()) - _sceneLoadingProgressSmoothValue) * step;
    ShowProgress(_sceneLoadingProgressSmoothValue * _mainLoadScale);
}

void SceneManager::ShowProgress(float value)
{
    if (_progressBarRoundValue > 0)
        value = std::nearbyint(value / _progressBarRoundValue) * _progressBarRoundValue;
    if (_sceneLoaderScreen)
        _sceneLoaderScreen->UpdateLoadProgress(value);
}

// Even after a short load the player sees the bar fill up.
Task<> SceneManager::FillBar(CancelToken token)
{
    constexpr float FILL_TIME = 0.3f;  // seconds
    co_await Until([this] { return _sceneLoadingTime >= _sceneLoadingMinTime - FILL_TIME; }, token);
    // Stops OnUpdate from moving the bar against this loop. It has to follow the wait, because
    // OnUpdate counts _sceneLoadingTime only while _loading is set.
    _loading = nullptr;
    float from = _sceneLoadingProgressSmoothValue * _mainLoadScale;
    for (float time = 0; time < FILL_TIME; co_await NextFrame(token))
    {
        time += Time::UnscaledDelta();
        ShowProgress(Lerp(from, 1, Clamp01(time / FILL_TIME)));
    }
}

void SceneManager::ResetWhenSceneChanged()
{
    // Tasks wrapped by InThisScene for the old scene are void from here on.
    _scene.Renew();
    RunHooks(_hookTasks.Token()).Forget();
}

Task<> SceneManager::RunHooks(CancelToken token)
{
    co_await RunOneAfterTheOther(&s_completedTasks, token);
    co_await RunOneAfterTheOther(&s_waitedTasks, token);
    co_await NextFrame(token);
    if (_loading)
        co_await FillBar(token);
    co_await Until([] { return !s_isLoadingScene; }, token);  // a load that began meanwhile needs the cover
    if (_sceneLoaderScreen)
        _sceneLoaderScreen->ResetWhenSceneChanged();
}

// A cover may outlast the scene that asked for the task; then the task is left out.
CoveredTask SceneManager::InThisScene(CoveredTask task)
{
    // An empty task stays empty; wrapped, it would look callable and throw when called. The token
    // below is taken at the request but checked only when the cover calls the task.
    if (!task)
        return task;
    return [task = std::move(task), scene = _scene.Token()] { return scene.IsCancelled() ? Task<>() : task(); };
}

Task<> SceneManager::LoadFlashbangAsync(CoveredTask flashTask, int64_t flashDelayInMilliseconds, bool isGlow)
{
    if (auto cover = Instance()._sceneFlashbangScreen)
        co_await cover->RunFlashbangAsync(Instance().InThisScene(std::move(flashTask)), flashDelayInMilliseconds,
                                          isGlow);
    else if (flashTask)
        co_await flashTask();
}

Task<> SceneManager::LoadFakeSceneAsync(CoveredTask loadSceneTask, int64_t loadSceneTaskDelayInMilliseconds)
{
    if (auto cover = Instance()._sceneFakeLoaderScreen)
        co_await cover->RunSceneFakeLoadAsync(Instance().InThisScene(std::move(loadSceneTask)),
                                              loadSceneTaskDelayInMilliseconds);
    else if (loadSceneTask)
        co_await loadSceneTask();
}

void SceneManager::ShowFirstSession(std::function<void()> callback)
{
    Instance()._sceneLoaderScreen->FadeInFirstSession(std::move(callback));
}

Task<Scene*> SceneManager::LoadAdditiveSceneAsyncOperation(std::string additiveSceneName)
{
    // This path leaves the loading flag, the hooks and the cover alone, so it may run beside a
    // normal load.
    auto loading = SceneLoading::StartAdditive(std::move(additiveSceneName));
    co_await Until([&] { return loading->IsDone(); });
    if (!loading->Error().empty())
        throw std::runtime_error(loading->Error());
    co_return loading->added;
}
