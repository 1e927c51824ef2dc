/*
 * Plays a fixed list of boss fights in the arena and prints one line about how each of them ended.
 * It has no expectations of its own, so it measures the balance instead of passing judgement on
 * it. For each meeting and seed the player's progress is set first, then the scene is loaded, worn
 * items are imitated by bonuses, and the arena begins. The fight runs until one side is gone or
 * the limit of 240 is reached. Environment variables narrow or change the series.
 */
#include "engine/base/Random.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/Arena.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/gameplay/WorldEntitiesManager.h"
#include "game/player/LocalDataManager.h"


#include "tests/Play.h"

namespace
{
struct Meeting
{
    const char* boss;
    int level, playerLevel, heroLevel, owned;
    float items;  // worn at that time, of that level
    std::vector<std::string> team;
};
const std::vector<std::string> FOUR{"1001", "1007", "1005", "1004"}, FIVE{"1001", "1007", "1005", "1004", "1008"},
    LATER{"1001", "1007", "1005", "1004", "1014"}, SIX{"1001", "1007", "1005", "1004", "1014", "1008"};
const Meeting MEETINGS[] = {
    {"3001", 9, 8, 8, 8, 3, FOUR},     {"3005", 11, 10, 10, 10, 5, FIVE},  {"3008", 12, 12, 12, 12, 7, FIVE},
    {"3006", 14, 13, 13, 14, 8, FIVE}, {"3009", 18, 17, 17, 17, 9, LATER}, {"3004", 22, 20, 20, 20, 9, LATER},
    {"3010", 27, 23, 22, 21, 9, SIX},  {"3012", 32, 25, 23, 22, 9, SIX},   {"3022", 37, 28, 25, 23, 9, SIX},
    {"3013", 42, 31, 27, 24, 9, SIX},  {"3011", 42, 33, 28, 24, 9, SIX},   {"3002", 46, 33, 28, 24, 9, SIX},
    {"3003", 50, 35, 29, 25, 9, SIX},  {"3015", 3, 12, 12, 12, 7, FIVE}};
}

TEST(BossMeasure, All)
{
    // ONLY is searched for the boss id, not the other way round, so it may list several bosses,
    // such as "3001,3005".
    std::string only = std::getenv("ONLY") ? std::getenv("ONLY") : "";
    int times = std::getenv("TIMES") ? std::atoi(std::getenv("TIMES")) : 3;
    for (auto& m : MEETINGS)
        for (int seed = 1; seed <= times && (only.empty() || only.find(m.boss) != only.npos); seed++)
        {
            Play play;
            auto& player = DataManager::Local();
            for (int i = 0; i < m.owned; i++)
            {
                // The 25th hero is 1027 and not 1025, so whoever owns 25 has 1001 to 1024 and
                // 1027.
                UserHeroFragmentData hero(std::to_string(i == 24 ? 1027 : 1001 + i));
                player.AddHeroFragmentCount(hero.id, 1, true);
                hero.level = m.heroLevel;
                player.SetHeroFragmentInfo(hero);
            }
            player.SetFirstBranchSkillTreeHighestUnlocked(2 * (m.playerLevel - 1) - 1);
            // Starts at -1 and goes up by one for each listed level that is reached: player level
            // 8 has passed 2, 4 and 7, which gives 2.
            int second = -1;
            for (int level : {2, 4, 7, 10, 13, 17, 21, 25, 29, 33, 37})
                second += level <= m.playerLevel;
            player.SetSecondBranchSkillTreeHighestUnlocked(second);
            play.LoadScene("ArenaBench");
            play.Until([] { return GameplayDataManager::Instance().IsDataLoaded(); });
            // The integer division rounds the level down to a multiple of five. Boss level 9
            // counts as 5: (2 + 0.45 * 5) * 0.8 * 3 / 2 = 5.1 attack, and nine times as much
            // health.
            float item = (2 + 0.45f * std::min(50, m.level / 5 * 5)) * (m.level < 20 ? 0.8f : 1.0f) * m.items / 2;
            auto& data = GameplayDataManager::Instance();
            data.AddOtherBuffTargetStatItem({BuffTargetType::All, {}, {StatType::AttackDamage, item}});
            data.AddOtherBuffTargetStatItem({BuffTargetType::All, {}, {StatType::HealthPoint, 9 * item}});
            auto& arena = play.Get<Arena>();
            arena.heroes = m.team;
            if (std::getenv("NOHEAL"))
                std::ranges::replace(arena.heroes, std::string("1004"), std::string("1003"));
            arena.heroLevel = m.heroLevel;
            arena.enemies = {{m.boss, 1, m.level}};
            arena.radius = 5;
            play.Get<WorldEntitiesManager>().respawnSpeed = 0.01f;
            // Seeded right before the arena begins, so that the runs of one meeting differ by
            // their seed.
            Random::Seed(uint64_t(seed));
            auto begun = arena.Begin();
            play.Until([&] { return begun.IsDone(); });
            auto& roster = EntitiesManager::Instance();
            // The bonus is the share that is added, hence the - 1: MULT=1.5 adds half of the base
            // attack, and without MULT nothing is added.
            float mult = std::getenv("MULT") ? std::atof(std::getenv("MULT")) : 1;
            for (auto& enemy : roster.EnemyModels())
                enemy->BuffStat(StatType::AttackDamage, mult - 1, StatModifyType::BaseMultiply);
            float power = 0, most = 0;
            for (auto* hero : roster.Heroes())
            {
                power += hero->Model().MaxHp() + 4 * hero->Model().GetTotalStatValue(StatType::AttackDamage);
                most += hero->Model().MaxHp();
            }
            double from = Time::ScaledNow();
            // Keeps the last share that was seen, since a dead boss can no longer be asked.
            float bossLeft = 1;
            play.Until(
                [&]
                {
                    for (auto& enemy : roster.EnemyModels())
                        bossLeft = enemy->CurrentHp() / enemy->MaxHp();
                    return roster.HasNoEnemies() || roster.Heroes().empty();
                },
                240);
            float left = 0;
            for (auto* hero : roster.Heroes())
                left += hero->Model().CurrentHp();
            // A fight that reaches the limit is printed as lost, even if heroes are alive. Health
            // is compared with that of the whole team at the start, so the fallen count as zero.
            fmt::print("{} L{} team {}xL{} power {:.0f} seed {}: {} {:.0f} s, alive {}, health {:.0f} %, boss {:.0f} %\n",
                       m.boss, m.level, m.team.size(), m.heroLevel, power, seed,
                       roster.HasNoEnemies() ? "WON" : "lost", Time::ScaledNow() - from, roster.Heroes().size(),
                       100 * left / most, roster.HasNoEnemies() ? 0 : 100 * bossLeft);
            std::fflush(stdout);
        }
}
