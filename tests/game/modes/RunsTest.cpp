#include "game/core/ChallengeType.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/WalletData.h"
#include "game/ui/InputManager.h"

#include "tests/game/Marks.h"
#include "tests/game/screens/Village.h"

// A player who does no more than to lead the team to the nearest enemy and out of a boss's marks, and let it fight.
// With a team of the strength that a trial asks for he wins, with a much weaker one he loses.
namespace
{
struct RunsTest : Village
{
    Subjects<ChallengesData, HeroesData, WalletData> player;

    RunsTest() : Village({Hero("1001", 1, 0)}) { player.SetPlayerLevel(12); }

    bool Wins(const char* scene, int32_t heroLevel)
    {
        SharedList<UserHeroFragmentData> team;
        std::vector<std::string> ids;
        for (const char* id : {"1001", "1008", "1004", "1005", "1014", "1011"})
        {
            team.push_back(Hero(id, heroLevel, int32_t(team.size())));
            ids.push_back(id);
        }
        team.front()->isLeader = true;
        player.SaveHeroFragments(team);
        player.SetHeroesIdOnChallenge(ids, ChallengeType::TowerTrial, 0);
        player.SetHeroesIdOnChallenge(ids, ChallengeType::Golden, -1);
        LoadScene(scene);
        EXPECT_TRUE(Until([] { return EntitiesManager::Existing() && !EntitiesManager::Instance().HasNoEnemies(); }));
        for (int steps = 0; steps < 1200 && !GameManager::Instance().IsGameOver(); steps++)
            Lead();
        EXPECT_TRUE(GameManager::Instance().IsGameOver()) << "it does not end";
        return GameManager::Instance().GetGameMomentType() == GameMomentType::WonGame;
    }

private:
    void Lead()
    {
        constexpr Vec2 THUMB{300, 260};
        constexpr float NEAR = 3.5f;
        Vec2 way;
        if (auto* leader = EntitiesManager::Instance().MainHeroTransform())
        {
            auto& enemies = EntitiesManager::Instance().EnemyModels();
            auto wayTo = [&](auto& enemy) { return enemy->position - leader->Position(); };
            auto nearest = std::ranges::min_element(enemies, {}, [&](auto& enemy) { return wayTo(enemy).Length(); });
            if (nearest != enemies.end() && wayTo(*nearest).Length() > NEAR)
                way = wayTo(*nearest).Normalized();
            if (Marks marks(&_attention); marks.Count() > 0 && nearest != enemies.end())
                way = marks.WayOut((*nearest)->position);
        }
        // The stick lets go of the thumb between two floors.
        auto* stick = InputManager::Instance().MovementInput();
        if (Input::IsPointerDown() && (way == Vec2{} || (stick && stick->Input() == Vec2{})))
        {
            Input::Push({Input::Event::Type::Up, THUMB});
            Frames();
        }
        if (way != Vec2{})
        {
            if (!Input::IsPointerDown())
                Input::Push({Input::Event::Type::Down, THUMB});
            Input::Push({Input::Event::Type::Move, THUMB + way * 150});
        }
        Frames(15);
    }

    Attention _attention;
};
}

TEST_F(RunsTest, ADungeonAsksForTheStrengthItNames)
{
    DataManager::Transitioned().GoneToDungeonId = "1.0";
    DataManager::Transitioned().IsOnDungeonScrollMode = true;
    EXPECT_TRUE(Wins("DungeonMap", 17));
    EXPECT_FALSE(Wins("DungeonMap", 8));
}

TEST_F(RunsTest, ATowerBeginsEasilyAndEndsHighUp)
{
    DataManager::Transitioned().GoneToTowerTrialChallengeModeType = TowerTrialChallengeModeType::TowerOfTrials;
    DataManager::Transitioned().GoneToTowerTrialChallengeFloorIndex = 0;
    EXPECT_TRUE(Wins("TowerTrialChallengeMap", 12));
    DataManager::Transitioned().GoneToTowerTrialChallengeFloorIndex = 9;
    EXPECT_FALSE(Wins("TowerTrialChallengeMap", 20));
}

TEST_F(RunsTest, TheMimicCanBeHitInTime)
{
    DataManager::Transitioned().GoneToGoldenChallengeStageIndex = 0;
    EXPECT_TRUE(Wins("GoldenChallengeMap", 12));
}
