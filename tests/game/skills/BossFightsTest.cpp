#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "game/config/PlayerTables.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/Arena.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/gameplay/WorldEntitiesManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/SkillTreeData.h"

#include "tests/game/Beginning.h"
#include "tests/game/Marks.h"

#include <filesystem>
#include <span>

namespace
{
constexpr Vec2 STICK{300, 300};
constexpr float WAY_TO_HIM = 5;  // units between team and boss at the beginning

using Team = std::vector<std::string>;

// A boss of the story or of a dungeon, and how far players are when they meet him. `gear` is the attack that an item
// gives.
struct Fight
{
    const char* boss;
    int32_t level, playerLevel, heroLevel;
    float gear;
    size_t heroes;
    float court = Constant::BOSS_WORLD_COURT;
    int32_t stronger = 0;  // hero levels more than players have
};
// Old Tusker, whom some players meet early, others late.
const Fight TEACHER[] = {{"3001", 8, 6, 7, 3, 4}, {"3001", 8, 7, 8, 4, 4}, {"3001", 8, 9, 10, 7, 4}};
const Fight FIGHTS[] = {
    {"3005", 11, 11, 13, 6, 5},    {"3006", 14, 15, 16, 13, 5},    {"3004", 21, 21, 21, 18, 5},
    {"3010", 25, 24, 25, 25, 6},   {"3012", 27, 26, 27, 30, 6},    {"3022", 31, 29, 29, 31, 6},
    {"3013", 33, 32, 32, 39, 6},   {"3002", 35, 34, 35, 41, 6},    {"3003", 36, 37, 36, 47, 6},
    {"3008", 13, 10, 10, 4, 5, 0}, {"3009", 26, 22, 24, 35, 6, 0}, {"3011", 36, 30, 31, 46, 6, 0},
};

// The heroes that players may own, from which player level on.
const std::pair<int32_t, Team> HEROES[] = {
    {1, {"1001", "1002", "1003", "1004", "1005", "1006", "1007", "1008", "1017", "1018", "1021", "1023", "1039"}},
    {10, {"1009", "1011", "1012", "1014", "1015", "1016", "1019", "1020", "1024", "1027"}},
    {14, {"1010"}},
    {20, {"1013", "1022"}},
};

// Another team for each seed: somebody who stands in front, and whoever else the player likes. HEROES=1005,1015,1018 is
// for players who like only these.
Team Draw(const Fight& fight, uint64_t luck)
{
    Random::Seed(1000 * luck + uint64_t(fight.level));
    Team team, others;
    if (const char* liked = getenv("HEROES"))
        for (auto id : Split(liked, ','))
            others.emplace_back(id);
    else
    {
        team = {Random::Pick(Team{"1001", "1002", "1003", "1008", "1023"})};
        for (auto& [level, heroes] : HEROES)
            if (fight.playerLevel >= level)
                others.insert(others.end(), heroes.begin(), heroes.end());
    }
    Random::Shuffle(others);
    for (auto& id : others)
        if (team.size() < fight.heroes && std::ranges::find(team, id) == team.end())
            team.push_back(id);
    return team;
}

// What the player does: he stands still, or leads his team out of the marks that he notices, and back.
struct Hand
{
    const char* name;
    bool stepsAside = false;
    Attention attention;
};
const Hand STILL{"stands still"}, CLUMSY{"clumsy", true, {0.5f, 0.7f, 1 / 3.0f}}, GOOD{"steps aside", true};

class BossFight : public Play
{
public:
    // Without the progress of a journey, the team is drawn.
    BossFight(const Fight& fight, uint64_t luck, const std::string& progress)
    {
        if (!progress.empty())
            TakeProgress(progress);
        LoadPlayer();
        if (progress.empty())
            GrowUp(fight, Draw(fight, luck));
        for (auto& hero : DataManager::Local<HeroesData>().HeroFragments())
            hero->level += fight.stronger;
        LoadScene("ArenaBench");
        Until([] { return GameplayDataManager::Instance().IsDataLoaded(); });
        Random::Seed(luck);
        Get<WorldEntitiesManager>().respawnSpeed = 1;
        auto& arena = Get<Arena>();
        arena.heroes.clear();  // they would come when the team has fallen
        auto begun = WorldMapTeam::Appear(NavigationManager::PlacesAround(arena.Object().Position()), {});
        Until([&] { return begun.IsDone(); });
        _size = Roster().Heroes().size();
        Vec2 home = arena.Object().Position() + Rotate({WAY_TO_HIM, 0}, Random::Range(0.0f, 360.0f));
        auto arrival = Roster().CreateEnemyAsync({.id = fight.boss,
                                                  .level = fight.level,
                                                  .position = home,
                                                  .detectedSqrRange = WAY_TO_HIM * WAY_TO_HIM,
                                                  .court = fight.court},
                                                 {});
        Until([&] { return arrival.IsDone(); });
    }

