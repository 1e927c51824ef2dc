/*
 * Drives the navigation directly inside the timed loops. The chase moves the clock, sets all
 * destinations and updates the agents by hand; the other benchmark first loads the world map with
 * whole frames and then moves the navigation map to and fro. Both prepare everything before their
 * loops and clear the application after them. Next to the library's average they report the
 * longest iteration, which an average would hide.
 */
#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "engine/objects/World.h"
#include "engine/physics/Physics2D.h"
#include "game/entities/CharacterModel.h"
#include "game/entities/CustomNavigationAgent.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/HeroesControlManager.h"

#include "bench/Bench.h"

#include <ctime>

// Seven heroes run in a circle and sixty enemies chase them, on an open field and among 40 houses: the cost of all path
// finding in a frame. The second benchmark measures how the navigation map follows the team through the busiest place
// of the valley.
namespace
{
constexpr int HEROES = 7, ENEMIES = 60;
constexpr float FIELD = 20;

// Counts processor time, so that other programs don't matter.
class LongestFrame
{
public:
    void Begin() { _begun = std::clock(); }
    void End() { _longest = std::max(_longest, std::clock() - _begun); }
    // std::clock counts in ticks: with a million of them to the second, 2,500 ticks are 2.5 ms.
    double Milliseconds() const { return 1000 * double(_longest) / CLOCKS_PER_SEC; }

private:
    std::clock_t _begun = 0, _longest = 0;
};

// The agent belongs to its scene object, so the pointer is good only until the application is
// cleared.
struct Walker
{
    std::shared_ptr<CharacterModel> model;
    CustomNavigationAgent* agent;
};

// Tries until a place is walkable. The navigation map has to be generated before, and something in
// the field must be walkable, or the loop doesn't end.
Vec2 SomePlace()
{
    Vec2 place;
    do
        place = {Random::Range(-FIELD, FIELD), Random::Range(-FIELD, FIELD)};
    while (!NavigationManager::IsWalkable(place));
    return place;
}

Walker Appear(std::shared_ptr<CharacterModel> model, float speed)
{
    model->position = SomePlace();
    auto& agent = SceneObject::Create("walker").Add<CustomNavigationAgent>();
    agent.SetOwner(*model);
    agent.maxSpeed = speed;
    agent.avoidRadius = 0.45f;
    return {model, &agent};
}

void ChaseAmongHouses(benchmark::State& state)
{
    Bench::Start();
    // The same seed gives the walkers the same sequence of random places to try in each run.
    Random::Seed(3);
    for (int64_t i = 0; i < state.range(0); i++)
    {
        auto& house = SceneObject::Create("house");
        // The result is dereferenced at once, so a layer of this name must be loaded by now.
        house.SetLayer(*Physics2D::FindLayer("Walls"));
        // Eight houses in a row: house 13 is in column 5 and row 1, at (7.5, -7).
        house.SetPosition({float(i % 8) * 5 - 17.5f, float(i / 8) * 7 - 14});
        house.Add<BoxCollider2D>().size = {3, 1.2f};
    }
    // Needs the houses in place, and has to come before the walkers, whose places are looked up in
    // the map.
    NavigationManager::Instance().GenerateNavigationMap();
    std::vector<Walker> heroes, enemies;
    for (uint32_t i = 0; i < HEROES; i++)
        heroes.push_back(Appear(std::make_shared<HeroModel>(i, CharacterModelData{EntityType::Hero}), 4));
    // The enemies' numbers follow those of the heroes, 0 to 6 and then 7 to 66, so none is given
    // twice.
    for (uint32_t i = 0; i < ENEMIES; i++)
        enemies.push_back(
            Appear(std::make_shared<EnemyModel>(HEROES + i, CharacterModelData{EntityType::Enemy}, EnemySpawn{}), 3));
    LongestFrame longest;
    for (auto _ : state)
    {
        longest.Begin();
        Time::BeginFrame(1.0 / 60);
        // The goal runs round a circle with a radius of 20 * 0.8 = 16. Its angle comes from the
        // game's clock, which BeginFrame has just moved.
        Vec2 goal = Rotate({FIELD * 0.8f, 0}, 12 * float(Time::ScaledNow()));
        for (auto& hero : heroes)
            hero.agent->SetDestination(goal);
        // The enemies share out the heroes: enemy 9 chases hero 9 % 7 = 2. The heroes haven't been
        // updated in this iteration yet, so these are their places from the last one.
        for (size_t i = 0; i < enemies.size(); i++)
            enemies[i].agent->SetDestination(heroes[i % HEROES].model->position);
        for (auto* all : {&heroes, &enemies})
            for (auto& walker : *all)
            {
                walker.agent->UpdateAgent();
                walker.agent->MakeRoom();
            }
        longest.End();
    }
    state.counters["longest ms"] = longest.Milliseconds();
    Application::Clear();
}

void FollowTheTeamInTheVillage(benchmark::State& state)
{
    Bench::Start();
    auto loading = SceneLoading::Start("WorldMap");
    // The end of the loading alone isn't enough: the manager must also have its hero before the
    // map is moved by hand.
    while (!loading->IsDone() || !HeroesControlManager::Instance().MovementBiasHeroModel)
        Application::RunFrame(1.0 / 60);
    auto& navigation = NavigationManager::Instance();
    LongestFrame longest;
    float side = 1;
    for (auto _ : state)
    {
        longest.Begin();
        // The sign changes each time, so x goes between 50 and 58 and the map has to move by 8 in
        // every iteration after the first.
        navigation.GoTo({54 + 4 * (side = -side), 54});
        benchmark::DoNotOptimize(
            NavigationManager::FindPath({44, 64}, {62, 43}));  // each corner is looked at for the first time
        longest.End();
    }
    state.counters["longest ms"] = longest.Milliseconds();
    Application::Clear();
}

// A fixed number of iterations makes the chase equally long each time, 1,200 / 60 = 20 seconds of
// the game, so that the longest frames can be compared.
BENCHMARK(ChaseAmongHouses)->ArgName("houses")->Arg(0)->Arg(40)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK(FollowTheTeamInTheVillage)->Unit(benchmark::kMicrosecond)->Iterations(200);
}
