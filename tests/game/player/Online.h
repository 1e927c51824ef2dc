#pragma once

#include "engine/base/Preferences.h"
#include "engine/interface/Label.h"
#include "game/player/FirebaseManager.h"
#include "services/OnlineServices.h"

#include "tests/Play.h"

#include <filesystem>
#include <thread>

// The game with its real online services, which begin with an empty file.
struct Online : Play
{
    Online()
        : Play("object config\n    GameConfig rewardedAdUnitAndroid=unit\n"
               "object online\n    FirebaseManager\n"
               "object ads\n    AdsManager\n"
               "object attribution\n    AppsFlyerManager\n"
               "object screen\n    Canvas\n    use ui_toasts toasts\n")
    {
        StartServices();
    }
    ~Online() { OnlineServices::Instance().Start(); }  // what a test has put in their place goes

    void StartServices() { Await(FirebaseManager::Instance().InitAsync()); }

    // The next run on a device that has lost everything; the services' file is still there.
    void LoseDataFolder()
    {
        std::string folder = Application::Options().dataFolder;
        for (auto& entry : std::filesystem::directory_iterator(folder))
            if (!entry.path().filename().string().starts_with("services.db"))
                std::filesystem::remove_all(entry);
        Preferences::Reload();
        StartServices();
    }

    // Requests take real time, frames of a test next to none.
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

    // A toast with the text of that key, and what may follow it.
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