    struct Result
    {
        bool isWon;
        size_t fallen;
        float seconds;
        int felledAtOnce;  // heroes who were healthy a second before
    };
    Result Run(const Hand& hand)
    {
        _attention = hand.attention;
        double begun = Time::ScaledNow();
        int felledAtOnce = 0;
        for (int turns = 0; turns < 4500 && !Roster().HasNoEnemies() && !Roster().Heroes().empty(); turns++)
        {
            Lead(hand);
            Frames(4);
            felledAtOnce += CountFelledAtOnce();
        }
        return {Roster().HasNoEnemies(), _size - Roster().Heroes().size(), float(Time::ScaledNow() - begun),
                felledAtOnce};
    }

    float Power()
    {
        float power = 0;
        for (auto* hero : Roster().Heroes())
            power += hero->Model().MaxHp() + 4 * hero->Model().GetTotalStatValue(StatType::AttackDamage);
        return power;
    }

private:
    static EntitiesManager& Roster() { return EntitiesManager::Instance(); }

    // Half of the items give attack, half health.
    static void GrowUp(const Fight& fight, const Team& team)
    {
        auto& player = DataManager::Local<HeroesData, InventoryData, SkillTreeData>();
        player.SetFirstBranchSkillTreeHighestUnlocked(2 * fight.playerLevel - 3);
        player.SetSecondBranchSkillTreeHighestUnlocked(fight.playerLevel / 4);
        SharedList<UserHeroFragmentData> heroes;
        for (auto& id : team)
        {
            heroes.push_back(std::make_shared<UserHeroFragmentData>(id));
            heroes.back()->level = fight.heroLevel;
            heroes.back()->isSelected = true;
            heroes.back()->isLeader = heroes.size() == 1;
        }
        player.SetHeroSlots(int32_t(team.size()));
        player.SaveHeroFragments(heroes);
        for (auto type : {EquipmentType::Weapon, EquipmentType::Offhand, EquipmentType::Ornament, EquipmentType::Helmet,
                          EquipmentType::BodyArmour, EquipmentType::Boots})
        {
            bool isArms = type < EquipmentType::Helmet;
            EquipmentStat stat{isArms ? StatType::AttackDamage : StatType::HealthPoint,
                               isArms ? fight.gear : 9 * fight.gear};
            player.AddEquipmentData({type, SetEquipmentType::Set1, RarityType::Rare, fight.level, stat, {}, {}});
            player.Equipped(player.EquipmentItems().back());
        }
    }

    int CountFelledAtOnce()
    {
        std::set<std::string> alive;
        for (auto* hero : Roster().Heroes())
        {
            auto& model = hero->Model();
            alive.insert(model.entityId);
            if (model.CurrentHp() > 0.9f * model.MaxHp())
                _lastHealthy[model.entityId] = Time::ScaledNow();
        }
        return int(std::erase_if(_lastHealthy, [&](auto& last)
                                 { return !alive.contains(last.first) && Time::ScaledNow() < last.second + 1.1; }));
    }

    // Leads the team up to the boss and, if the player steps aside, out of the marks.
    void Lead(const Hand& hand)
    {
        auto& boss = *Roster().EnemyModels().front();
        Vec2 team = Roster().MainHeroModel()->position;
        Marks marks(_attention);
        bool isMarked = hand.stepsAside && marks.Count() > 0;
        bool isThere = EnemyEntity::IsFighting(boss) && (!hand.stepsAside || Distance(team, boss.position) < 5);
        if (!isMarked && isThere)
        {
            if (std::exchange(_isLeading, false))
                Input::Push({Input::Event::Type::Up, STICK});
            return;
        }
        Vec2 best = isMarked ? marks.WayOut(boss.position) : (boss.position - team).Normalized();
        if (!std::exchange(_isLeading, true))
        {
            Input::Push({Input::Event::Type::Down, STICK});
            Frames();
        }
        Input::Push({Input::Event::Type::Move, STICK + best * 100});
    }

