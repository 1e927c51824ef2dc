#pragma once

#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/content/Localization.h"
#include "game/player/PlayerService.h"

#include "tests/Common.h"

#include <filesystem>

// A device of its own: an empty data folder, in memory where the machine offers that. Start() is the game's next start.
struct SavingTest : testing::Test
{
    std::string oldData = Files::DataFolder(), oldContent = Files::ContentFolder();
    std::string folder = (std::filesystem::exists("/dev/shm") ? "/dev/shm" : testing::TempDir()) + "/saving-test-" +
                         std::to_string(getpid());
    PlayerService& service = Singleton::Of<PlayerService>();

    void SetUp() override
    {
        service.Cloud = nullptr;  // a scene of another test had its own
        service.ShowToast = nullptr;
        std::filesystem::remove_all(folder);
        Files::CreateFolder(folder);
        Files::SetFolders(folder, SourcePath("/build/content"));  // for the toasts' texts
        Localization::Reload();
        Preferences::Reload();
        Log::TakeErrorCount();
        Time::CountByFrames(true);  // what is written has then been written when the call returns
        Start();
    }
    void TearDown() override
    {
        service.Init();  // waits for what is being written
        Application::Clear();
        service.Cloud = nullptr;
        service.ShowToast = nullptr;
        std::filesystem::remove_all(folder);
        Files::SetFolders(oldData, oldContent);
        Localization::Reload();
        Preferences::Reload();
        EXPECT_EQ(Log::TakeErrorCount(), 0);
    }

    // The run before is gone as if it had been killed.
    Player& Start()
    {
        service.Init();
        service.LoadPlayerFromLocal();
        return service.Player;
    }

    // Half a second of play: one turn of the save loop.
    void PlayOn(int turns = 1)
    {
        for (int i = 0; i < turns; i++)
            for (double time = 0.5; time > 0 || service.IsSaving(); time = 0)
            {
                Time::BeginFrame(time);
                Tasks::RunWaiting();
            }
    }

    std::string FileOf(const std::string& component) const { return folder + "/Save/" + component + ".qn"; }
};
