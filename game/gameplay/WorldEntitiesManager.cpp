#include "game/gameplay/WorldEntitiesManager.h"

#include "game/entities/HeroEntity.h"
#include "game/gameplay/MapManager.h"

Task<> WorldEntitiesManager::HandleHeroesMoveIntoBase(CancelToken token)
{
    auto fallen = DiedHeroModels();
    for (auto* hero : Heroes())
        hero->Hero().RestoreHp();
    ForgetTheFallen();
    for (auto& hero : fallen)
        if (MainHeroModel())
            co_await CreateHeroAsync(
                hero->entityId, hero->level, MainHeroModel()->GetMovementStrategyType(),
                MapManager::Instance().GetRestRandomHeroMoveToPosition(MainHeroModel()->position), token);
}
