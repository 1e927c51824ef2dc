/*
 * A fixture that gives each test an empty content folder and data folder and clears the world, the
 * tasks and the clock after it. Tests call Write first, then Load, or Wait around another task of
 * the manager.
 */
#pragma once

#include "engine/Register.h"
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/content/Localization.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/TableFiles.h"

#include "tests/Common.h"

#include <filesystem>

// Reads the test's own tables from an empty content folder, or the game's tables.
struct ConfigTest : testing::Test
{
    std::string folder = testing::TempDir() + "config-test";
    // Read while the fixture is built, before SetUp changes the folders.
    std::string oldData = Files::DataFolder(), oldContent = Files::ContentFolder();

    void SetUp() override
    {
        std::filesystem::remove_all(folder);
        Files::CreateFolder(folder + "/tables/skills");
        Files::CreateFolder(folder + "/data");
        Files::SetFolders(folder + "/data", folder);
        RegisterEngine();  // tables can only name what is registered
        ProvideTables();
        Log::TakeErrorCount();
    }
    void TearDown() override
    {
        World::Clear();
        Tasks::UnwindAll();
        Time::Reset();
        Files::SetFolders(oldData, oldContent);
        std::filesystem::remove_all(folder);
        // Comes after the folders are restored, so that the texts are those of the old content
        // again.
        Localization::Reload();
    }

    void Write(const std::string& table, const std::string& text)
    {
        ASSERT_TRUE(Files::Write(folder + "/tables/" + table + ".txt", text));
    }
    static ConfigDataManager& Config() { return ConfigDataManager::Instance(); }

    // Plays until the task has ended.
    template<class T> static T Wait(Task<T> task)
    {
        // The limit of 1000 frames, nearly 17 seconds of game time, keeps a stuck task from
        // hanging the test.
        for (int frame = 0; !task.IsDone() && frame < 1000; frame++)
        {
            Time::BeginFrame(1.0 / 60);
            Tasks::RunWaiting();
        }
        EXPECT_TRUE(task.IsDone());
        // Hands over the result, or throws what the task threw, which is what EXPECT_THROW around
        // Load relies on.
        return task.await_resume();
    }
    template<class T> static Asset<T> Load() { return Wait(Config().Load<T>({})); }
};
