#pragma once

#include "engine/base/Preferences.h"
#include "engine/interface/Label.h"
#include "game/player/FirebaseManager.h"
#include "services/OnlineServices.h"

#include "tests/Play.h"

#include <filesystem>
#include <thread>

// A game with real online services. Their requests take real time, while a test's frames take hardly any.
struct OnlinePlay : Play
{
    using Play::Play;
    ~OnlinePlay() { OnlineServices::Instance().Start(); }  // restores services that the test has replaced

    // Moves the player to another computer: it has no data, but reaches the same services.
    static void LoseDataFolder()
    {
        for (auto& entry : std::filesystem::directory_iterator(Application::Options().dataFolder))
            if (!entry.path().filename().string().starts_with("services.db"))
                std::filesystem::remove_all(entry);
        Preferences::Reload();
    }

    bool WaitFor(const std::function<bool()>& condition)
    {
        for (int i = 0; i < 5000 && !condition(); i++)
        {
            Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    void Await(Task<> task)
    {
        if (!WaitFor([&] { return task.IsDone(); }))
            throw std::runtime_error("a task does not end");
        task.await_resume();
    }
    template<class T> T Await(Task<T> task)
    {
        std::optional<T> answer;
        Await(Keep(std::move(task), answer));
        return *answer;
    }

    // Whether a toast shows the text of that key, followed by `end`.
    bool ShowsToast(const std::string& key, const std::string& end = "")
    {
        return WaitFor(
            [text = Localization::Text("Toast", key) + end]
            {
                auto labels = World::FindAll<Label>();
                return std::any_of(labels.begin(), labels.end(), [&](auto* label) { return label->Text() == text; });
            });
    }

private:
    template<class T> static Task<> Keep(Task<T> task, std::optional<T>& answer) { answer = co_await task; }
};

// Only the objects that the services need, without the game's scenes.
struct Online : OnlinePlay
{
    Online()
        : OnlinePlay("object config\n    GameConfig rewardedAdUnitAndroid=unit\n"
                     "object online\n    FirebaseManager\n"
                     "object ads\n    AdsManager\n"
                     "object attribution\n    AppsFlyerManager\n"
                     "object screen\n    Canvas\n    use ui_toasts toasts\n"
                     "        ToastManager textPosition=window_toasts rewardPosition=window_toasts\n")
    {
        StartServices();
    }

    void StartServices() { Await(FirebaseManager::Instance().InitAsync()); }
    void LoseDataFolder()
    {
        OnlinePlay::LoseDataFolder();
        StartServices();
    }
};
