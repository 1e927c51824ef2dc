#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/InputManager.h"
#include "game/core/SceneManager.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/ui/WindowNavigator.h"

#include "tests/Play.h"

namespace
{
struct RunsBase : testing::Test, Play
{
    LocalDataManager& player = DataManager::Local();
    TransitionedData& next = DataManager::Transitioned();

    RunsBase()
    {
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
        SharedList<UserHeroFragmentData> heroes;
        for (int id : {1001, 1005, 1008, 1011, 1014})
        {
            auto hero = std::make_shared<UserHeroFragmentData>(std::to_string(id));
            hero->level = 16;
            hero->isSelected = true;
            heroes.push_back(hero);
        }
        heroes[0]->isLeader = true;
        player.SaveHeroFragments(heroes);
        player.SetPlayerLevel(13);
    }
    // Holds the stick towards the nearest enemy and lets go when the team is there, as players do.
    void Fight()
    {
        auto& entities = EntitiesManager::Instance();
        constexpr Vec2 thumb{300, 260};
        Vec2 way;
        if (auto* leader = entities.MainHeroTransform())
        {
            float nearest = 1000;
            for (auto& enemy : entities.EnemyModels())
                if (float distance = Distance(enemy->position, leader->Position()); distance < nearest)
                {
                    nearest = distance;
                    way = distance > 3.5f ? (enemy->position - leader->Position()) / distance : Vec2{};
                }
        }
        if (way == Vec2{})
            Input::Push({Input::Event::Type::Up, thumb});
        else
        {
            if (auto* stick = InputManager::Instance().MovementInput(); stick && Input::IsPointerDown() && stick->Input() == Vec2{})
            {
                Input::Push({Input::Event::Type::Up, thumb});
                Frames();
            }
            if (!Input::IsPointerDown())
                Input::Push({Input::Event::Type::Down, thumb});
            Input::Push({Input::Event::Type::Move, thumb + way * 150});
        }
        Frames(15);
    }
    void Shot(const std::string& name) { SavePicture("/tmp/trials-" + name + ".png"); }
};
}


std::string Env(const char* name, const char* other) { auto* v = getenv(name); return v ? v : other; }
struct Runs : RunsBase
{
    void Run(const std::string& scene, const std::string& name)
    {
        int level = std::stoi(Env("LEVEL", "18"));
        SharedList<UserHeroFragmentData> heroes;
        std::vector<std::string> ids;
        std::string team = Env("TEAM", "1001,1005,1008,1011,1014");
        for (auto id : Split(team, ','))
        {
            auto hero = std::make_shared<UserHeroFragmentData>(std::string(id));
            hero->level = level; hero->isSelected = true; hero->isLeader = heroes.empty();
            heroes.push_back(hero); ids.push_back(std::string(id));
        }
        player.SaveHeroFragments(heroes);
        player.SetHeroesIdOnChallenge(ids, ChallengeType::TowerTrial, int(next.GoneToTowerTrialChallengeModeType));
        player.SetHeroesIdOnChallenge(ids, ChallengeType::Golden, 0);
        std::string floors;
        double begin = 0;
        auto log = Messenger::Subscribe<GameStateChangedMessage>([&](auto& m) {
            if (m.GameStateEventType == GameStateEventType::DungeonPreviousFloorCompleted)
                floors += fmt::format(" {:.0f}s/{}", Time::UnscaledNow(), EntitiesManager::Instance().Heroes().size()); });
        LoadScene(scene);
        Until([] { return GameplayDataManager::Instance().IsDataLoaded() && !EntitiesManager::Instance().HasNoEnemies(); });
        auto power = GameplayDataManager::Instance().GetTotalHeroesTeamCombatPowerAsync({});
        Until([&] { return power.IsDone(); });
        for (int i = 1; i <= 1200 && !GameManager::Instance().IsGameOver(); i++)
            Fight();
        double left = 0, whole = 0;
        for (auto* h : EntitiesManager::Instance().Heroes()) left += h->Model().CurrentHp();
        for (auto& e : EntitiesManager::Instance().EnemyModels()) whole += e->CurrentHp();
        printf("%s %s level %d power %ld: %s after %.0f s,%s, %zu heroes %.0f hp, enemies %zu %.0f\n", name.c_str(), Env("TEAM","").c_str(), level, long(power.await_resume()),
            GameManager::Instance().GetGameMomentType() == GameMomentType::WonGame ? "WON" : "lost", Time::UnscaledNow() - begin, floors.c_str(), EntitiesManager::Instance().Heroes().size(), left, EntitiesManager::Instance().EnemyModels().size(), whole);
        if (!GameManager::Instance().IsGameOver())
        {
            for (auto* h : EntitiesManager::Instance().Heroes()) printf("after %s at %.1f,%.1f state %d; ", h->Model().entityId.c_str(), h->Model().position.x, h->Model().position.y, int(h->Model().State()));
            for (auto& e : EntitiesManager::Instance().EnemyModels()) printf("enemy %s at %.1f,%.1f", e->entityId.c_str(), e->position.x, e->position.y);
            printf("\n");
            Shot("stuck");
        }
        TakeErrors();
    }
};
TEST_F(Runs, Dungeon)
{
    next.GoneToDungeonId = Env("DUNGEON", "1.0");
    next.IsOnDungeonScrollMode = true;
    Run("DungeonMap", next.GoneToDungeonId);
}
TEST_F(Runs, Tower)
{
    next.GoneToTowerTrialChallengeModeType = TowerTrialChallengeModeType(std::stoi(Env("TOWER", "0")));
    next.GoneToTowerTrialChallengeFloorIndex = std::stoi(Env("FLOOR", "0"));
    Run("TowerTrialChallengeMap", fmt::format("tower {} floor {}", Env("TOWER", "0"), Env("FLOOR", "0")));
}
TEST_F(Runs, Golden)
{
    next.GoneToGoldenChallengeStageIndex = std::stoi(Env("STAGE", "0"));
    Run("GoldenChallengeMap", "mimic " + Env("STAGE", "0"));
}
