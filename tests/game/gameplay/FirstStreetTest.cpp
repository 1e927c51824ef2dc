#include "engine/base/Random.h"

#include "tests/game/Roads.h"
#include "tests/game/gameplay/TeamPlay.h"

// Before the statue shines, nobody rests. A beginner who fights all who live between the boat and the village, and half
// of the time runs about instead of striking, must come there with strength for the wraiths.
TEST(FirstStreet, ABeginnerMayFightEverybodyThere)
{
    for (uint64_t seed = 1; seed <= 3; seed++)
    {
        TeamPlay play("WorldMap", 1);
        Random::Seed(seed);
        auto hero = EntitiesManager::Instance().MainHeroModel();
        std::vector<std::shared_ptr<EnemyModel>> foes;
        for (auto& foe : EntitiesManager::Instance().EnemyModels())
            if (Roads::IsOpen(foe->position))
                foes.push_back(foe);
        EXPECT_GT(foes.size(), 8u);
        double end = Time::ScaledNow() + 300;
        while (!foes.empty() && !hero->IsDead() && Time::ScaledNow() < end)
        {
            auto near = std::ranges::min(foes, {}, [&](auto& foe) { return Distance(foe->position, hero->position); });
            Vec2 way = near->position - hero->position;
            play.Steer(std::atan2(way.y, way.x) * 57.3f + Random::Range(-60.0f, 60.0f), Random::Range(0.3f, 1.2f));
            if (way.Length() < 1.6f)
                play.Release(Random::Range(0.3f, 1.5f));
            std::erase_if(foes, [](auto& foe) { return foe->IsDead(); });
        }
        EXPECT_TRUE(foes.empty()) << seed;
        EXPECT_GT(hero->CurrentHp() / hero->MaxHp(), 0.4f) << seed;
    }
}
