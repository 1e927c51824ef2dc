#include "game/gameplay/WorldEntitiesManager.h"

#include "game/core/PoolManager.h"
#include "game/core/TickManager.h"
#include "game/entities/BossEntity.h"
#include "game/entities/EnemyMessages.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/MapManager.h"

namespace
{
constexpr float SOON = 20;  // seconds: time to take a breath
}

std::shared_ptr<TickTimer> WorldEntitiesManager::After(float delay, const EntityModel& fallen,
                                                       std::function<void()> comesBack) const
{
    return TickManager::Instance().AddOwnedTimer(fallen.entityUId, delay / respawnSpeed, std::move(comesBack));
}

// Heroes

PlayResult WorldEntitiesManager::HandleHeroDied(const HeroDiedMessage& message, CancelToken token)
{
    auto fallen = std::static_pointer_cast<CharacterModel>(message.HeroModel);
    auto result = LoseHero(fallen);
    if (result == PlayResult::None)
        CreateHeroTomb(*fallen,
                       After(message.RespawnDelay, *fallen, [this, fallen, token] { RespawnHero(fallen, token); }));
    return result;
}

// Does nothing if the hero is already back, or if the team has gone away or rests: then he returns with its next rest.
void WorldEntitiesManager::RespawnHero(const std::shared_ptr<CharacterModel>& fallen, CancelToken token)
{
    if (std::ranges::find(_diedHeroModels, fallen) != _diedHeroModels.end() && !MainHeroModel()->IsResting())
        BringBack(fallen, Among(AlliesOf(*fallen)), std::move(token)).Forget();
}

Task<> WorldEntitiesManager::HandleHeroesMoveIntoBase(CancelToken token)
{
    for (auto* hero : Heroes())
        hero->Hero().RestoreHp();
    auto fallen = std::exchange(_diedHeroModels, {});
    for (auto& hero : fallen)
        if (auto leader = MainHeroModel())
            co_await BringBack(hero, MapManager::Instance().GetRestRandomHeroMoveToPosition(leader->position), token);
}

// Enemies

void WorldEntitiesManager::HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token)
{
    EntitiesManager::HandleEnemyDied(message, token);
    auto fallen = std::static_pointer_cast<EnemyModel>(message.EnemyModel);
    if (!fallen->spawn.markRespawnable)
        return;
    _fallenEnemies.push_back(fallen);
    ComeBackLater(message.RespawnDelay, fallen, std::move(token));
}

void WorldEntitiesManager::ComeBackLater(float delay, const std::shared_ptr<EnemyModel>& fallen, CancelToken token)
{
    After(delay, *fallen,
          [this, fallen, token]
          {
              auto& map = MapManager::Instance();
              if (!Constant::IsVisualBoss(fallen->entityId) &&
                  (map.IsLeftInPeace(fallen->originalPosition) || BossEntity::IsOneFought()))
                  return ComeBackLater(SOON, fallen, token);
              std::erase(_fallenEnemies, fallen);
              if (!map.CanEnemyComeBackTo(fallen->originalPosition))
                  return;
              EnemySpawn again = fallen->spawn;
              again.isImmortal = false;
              CreateEnemyAsync(std::move(again), token).Forget();
          });
}

Vec2 WorldEntitiesManager::RespawnBossInstantly(const std::string& bossId)
{
    auto found = std::ranges::find(_fallenEnemies, bossId, [](auto& fallen) { return fallen->entityId; });
    if (found == _fallenEnemies.end() || !Constant::IsVisualBoss(bossId))
        return {};
    auto boss = *found;
    TickManager::Instance().InstantlyDone(boss->entityUId);
    return boss->originalPosition;
}

void WorldEntitiesManager::ComeBackSoon(const std::function<bool(const EnemyModel&)>& isWanted)
{
    for (auto& fallen : _fallenEnemies)
        if (isWanted(*fallen))
            TickManager::Instance().Hasten(fallen->entityUId, SOON);
}

// Trees and crystals. What doesn't grow again leaves its stump for good.

void WorldEntitiesManager::HandleObjectDestroyed(const ObjectDestroyedMessage& message, CancelToken token)
{
    auto felled = std::static_pointer_cast<ObjectModel>(message.ObjectModel);
    UseRef<SceneObject> relic =
        PoolManager::Take(Constant::GetObjectRelicId(felled->entityId), felled->originalPosition);
    if (felled->markRespawnable)
        After(
            message.RespawnDelay, *felled,
            [this, felled, relic, token]
            {
                if (relic)
                    PoolManager::Remove(*relic);
                CreateObjectAsync(felled->entityId, felled->objectType, felled->originalPosition, true, token).Forget();
            });
}
