#include "engine/base/Random.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/Arena.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/gameplay/WorldEntitiesManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/PlayerService.h"
#include "game/player/SkillTreeData.h"

#include "tests/Play.h"
#include "tests/game/Marks.h"

namespace
{
constexpr Vec2 STICK{300, 300};

using Team = std::vector<std::string>;

// As players have them with so many places: with a healer, without one, nothing but healers, and whom the story brings.
const std::map<size_t, std::vector<Team>> TEAMS{
    {4, {{"1001", "1007", "1005", "1004"}, {"1001", "1002", "1007", "1005"}, {"1004", "1012", "1017", "1021"}}},
    {5,
     {{"1001", "1007", "1005", "1004", "1008"},
      {"1001", "1003", "1005", "1018", "1008"},
      {"1004", "1012", "1017", "1021", "1022"}}},
    {6,
     {{"1007", "1008", "1015", "1017", "1014", "1010"},
      {"1013", "1023", "1015", "1016", "1019", "1010"},
      {"1004", "1012", "1017", "1021", "1022", "1024"},
      {"1001", "1007", "1021", "1008", "1006", "1002"}}},
};

// A boss of the story or of a dungeon, and how far players are who meet him: `gear` is the attack that a weapon gives.
struct Fight
{
    const char* boss;
    int32_t level, playerLevel, heroLevel;
    float gear;
    size_t heroes;
};
const Fight TEACHER{"3001", 8, 7, 8, 4, 4}, LAST{"3003", 38, 32, 32, 52, 6};
const Fight FIGHTS[] = {
    TEACHER,
    {"3005", 11, 11, 12, 8, 5},
    {"3006", 14, 14, 16, 10, 5},
    {"3004", 21, 18, 20, 23, 5},
    {"3010", 24, 20, 22, 35, 5},
    {"3012", 26, 23, 25, 38, 6},
    {"3022", 31, 26, 29, 44, 6},
    {"3013", 33, 28, 30, 48, 6},
    {"3002", 35, 30, 31, 50, 6},
    LAST,
    {"3008", 13, 10, 10, 4, 5},
    {"3009", 26, 22, 24, 35, 6},
    {"3011", 36, 30, 31, 46, 6},
};

class BossFight : public Play
{
public:
    BossFight(const Fight& fight, const Team& team, uint64_t luck)
    {
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
        GrowUp(fight, team);
        LoadScene("ArenaBench");
        Until([] { return GameplayDataManager::Instance().IsDataLoaded(); });
        Random::Seed(luck);
        auto& arena = Get<Arena>();
        arena.heroes = team;
        arena.heroLevel = fight.heroLevel;
        arena.enemies = {{fight.boss, 1, fight.level}};
        arena.radius = 5;
        Get<WorldEntitiesManager>().respawnSpeed = 0.01f;
        auto begun = arena.Begin();
        Until([&] { return begun.IsDone(); });
    }

    struct Result
    {
        bool isWon;
        size_t alive;
        float seconds;
        int felledAtOnce;  // who were healthy a second before
    };
    // Who steps aside leads his team out of the marks that he notices, and comes back.
    Result Run(bool stepsAside)
    {
        double begun = Time::ScaledNow();
        int felledAtOnce = 0;
        for (int turns = 0; turns < 4500 && !Roster().HasNoEnemies() && !Roster().Heroes().empty(); turns++)
        {
            if (stepsAside)
                Lead();
            Frames(4);
            felledAtOnce += CountFelledAtOnce();
        }
        return {Roster().HasNoEnemies(), Roster().Heroes().size(), float(Time::ScaledNow() - begun), felledAtOnce};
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
        }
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

