/*
 * Times what saving costs the loop of the game, with a player built in a temporary folder. Each of
 * the first three benchmarks makes its own RichPlayer, which fills the data and starts a save;
 * PlayOn then stands for a frame, as it moves the clock and runs the waiting tasks. They differ in
 * what happens in an iteration: only a frame, only another call of Save, or changed data with a
 * save and a frame. The last one writes a file without any of this.
 */
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerService.h"
#include "game/player/QuestsData.h"
#include "game/player/TrackingData.h"

#include <benchmark/benchmark.h>
#include <filesystem>

// How long a frame waits at each round of the save loop, for a player with much to save: 300 items of equipment and 26
// heroes. To compare: writing one such file and waiting for the disk.
namespace
{
struct RichPlayer
{
    std::string folder = std::filesystem::temp_directory_path() / "saving-bench";
    PlayerService service;

    RichPlayer()
    {
        // Removes what an earlier run may have left, so that the player isn't loaded from old
        // files. The folder has to be set before the service loads.
        std::filesystem::remove_all(folder);
        Files::CreateFolder(folder);
        Files::SetFolders(folder, "");
        service.Init();
        service.LoadPlayerFromLocal();
        for (int i = 0; i < 26; i++)
            service.Player.Heroes->heroFragments.push_back(
                std::make_shared<UserHeroFragmentData>(std::to_string(1001 + i)));
        // The types go round from 1 to 6 and each item has its own damage: item 7 has type 2 and
        // 19.5.
        for (int i = 0; i < 300; i++)
            service.Player.Equipment->equipmentItems.push_back(std::make_shared<EquipmentData>(
                EquipmentType(i % 6 + 1), SetEquipmentType::Set1, RarityType::Epic, 25,
                EquipmentStat{StatType::AttackDamage, 12.5f + float(i), StatModifyType::BaseBonus},
                std::vector<SubOpt>(4), EquipmentGrade::Normal));
        service.Save(true, false).Forget();
    }
    ~RichPlayer()
    {
        // Ends the tasks while the service still exists, since members are destroyed only after
        // this body, and before the folder is removed.
        Tasks::UnwindAll();
        std::filesystem::remove_all(folder);
    }
    static void PlayOn()
    {
        Time::BeginFrame(0.5);
        Tasks::RunWaiting();
    }
};

void NothingFlagged(benchmark::State& state)
{
    RichPlayer player;
    for (auto _ : state)
        player.PlayOn();
}

void NothingChanged(benchmark::State& state)
{
    RichPlayer player;
    // No frame passes here, so only the call itself is timed.
    for (auto _ : state)
        player.service.Save(true, false).Forget();
}

void FightGoesOn(benchmark::State& state)
{
    RichPlayer player;
    for (auto _ : state)
    {
        // Changes three separate parts of the player's data, so that there is something new to
        // save in each iteration.
        player.service.Player.BasicInfo->resourcesDictionary[0]++;
        player.service.Player.Tracking->numberAchievedGold++;
        player.service.Player.Quest->dailyQuests = {std::make_shared<UserQuestData>(int32_t(state.iterations()), 1)};
        player.service.Save(false, false).Forget();
        player.PlayOn();
        // The rest of the save runs untimed. Each iteration thus counts one call and one frame,
        // and the next begins with no save under way.
        state.PauseTiming();
        while (player.service.IsSaving())
            player.PlayOn();
        state.ResumeTiming();
    }
}

void OneFileAlone(benchmark::State& state)
{
    std::string path = std::filesystem::temp_directory_path() / "saving-bench-file";
    // The text is built anew each time, so making its 80,000 characters is part of the result.
    for (auto _ : state)
        Files::Write(path, std::string(80'000, 'x'));
    Files::Remove(path);
}
}

BENCHMARK(NothingFlagged);
BENCHMARK(NothingChanged);
BENCHMARK(FightGoesOn);
BENCHMARK(OneFileAlone);
