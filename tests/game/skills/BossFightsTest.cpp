#include "game/entities/EntitiesManager.h"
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

// A boss of the story or of a dungeon, and how far a player is who meets him.
struct Fight
{
    const char* boss;
    int32_t level, playerLevel, heroLevel, itemLevel;
    std::vector<std::string> heroes;
};
const Fight FIGHTS[] = {
    {"3001", 9, 8, 8, 5, {"1001", "1007", "1005", "1004"}},
    {"3005", 11, 11, 11, 10, {"1001", "1007", "1005", "1004", "1008"}},
    {"3006", 14, 13, 13, 10, {"1001", "1007", "1005", "1004", "1008"}},
    {"3004", 22, 18, 17, 20, {"1007", "1008", "1005", "1004", "1014"}},
    {"3010", 24, 21, 20, 25, {"1007", "1008", "1015", "1004", "1014", "1023"}},
    {"3012", 27, 23, 21, 30, {"1007", "1008", "1015", "1004", "1014", "1023"}},
    {"3022", 31, 25, 22, 35, {"1007", "1008", "1015", "1017", "1014", "1010"}},
    {"3013", 33, 28, 30, 30, {"1007", "1008", "1015", "1017", "1014", "1010"}},
    {"3002", 35, 30, 31, 30, {"1007", "1008", "1015", "1017", "1014", "1010"}},
    {"3003", 38, 32, 33, 35, {"1007", "1008", "1015", "1017", "1014", "1010"}},
    {"3008", 13, 10, 10, 5, {"1001", "1007", "1005", "1004", "1008"}},
    {"3009", 27, 20, 19, 25, {"1007", "1008", "1015", "1004", "1014", "1023"}},
    {"3011", 36, 30, 31, 30, {"1007", "1008", "1015", "1017", "1014", "1010"}},
};

class BossFight : public Play
{
public:
    explicit BossFight(const Fight& fight)
    {
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
        GrowUp(fight);
        LoadScene("ArenaBench");
        Until([] { return GameplayDataManager::Instance().IsDataLoaded(); });
        auto& arena = Get<Arena>();
        arena.heroes = fight.heroes;
        arena.heroLevel = fight.heroLevel;
        arena.enemies = {{fight.boss, 1, fight.level}};
        arena.radius = 5;
        Get<WorldEntitiesManager>().respawnSpeed = 0.01f;
        auto begun = arena.Begin();
        Until([&] { return begun.IsDone(); });
    }

    // True when the boss falls. Who dodges leads his team out of each mark on the ground, and comes back.
    bool IsWon(bool dodges)
    {
        for (int turns = 0; turns < 3000 && !Roster().HasNoEnemies() && !Roster().Heroes().empty(); turns++)
        {
            Frames(4);
            if (dodges && !Roster().Heroes().empty() && !Roster().HasNoEnemies())
                Lead();
        }
        return Roster().HasNoEnemies();
    }

private:
    static EntitiesManager& Roster() { return EntitiesManager::Instance(); }

    // Half of the items give attack, half health.
    static void GrowUp(const Fight& fight)
    {
        auto& player = DataManager::Local<HeroesData, InventoryData, SkillTreeData>();
        player.SetFirstBranchSkillTreeHighestUnlocked(2 * fight.playerLevel - 3);
        player.SetSecondBranchSkillTreeHighestUnlocked(fight.playerLevel / 4);
        SharedList<UserHeroFragmentData> heroes;
        for (auto& id : fight.heroes)
        {
            heroes.push_back(std::make_shared<UserHeroFragmentData>(id));
            heroes.back()->level = fight.heroLevel;
        }
        player.SaveHeroFragments(heroes);
        float worth = 2 + 0.45f * float(fight.itemLevel);
        for (auto type : {EquipmentType::Weapon, EquipmentType::Offhand, EquipmentType::Ornament, EquipmentType::Helmet,
                          EquipmentType::BodyArmour, EquipmentType::Boots})
        {
            bool isArms = type < EquipmentType::Helmet;
            EquipmentStat stat{isArms ? StatType::AttackDamage : StatType::HealthPoint, isArms ? worth : 9 * worth};
            player.AddEquipmentData({type, SetEquipmentType::Set1, RarityType::Rare, fight.itemLevel, stat, {}, {}});
            player.Equipped(player.EquipmentItems().back());
        }
    }

    void Lead()
    {
        Vec2 team = Roster().MainHeroModel()->position, boss = Roster().EnemyModels().front()->position;
        Marks marks;
        size_t marked = marks.Count();
        if (marked < (_isLeading ? 1u : 2u) && Distance(team, boss) < 5)
        {
            if (std::exchange(_isLeading, false))
                Input::Push({Input::Event::Type::Up, STICK});
            return;
        }
        Vec2 best = marked > 0 ? marks.WayOut(boss) : (boss - team).Normalized();
        if (!std::exchange(_isLeading, true))
        {
            Input::Push({Input::Event::Type::Down, STICK});
            Frames();
        }
        Input::Push({Input::Event::Type::Move, STICK + best * 100});
    }

    bool _isLeading = false;
};
}

TEST(Bosses, AreBeatenByWhoDodgesAndBeatWhoStandsStill)
{
    int lost = 0;
    for (auto& fight : FIGHTS)
    {
        EXPECT_TRUE(BossFight(fight).IsWon(true)) << fight.boss;
        lost += !BossFight(fight).IsWon(false);
    }
    EXPECT_GE(lost, 9);
}
