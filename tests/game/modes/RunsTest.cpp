#include "engine/base/Random.h"
#include "game/config/ModeTables.h"
#include "game/config/WorldTables.h"
#include "game/core/ChallengeType.h"
#include "game/core/GameManager.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/SkillTreeData.h"
#include "game/ui/InputManager.h"

#include "tests/game/Beginning.h"
#include "tests/game/Marks.h"

namespace
{
// A team of the given power, and a player who leads it to the nearest enemy, lets it fight, and leaves the marks of
// coming blows that he notices. The dice also choose the heroes. `worn` is the share of the power that is equipment.
class Team : public Play
{
public:
    Team(int64_t power, uint64_t dice, float worn = 0.2f)
    {
        Random::Seed(dice);
        LoadPlayer();
        GrowUp(power, worn);
    }

    bool Wins(const char* scene)
    {
        LoadScene(scene);
        EXPECT_TRUE(Until([] { return EntitiesManager::Existing() && !EntitiesManager::Instance().HasNoEnemies(); }));
        for (int steps = 0; steps < 6000 && !GameManager::Instance().IsGameOver(); steps++)
            Lead();
        EXPECT_TRUE(GameManager::Instance().IsGameOver()) << "it does not end";
        return GameManager::Instance().GetGameMomentType() == GameMomentType::WonGame;
    }

private:
    // One hero who heals, one who fights in front, then any others. All have the same level.
    void GrowUp(int64_t power, float worn)
    {
        std::vector<std::string> healers{"1004", "1017", "1021"}, fighters{"1001", "1002", "1008", "1023"},
            others{"1005", "1006", "1007", "1014", "1015", "1018"};
        for (auto* group : {&healers, &fighters, &others})
            Random::Shuffle(*group);
        others.insert(others.begin(), {healers.front(), fighters.front()});

        Add("object data\n    WorldGameplayDataManager");
        int32_t level = 1;
        while (PowerAt(level + 1, others) < (1 - worn) * float(power))
            level++;
        Dress(float(power - PowerAt(level, others)) / float(player.HeroFragments().size()));
    }

    int64_t PowerAt(int32_t level, std::vector<std::string> ids)
    {
        Singleton::Of<PlayerService>().Player.BasicInfo->playerLevel = level;
        player.SetFirstBranchSkillTreeHighestUnlocked(2 * level - 3);
        player.SetSecondBranchSkillTreeHighestUnlocked(level / 4);
        ids.resize(level < 8 ? 4 : level < 21 ? 5 : level < 37 ? 6 : 7);
        SharedList<UserHeroFragmentData> team;
        for (auto& id : ids)
        {
            auto& hero = team.emplace_back(std::make_shared<UserHeroFragmentData>(id));
            hero->level = level;
            hero->isSelected = true;
            hero->isLeader = team.size() == 2;
            hero->indexPosition = int32_t(team.size() - 1);
        }
        player.SetHeroSlots(int32_t(team.size()));
        player.SaveHeroFragments(team);
        for (auto tower : AllOf<TowerTrialChallengeModeType>())
            player.SetHeroesIdOnChallenge(ids, ChallengeType::TowerTrial, int32_t(tower));
        player.SetHeroesIdOnChallenge(ids, ChallengeType::Golden, -1);

        auto& data = GameplayDataManager::Instance();
        auto loading = data.LoadConfig({});
        Until([&] { return loading.IsDone(); });
        auto power = data.GetTotalHeroesTeamCombatPowerAsync({});
        Until([&] { return power.IsDone(); });
        return power.await_resume();
    }

    // Gives all heroes equipment that adds `worth` to each hero's power: half of it by attack, which counts four times,
    // and half by health.
    void Dress(float worth)
    {
        auto wear = [&](EquipmentType type, StatType stat, float value)
        {
            player.AddEquipmentData({type, SetEquipmentType::Set1, RarityType::Rare, 5, {stat, value}, {}, {}});
            player.Equipped(player.EquipmentItems().back());
        };
        wear(EquipmentType::Weapon, StatType::AttackDamage, worth / 8);
        wear(EquipmentType::BodyArmour, StatType::HealthPoint, worth / 2);
    }

    void Lead()
    {
        constexpr float NEAR = 3.5f;
        Vec2 way;
        auto& roster = EntitiesManager::Instance();
        if (auto leader = roster.MainHeroModel(); leader && !roster.HasNoEnemies())
        {
            auto distance = [&](auto& foe) { return Distance(foe->position, leader->position); };
            Vec2 nearest = (*std::ranges::min_element(roster.EnemyModels(), {}, distance))->position;
            if (Marks marks(_attention); marks.Count() > 0)
                way = marks.WayOut(nearest);
            else if (Distance(nearest, leader->position) > NEAR)
                way = (nearest - leader->position).Normalized();
        }
        Steer(way);
        Frames(4);
    }

    // Presses the stick again when a change of the floor has released it.
    void Steer(Vec2 way)
    {
        constexpr Vec2 THUMB{300, 260};
        auto* stick = InputManager::Instance().MovementInput();
        if (Input::IsPointerDown() && (way == Vec2{} || (stick && stick->Input() == Vec2{})))
        {
            Input::Push({Input::Event::Type::Up, THUMB});
            Frames();
        }
        if (way == Vec2{})
            return;
        if (!Input::IsPointerDown())
            Input::Push({Input::Event::Type::Down, THUMB});
        Input::Push({Input::Event::Type::Move, THUMB + way * 150});
    }

