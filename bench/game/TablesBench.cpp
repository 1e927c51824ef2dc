/*
 * Times the loading of tables and the search for a row, and counts the allocations of the whole
 * program. The first two benchmarks go through the same list of table types, one with the config
 * manager and one with bare file reads. The other two look for the same row, one through the
 * manager and one by walking the rows. The replaced operator new raises a counter that FindRow
 * reads before and after its loop, and that AllocationCount hands out to other benchmarks.
 */
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "game/config/AllTables.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/TableFiles.h"

#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

// The world map's 40 tables, loaded one after another as its scene does, against only reading their files; and a row
// asked for by its key, against a bare loop over the rows.
namespace
{
// Set to zero before any constructor runs, so allocations made while the program starts are
// counted correctly too.
size_t s_allocations = 0;

using WorldMapTables =
    TableList<TutorialDialogConfig, WorldZoneConfig, WorldFogConfig, WorldChestConfig, MiningInfoConfig,
              WorldBuildingConfig, WorldSaveHeroConfig, WorldNPCExchangeConfig, WorldTeleportPortalConfig,
              StoryQuestConfig, DailyQuestConfig, DailyQuestMilestoneConfig, WeeklyQuestConfig,
              WeeklyQuestMilestoneConfig, ResourceGachaHeroConfig, ShopResourcesConfig, GachaInfoConfig,
              DefaultGachaConfig, GachaRarityConfig, GachaHeroConfig, ResourceUpgradeHeroConfig, ChallengeInfoConfig,
              GoldenChallengeInfoConfig, TowerTrialChallengeInfoConfig, BattlePassConfig, DungeonScrollInfoConfig,
              DungeonRewardConfig, ResourceDungeonScrollByStoryQuestConfig, GrowPackConfig, NpcPackConfig,
              ApiGiftCodeConfig, ApiUtilsConfig, SkillTreeConfig, HeroFragmentConfig, PackShopConfig, PlayerInfoConfig,
              EquipmentItemBaseStatConfig, EquipmentRarityByLevelDropConfig, EquipmentLevelDropByZoneLevelConfig,
              EquipmentSubOptConfig>;
// Stops the build when a table is added or removed without changing the number.
static_assert(WorldMapTables::COUNT == 40);

// The argument carries no data; it is there so that the compiler can read the table types from it.
template<class... T> Task<> LoadAll(TableList<T...>)
{
    co_await ConfigDataManager::Instance().LoadAll<T...>({});
}

void LoadWorldMapTables(benchmark::State& state)
{
    // A relative path, so the program has to be run from the folder that contains build.
    Files::SetFolders("", "build/content");
    ProvideTables();
    int64_t frames = 0;
    for (auto _ : state)
    {
        auto task = LoadAll(WorldMapTables());
        // Counts the frames of all iterations together; the division after the loop gives those of
        // one loading.
        for (; !task.IsDone(); frames++)
        {
            Time::BeginFrame(1.0 / 60);
            Tasks::RunWaiting();
        }
        task.await_resume();
        // Inside the timed loop, so that the next loading begins with an empty world; its cost is
        // part of the result.
        World::Clear();
    }
    state.counters["frames"] = double(frames) / double(state.iterations());
}

void ReadTheirFiles(benchmark::State& state)
{
    // Only reads the text of each file, so the distance to the benchmark above is what building
    // the tables and waiting for frames cost.
    for (auto _ : state)
        WorldMapTables::ForEach(
            []<class T>()
            { benchmark::DoNotOptimize(Files::Read("build/content/tables/" + std::string(ClassName<T>()) + ".txt")); });
}

void FindRow(benchmark::State& state)
{
    Files::SetFolders("", "build/content");
    ProvideTables();
    auto task = ConfigDataManager::Instance().LoadAll<WorldFogConfig>({});
    while (!task.IsDone())
    {
        Time::BeginFrame(1.0 / 60);
        Tasks::RunWaiting();
    }
    auto& config = ConfigDataManager::Instance();
    // Read after the loading, whose allocations therefore don't count. The result is a total, not
    // an average: one allocation per search would show as the number of iterations.
    size_t before = s_allocations;
    for (auto _ : state)
        benchmark::DoNotOptimize(config.GetWorldFogItemInfo("7_2", "2"));
    state.counters["allocations"] = double(s_allocations - before);
    World::Clear();
}

void FindRowInABareLoop(benchmark::State& state)
{
    std::vector<std::string> problems;
    auto table = ReadTableFile<WorldFogConfig>(problems);
    // Doesn't stop at the row it finds, so each iteration goes through all the chunks.
    for (auto _ : state)
        for (auto& chunk : table->items)
            if (chunk.chunkId == "7_2")
                for (auto& fog : chunk.fogItems)
                    if (fog.fogId == "2")
                        benchmark::DoNotOptimize(&fog);
}

BENCHMARK(LoadWorldMapTables)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadTheirFiles)->Unit(benchmark::kMillisecond);
BENCHMARK(FindRow);
BENCHMARK(FindRowInABareLoop);
}

// Counted for all of this program.
void* operator new(size_t size)
{
    // The standard operator new[] calls this one, so arrays are counted as well.
    s_allocations++;
    if (void* memory = std::malloc(size))
        return memory;
    // Callers don't test for null, so a failure has to be thrown.
    throw std::bad_alloc();
}
// Replaced together with operator new: memory from malloc has to go back through free.
void operator delete(void* memory) noexcept
{
    std::free(memory);
}
// The compiler may choose this form where it knows the size, which free doesn't need.
void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}
// Outside the unnamed namespace, so that other files can declare and call it. They take the
// difference of two readings, as the counter is never set back.
int64_t AllocationCount()
{
    return int64_t(s_allocations);
}
