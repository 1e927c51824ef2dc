#include "game/core/SceneManager.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"

namespace
{
// The hooks of the scenes. Who registers while they run is heard the next time.
std::vector<std::function<void()>> s_triggerChangeScene, s_beforeChangeScene;
std::vector<SceneManager::SceneTask> s_completedTasks, s_waitedTasks;

void RunOnce(std::vector<std::function<void()>>& actions)
{
    for (auto& action : std::exchange(actions, {}))
        action();
}

// A failed one is logged and left out: nobody shall wait behind the cover for ever.
Task<> RunOneAfterTheOther(std::vector<SceneManager::SceneTask>* tasks, CancelToken token)
{
    while (!tasks->empty() && !token.IsCancelled())
    {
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

void SceneManager::RegisterInstance()
{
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
    s_isLoadingScene = true;
    AtEnd clear{[] { s_isLoadingScene = false; }};
    co_await Instance().Load(std::move(sceneName));
}

Task<> SceneManager::Load(std::string sceneName)
{
    RunOnce(s_triggerChangeScene);
    auto info = std::ranges::find_if(_scenesLoadingInfo,
                                     [&](auto& i) { return sceneName.starts_with(i.sceneStartNameFormat); });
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
        _hookTasks.Renew();
        s_completedTasks.clear();
        s_waitedTasks.clear();
        auto loading = SceneLoading::Start(info->LoadedSceneName);
        co_await ShowProgress(loading, *info);
        failure = loading->error;
    }
    catch (const std::exception& error)
    {
        failure = error.what();
    }
    if (failure.empty())
        co_return;
    if (_sceneLoaderScreen)
        _sceneLoaderScreen->ResetWhenSceneChanged();
    throw std::runtime_error("\"" + sceneName + "\" can't be entered: " + failure);
}

Task<> SceneManager::ShowProgress(std::shared_ptr<SceneLoading> loading, SceneLoadingInfo& info)
{
    auto show = [this](float value)
    {
        if (_sceneLoaderScreen)
            _sceneLoaderScreen->UpdateLoadProgress(value);
    };
    float elapsed = 0;
    while (!loading->IsDone())
    {
        float progress = Clamp01(loading->Progress());
        float step = Clamp01(Time::UnscaledDelta() * _sceneLoadingProgressSmoothSpeed);
        _sceneLoadingProgressSmoothValue += (progress - _sceneLoadingProgressSmoothValue) * step;
        float shown = _sceneLoadingProgressSmoothValue;
        if (_progressBarRoundValue > 0)
            shown = std::nearbyint(shown / _progressBarRoundValue) * _progressBarRoundValue;
        show(shown * _mainLoadScale);
        elapsed += Time::UnscaledDelta();
        if (progress >= 1 && elapsed > info.sceneLoadingMinTime)
            show(1);
        co_await NextFrame();
    }
    show(1);
}

void SceneManager::ResetWhenSceneChanged()
{
    _sceneLoadingProgressSmoothValue = 0;
    RunHooks(_hookTasks.Token()).Forget();
}

Task<> SceneManager::RunHooks(CancelToken token)
{
    co_await RunOneAfterTheOther(&s_completedTasks, token);
    co_await RunOneAfterTheOther(&s_waitedTasks, token);
    co_await NextFrame(token);
    if (_sceneLoaderScreen)
        _sceneLoaderScreen->ResetWhenSceneChanged();
}

Task<> SceneManager::LoadFlashbangAsync(CoveredTask flashTask, int64_t flashDelayInMilliseconds)
{
    if (auto cover = Instance()._sceneFlashbangScreen)
        co_await cover->RunFlashbangAsync(std::move(flashTask), flashDelayInMilliseconds);
    else if (flashTask)  // a scene that was started by itself has no covers
        co_await flashTask();
}

Task<> SceneManager::LoadFakeSceneAsync(CoveredTask loadSceneTask, int64_t loadSceneTaskDelayInMilliseconds)
{
    if (auto cover = Instance()._sceneFakeLoaderScreen)
        co_await cover->RunSceneFakeLoadAsync(std::move(loadSceneTask), loadSceneTaskDelayInMilliseconds);
    else if (loadSceneTask)
        co_await loadSceneTask();
}

void SceneManager::ShowFirstSession(std::function<void()> callback)
{
    Instance()._sceneLoaderScreen->FadeInFirstSession(std::move(callback));
}

Task<Scene*> SceneManager::LoadAdditiveSceneAsyncOperation(std::string additiveSceneName)
{
    auto loading = SceneLoading::StartAdditive(std::move(additiveSceneName));
    co_await Until([&] { return loading->IsDone(); });
    if (!loading->Error().empty())
        throw std::runtime_error(loading->Error());
    co_return loading->added;
}