    size_t _size = 0;
    bool _isLeading = false;
    Attention _attention;
    std::map<std::string, double> _lastHealthy;
};

// The sum of many fights.
struct Outcome
{
    int fights = 0, won = 0, fallen = 0, felledAtOnce = 0;
    float seconds = 0, power = 0;
};
Outcome Try(std::span<const Fight> fights, const Hand& hand, int dice, int first = 1, const std::string& progress = "")
{
    Outcome all;
    for (auto& fight : fights)
        for (int luck = first; luck < first + dice; luck++)
        {
            BossFight play(fight, uint64_t(luck), progress);
            all.power += play.Power();
            auto result = play.Run(hand);
            all.fights++;
            all.won += result.isWon;
            all.fallen += int(result.fallen);
            all.felledAtOnce += result.felledAtOnce;
            all.seconds += result.seconds;
        }
    return all;
}

// What journeys kept when this boss of the story came next: see StoryTest.cpp.
std::vector<std::string> ProgressBefore(const std::string& boss, const std::string& journeys)
{
    Play play;
    Enter(play, "object data\n    WorldGameplayDataManager");
    auto& story = DataManager::Config().Loaded<StoryQuestConfig>()->items;
    auto quest = std::ranges::find(story, boss, &QuestConfigItem::targetId);
    std::vector<std::string> kept;
    if (quest != story.end())
        for (auto& journey : std::filesystem::directory_iterator(journeys))
            if (auto progress = journey.path() / std::to_string(quest->id); exists(progress))
                kept.push_back(progress);
    return kept;
}
}

// Measured with many teams, a player who stands still wins one fight of ten, a clumsy one three of four, and a good one
// nearly all. This test has few fights, so its limits leave room for luck.
TEST(Bosses, AreBeatenByWhoStepsAsideAndBeatWhoStandsStill)
{
    auto stands = Try(FIGHTS, STILL, 1), clumsy = Try(FIGHTS, CLUMSY, 1), steps = Try(FIGHTS, GOOD, 1);
    EXPECT_LE(stands.won, stands.fights / 3);
    EXPECT_GE(clumsy.won, clumsy.fights / 2);
    EXPECT_GE(steps.won, steps.fights * 5 / 6);
    EXPECT_LE(steps.fallen, 2 * steps.fights);
}

// Against the first boss, a player who stands still loses heroes but may win all the same.
TEST(Bosses, TheFirstOneTeaches)
{
    auto due = std::span(TEACHER).subspan(1, 1);
    auto stands = Try(due, STILL, 6), steps = Try(due, GOOD, 6);
    EXPECT_GE(stands.won, 1);
    EXPECT_GE(stands.fallen, stands.fights);
    EXPECT_EQ(steps.won, steps.fights);
    EXPECT_LE(steps.fallen, 2);
}

// To be started by hand, because it takes minutes: prints how the fights against all bosses go. BOSS=3001 chooses one
// boss, DICE=40 the number of seeds, FIRST=100 the first seed. STRONGER=2 gives the heroes two more levels. With
// JOURNEYS=build/journeys, the teams that journeys brought to the boss fight.
TEST(Bosses, DISABLED_Table)
{
    auto given = [](const char* name, const char* otherwise) { return std::string(getenv(name) ?: otherwise); };
    auto only = given("BOSS", ""), journeys = given("JOURNEYS", "");
    int dice = std::stoi(given("DICE", "12")), first = std::stoi(given("FIRST", "1")),
        stronger = std::stoi(given("STRONGER", "0"));
    fmt::print("Won of {}; fallen of each team; felled at once, of all; seconds\n| Boss | Power |", dice);
    for (auto* hand : {&STILL, &CLUMSY, &GOOD})
        fmt::print(" {} |", hand->name);
    std::vector<Fight> fights(std::begin(TEACHER), std::end(TEACHER));
    fights.insert(fights.end(), std::begin(FIGHTS), std::end(FIGHTS));
    for (auto& fight : fights)
    {
        if (!only.empty() && only != fight.boss)
            continue;
        fight.stronger = stronger;
        for (auto& progress : journeys.empty() ? std::vector<std::string>{""} : ProgressBefore(fight.boss, journeys))
        {
            std::string row;
            float power = 0;
            for (auto* hand : {&STILL, &CLUMSY, &GOOD})
            {
                auto all = Try({&fight, 1}, *hand, dice, first, progress);
                power = all.power / float(dice);
                row += fmt::format(" {}; {:.1f}; {}; {:.0f} |", all.won, float(all.fallen) / float(dice),
                                   all.felledAtOnce, all.seconds / float(dice));
            }
            fmt::print("\n| {} {} | {:.0f} |{}", fight.boss, fight.level, power, row);
            fflush(stdout);
        }
    }
    fmt::print("\n");
}