    Subjects<ChallengesData, HeroesData, InventoryData, SkillTreeData> player;
    Attention _attention;
};

// How many of `teams` random teams win the dungeon.
int WinsIn(const std::string& dungeon, int64_t power, int teams = 10, float worn = 0.2f)
{
    int won = 0;
    for (int dice = 1; dice <= teams; dice++)
    {
        Team team(power, uint64_t(dice), worn);
        DataManager::Transitioned().GoneToDungeonId = dungeon;
        DataManager::Transitioned().IsOnDungeonScrollMode = true;
        won += team.Wins("DungeonMap");
    }
    return won;
}

// The powers that the dungeons' scrolls recommend. For dungeons with a gate on the map, the nearest portal's number
// counts.
std::map<std::string, int64_t> RecommendedPowers()
{
    Play play;
    auto tables = DataManager::Config().LoadAll<DungeonScrollInfoConfig, WorldTeleportPortalConfig>({});
    play.Until([&] { return tables.IsDone(); });
    std::map<std::string, int64_t> powers;
    for (auto [gate, portal] : {std::pair{"1.3", "3_2"}, {"2.3", "5_2"}, {"4.3", "6_2"}})
        powers[gate] = DataManager::Config().Find<WorldTeleportPortalConfig>(portal)->powerRecomment;
    for (auto& scroll : DataManager::Config().Loaded<DungeonScrollInfoConfig>()->items)
        for (auto& row : scroll.dungeonScrollDifficultyConfigItems)
            powers[fmt::format("{}.{}", scroll.dungeonScrollId, int(row.difficultyType))] = row.referencedCombatPower;
    return powers;
}
}

TEST(Dungeons, TheFirstIsForWhoeverTheStorySendsThere)
{
    constexpr int64_t LEAST = 4500;  // the power there of a player who hardly ever improves his heroes
    int64_t recommended = RecommendedPowers().at("1.0");
    EXPECT_LE(recommended, LEAST);
    EXPECT_GE(WinsIn("1.0", LEAST, 5), 4);
    EXPECT_GE(WinsIn("1.0", LEAST, 5, 0.6f), 4) << "what he has found makes up for what his heroes haven't learnt";
    EXPECT_LE(WinsIn("1.0", recommended * 2 / 3, 5), 2);
}

// Checks whether the powers that scrolls recommend are right; start it by hand, because it takes minutes. With the
// recommended power four of five teams should win, with two thirds of it only few. The last column is the power that
// the scroll should recommend. DUNGEON=2 measures only the second dungeon.
TEST(Dungeons, DISABLED_RecommendTheTruth)
{
    constexpr int MOST = 8;
    constexpr double STEP = 1.08;
    fmt::print("| Dungeon | Recommended | Win with two thirds of it | With it | Most win with |\n");
    for (auto& [dungeon, power] : RecommendedPowers())
    {
        if (!dungeon.starts_with(getenv("DUNGEON") ?: ""))
            continue;
        int weak = WinsIn(dungeon, power * 2 / 3), fit = WinsIn(dungeon, power);
        auto truth = double(power);
        if (fit >= MOST)
            while (WinsIn(dungeon, int64_t(truth / STEP)) >= MOST)
                truth /= STEP;
        else
            do
                truth *= STEP;
            while (WinsIn(dungeon, int64_t(truth)) < MOST);
        fmt::print("| {} | {} | {} | {} | {:.0f} |\n", dungeon, power, weak, fit, truth);
        fflush(stdout);
    }
}

// To be started by hand, for it takes minutes: with which power most teams win a floor. TOWER=Agility measures only
// that one.
TEST(Towers, DISABLED_AskForMoreOnEachFloor)
{
    auto& next = DataManager::Transitioned();
    auto doMostWin = [&](double power)
    {
        int won = 0;
        for (uint64_t dice = 1; dice <= 10; dice++)
            won += Team(int64_t(power), dice).Wins("TowerTrialChallengeMap");
        return won >= 6;
    };
    for (auto tower : AllOf<TowerTrialChallengeModeType>())
        if (double power = 3000; ToText(tower).ends_with(getenv("TOWER") ?: ""))
            for (int32_t floor : {0, 4, 9, 14, 19})
            {
                next.GoneToTowerTrialChallengeModeType = tower;
                next.GoneToTowerTrialChallengeFloorIndex = floor;
                while (!doMostWin(power))
                    power *= 1.1;
                fmt::print("| {} | {} | {:.0f} |\n", ToText(tower), floor, power);
                fflush(stdout);
            }
}

TEST(Towers, BeginEasilyAndEndHighUp)
{
    auto& next = DataManager::Transitioned();
    next.GoneToTowerTrialChallengeModeType = TowerTrialChallengeModeType::TowerOfTrials;
    next.GoneToTowerTrialChallengeFloorIndex = 0;
    EXPECT_TRUE(Team(5000, 1).Wins("TowerTrialChallengeMap"));
    next.GoneToTowerTrialChallengeFloorIndex = 9;
    EXPECT_FALSE(Team(12000, 1).Wins("TowerTrialChallengeMap"));
}

TEST(Mimic, CanBeHitInTime)
{
    DataManager::Transitioned().GoneToGoldenChallengeStageIndex = 0;
    EXPECT_TRUE(Team(5000, 1).Wins("GoldenChallengeMap"));
}
