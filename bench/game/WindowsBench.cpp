/*
 * Registers one benchmark for each of eight window keys and one for scrolling a list. Each begins
 * with GoHome, which fills a local player and runs the world until its data is loaded, and ends
 * with Application::Clear. Just the time inside the measured ShowFrame calls counts: it is handed
 * over with SetIterationTime, so the benchmarks have to be registered with UseManualTime. Frames
 * that settle the world or close a window run outside the measurement.
 */
#include "engine/app/Application.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Atlas.h"
#include "engine/interface/ListView.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletData.h"
#include "game/screens/heroes/EquipmentItemInfoModal.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "bench/Bench.h"

#include <chrono>

// Windows above the world, for a player who owns everything: the time from the tap until the window shows all its
// pictures, and the length of frames while a list of 300 items scrolls.
namespace
{
constexpr int ITEMS = 300;

double Milliseconds(const std::function<void()>& work)
{
    auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void ShowFrame()
{
    Application::RunFrame(1.0 / 60);
    Bench::ShowFrame();
}

void GiveEverything()
{
    auto& player = DataManager::Local<HeroesData, InventoryData, WalletData>();
    SharedList<UserHeroFragmentData> heroes;
    // Makes 24 heroes. The size is read before the push, so it is the hero's own index: 1001 gets
    // 0 and leads, 1001 to 1004 are selected, 1005 gets 4 and is not.
    for (int id = 1001; id <= 1024; id++)
    {
        auto hero = std::make_shared<UserHeroFragmentData>(std::to_string(id));
        hero->isSelected = heroes.size() < 4;
        hero->isLeader = heroes.empty();
        hero->indexPosition = int32_t(heroes.size());
        heroes.push_back(std::move(hero));
    }
    player.SaveHeroFragments(std::move(heroes));
    player.SetPlayerLevel(30);
    // Items that were loaded with the player must go first, or the list would hold more than
    // ITEMS.
    player.ClearAllEquipmentData();
    // The remainders mix the items: i = 7 gives set type 2, rarity 3, 5 + 7 * 5 = 40 for the next
    // argument and 7 attack damage.
    for (int i = 0; i < ITEMS; i++)
        player.AddEquipmentData(EquipmentData(EquipmentType::Weapon, SetEquipmentType(1 + i % 3), RarityType(i % 4),
                                              5 + i % 10 * 5, {StatType::AttackDamage, float(i)}, {},
                                              EquipmentGrade::Normal));
}

void GoHome()
{
    Bench::Start();
    auto& service = Singleton::Of<PlayerService>();
    service.Init();
    service.LoadPlayerFromLocal();
    // Comes after loading, so that the loaded player can't replace what is given here, and before
    // the scene starts.
    GiveEverything();
    auto loading = SceneLoading::Start("WorldMap");
    while (!loading->IsDone() || !GameplayDataManager::Instance().IsDataLoaded())
        Application::RunFrame(1.0 / 60);
    // One second of game time for the world to settle, so that its start isn't counted as part of
    // a window.
    for (int i = 0; i < 60; i++)
        ShowFrame();
}

// A container without a window has no top and counts as not seen, and so does a window that is
// still fully transparent.
bool IsSeen(const char* container)
{
    auto* top = WindowContainer::Find(container)->Top();
    return top && top->alpha > 0 && Atlases::AreComplete();
}

// Measures until the window shows all its pictures.
void OpenWindow(benchmark::State& state, const std::string& key)
{
    GoHome();
    auto& windows = WindowNavigator::Instance();
    // The key's prefix decides both how the window is loaded and which container is watched for
    // it.
    bool isScreen = key.starts_with("prefab_screen");
    double first = 0;
    for (auto _ : state)
    {
        double time = 0;
        auto opening = isScreen ? windows.LoadScreen({key}) : windows.LoadModal({key});
        // At least one frame is timed, and the checks between frames are not.
        do
            time += Milliseconds(ShowFrame);
        while (!windows.IsOpenAWindowAbove() || !IsSeen(isScreen ? ContainerKey::SCREEN_CONTAINER_LAYER_NAME
                                                                 : ContainerKey::MODAL_CONTAINER_LAYER_NAME));
        // The library expects seconds, while time is in milliseconds.
        state.SetIterationTime(time / 1000);
        first = std::max(first, time);
        // The window can be seen before its opening has finished, so the rest runs untimed before
        // it is closed again.
        while (!opening.IsDone())
            ShowFrame();
        auto closing = windows.PopToRootScreen();
        while (!closing.IsDone())
            ShowFrame();
    }
    state.counters["longest_ms"] = first;
    Application::Clear();
}

// Scrolls from end to end in 150 steps, several times. Other programs slow a frame down now and then, but hardly the
// same step each time: so each step counts with its quickest frame, and the result is the slowest of these steps.
void ScrollList(benchmark::State& state, const std::string& key, std::shared_ptr<ModalData> data)
{
    constexpr size_t STEPS = 150;
    GoHome();
    auto opening = WindowNavigator::Instance().LoadModal({key}, std::move(data));
    while (!opening.IsDone() || !Atlases::AreComplete())
        ShowFrame();
    for (int i = 0; i < 5; i++)
        ShowFrame();
    auto& list = *World::Find<ListView>();
    // Asks for a place far beyond the end and reads back where the list stopped. This counts on
    // the list keeping its position within its ends.
    list.SetPosition(1e6f);
    float end = list.Position();
    // The start value is higher than a real frame time, so the first pass replaces it. A step that
    // was never reached would keep it and become the result, so at least STEPS iterations are
    // needed.
    std::vector<double> quickest(STEPS, 1e6);
    size_t step = 0;
    for (auto _ : state)
    {
        // Step 75 stands at half of the way and step 149 just short of the end; then step 0 jumps
        // back to the top.
        list.SetPosition(end * float(step) / STEPS);
        double time = Milliseconds(ShowFrame);
        quickest[step] = std::min(quickest[step], time);
        step = (step + 1) % STEPS;
        state.SetIterationTime(time / 1000);
    }
    // A step that took 4, 9 and 4.5 ms counts as 4, so a single disturbed frame doesn't show.
    state.counters["dearest_ms"] = *std::ranges::max_element(quickest);
    Application::Clear();
}

void ScrollEquipment(benchmark::State& state)
{
    ScrollList(state, ModalId::EQUIPMENT_INFO,
               std::make_shared<EquipmentItemInfoModalData>(EquipmentType::Weapon, nullptr, SpriteRef()));
}
}

// The season pass is missing here: its seasons come from the online services.
const bool s_isRegistered = []
{
    using namespace ModalId;
    // Runs while static objects are initialised, so the benchmarks are known before main starts.
    for (const char* key : {MANAGE_HEROES, QUEST, SHOP, SETTING, EQUIPMENT_MANAGER, SKILL_TREE,
                            ScreenId::HERO_SELECTION, ScreenId::MINIMAP})
        benchmark::RegisterBenchmark((std::string("OpenWindow/") + key).c_str(), OpenWindow, key)
            ->Unit(benchmark::kMillisecond)
            ->UseManualTime()
            ->Iterations(5);
    return true;
}();
// 900 iterations are six passes over the 150 steps.
BENCHMARK(ScrollEquipment)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(900);