    void Lead()
    {
        Vec2 team = Roster().MainHeroModel()->position, boss = Roster().EnemyModels().front()->position;
        Marks marks(_attention);
        bool isMarked = marks.Count() > 0;
        if (!isMarked && Distance(team, boss) < 5)
        {
            if (std::exchange(_isLeading, false))
                Input::Push({Input::Event::Type::Up, STICK});
            return;
        }
        Vec2 best = isMarked ? marks.WayOut(boss) : (boss - team).Normalized();
        if (!std::exchange(_isLeading, true))
        {
            Input::Push({Input::Event::Type::Down, STICK});
            Frames();
        }
        Input::Push({Input::Event::Type::Move, STICK + best * 100});
    }

    bool _isLeading = false;
    Attention _attention;
    std::map<std::string, double> _lastHealthy;
};

// What comes of it with so many dice.
struct Outcome
{
    int fights = 0, won = 0, fallen = 0, felledAtOnce = 0;
    float seconds = 0, power = 0;

    Outcome& operator+=(const Outcome& other)
    {
        fights += other.fights, won += other.won, fallen += other.fallen, felledAtOnce += other.felledAtOnce;
        seconds += other.seconds;
        return *this;
    }
};
Outcome Try(const Fight& fight, const Team& team, bool stepsAside, int dice)
{
    Outcome all{.fights = dice};
    for (int luck = 1; luck <= dice; luck++)
    {
        BossFight play(fight, team, uint64_t(luck));
        all.power = play.Power();
        auto result = play.Run(stepsAside);
        all.won += result.isWon;
        all.fallen += int(team.size() - result.alive);
        all.felledAtOnce += result.felledAtOnce;
        all.seconds += result.seconds;
    }
    return all;
}

// With both sensible teams.
Outcome TryAll(std::initializer_list<Fight> fights, bool stepsAside, int dice)
{
    Outcome all;
    for (auto& fight : fights)
        for (size_t team : {0, 1})
            all += Try(fight, TEAMS.at(fight.heroes)[team], stepsAside, dice);
    return all;
}
}

TEST(Bosses, AreBeatenByWhoStepsAsideAndBeatWhoStandsStill)
{
    auto fights = {FIGHTS[2], FIGHTS[7], LAST};
    auto stands = TryAll(fights, false, 2), steps = TryAll(fights, true, 2);
    EXPECT_LE(stands.won, stands.fights / 3);
    EXPECT_GE(steps.won, steps.fights * 9 / 10);
    EXPECT_LE(steps.fallen, 2 * steps.fights);
}

TEST(Bosses, TheFirstOneTeaches)
{
    auto stands = TryAll({TEACHER}, false, 3), steps = TryAll({TEACHER}, true, 3);
    EXPECT_GE(stands.won, stands.fights / 2);
    EXPECT_GE(stands.fallen, stands.fights / 2);
    EXPECT_EQ(steps.won, steps.fights);
    EXPECT_LE(steps.fallen, 1);
}

// To be started by hand, for it takes minutes: how all of them go. BOSS=3001 for one, DICE=8 for so many throws.
TEST(Bosses, DISABLED_Table)
{
    std::string only = getenv("BOSS") ?: "";
    int dice = std::stoi(getenv("DICE") ?: "4");
    fmt::print("| Boss | Team, its power | Stands: won, fallen, felled at once, seconds | Steps aside |\n");
    for (auto& fight : FIGHTS)
        for (size_t team = 0; team < TEAMS.at(fight.heroes).size() && (only.empty() || only == fight.boss); team++)
        {
            constexpr const char* NAMES[] = {"with a healer", "without", "only healers", "the story's"};
            std::string row;
            float power = 0;
            for (bool stepsAside : {false, true})
            {
                auto all = Try(fight, TEAMS.at(fight.heroes)[team], stepsAside, dice);
                power = all.power;
                row += fmt::format(" {}/{} {:.1f} {} {:.0f} |", all.won, dice, float(all.fallen) / float(dice),
                                   all.felledAtOnce, all.seconds / float(dice));
            }
            fmt::print("| {} {} | {} {:.0f} |{}\n", fight.boss, fight.level, NAMES[team], power, row);
            fflush(stdout);
        }
}
