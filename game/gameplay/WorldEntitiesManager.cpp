/*
 * Brings back what has fallen in the valley. The handlers for heroes, enemies and objects start a
 * timer through After, whose callback puts the fallen one back. Timers go by the entity's id,
 * which lets RespawnBossInstantly find and shorten the wait of a boss listed in _fallenBosses. A
 * rest doesn't wait for the timers: it heals the living heroes and brings the fallen ones back
 * itself.
 */
#include "game/gameplay/WorldEntitiesManager.h"

#include "game/core/Listen.h"
#include "game/core/PoolManager.h"
#include "game/core/TickManager.h"
#include "game/entities/BossEntity.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/TeamMessages.h"

namespace
{
constexpr float SOON = 20;  // seconds: time to take a breath
}

void WorldEntitiesManager::OnCreated()
{
    Listen<ChangeRestStateMessage>(*this,
                                   [this](auto& message)
                                   {
                                       if (message.IsInRestStation)
                                           HandleHeroesMoveIntoBase().Forget();
                                   });
}

std::shared_ptr<TickTimer> WorldEntitiesManager::After(float delay, const EntityModel& fallen,
                                                       std::function<void()> comesBack) const
{
    // A delay of 30 seconds at a respawnSpeed of 2 takes 15. The speed must not be 0.
    return TickManager::Instance().AddOwnedTimer(fallen.entityUId, delay / respawnSpeed, std::move(comesBack));
}

// Heroes

void WorldEntitiesManager::HandleHeroDied(const std::shared_ptr<HeroModel>& fallen)
{
    LoseHero(fallen);
    // Asked after the loss, so that it tells whether anybody is left. Without a living hero there
    // is no tomb and no timer.
    if (!Heroes().empty())
        CreateHeroTomb(*fallen, After(fallen->respawnDelay, *fallen, [this, fallen] { RespawnHero(fallen); }));
}

// Does nothing if the hero is already back, or if the team has gone away or rests: then he returns with its next rest.
void WorldEntitiesManager::RespawnHero(const std::shared_ptr<HeroModel>& fallen)
{
    if (std::ranges::find(_diedHeroModels, fallen) != _diedHeroModels.end() && !MainHeroModel()->IsResting())
        BringBack(fallen, Among(AlliesOf(*fallen))).Forget();
}

Task<> WorldEntitiesManager::HandleHeroesMoveIntoBase()
{
    for (auto* hero : Heroes())
    {
        hero->Hero().statusEffects.EndNegative();  // whoever went on burning would not be well for long
        hero->Hero().RestoreHp();
    }
    // Empties the list before the first wait. A respawn timer that ends meanwhile no longer finds
    // its hero there, so he isn't brought back twice.
    auto fallen = std::exchange(_diedHeroModels, {});
    for (auto& hero : fallen)
        if (auto leader = MainHeroModel())
        {
            // Who leads again comes back beside the others: the view goes to him, and the village is large.
            Vec2 place = leader->position;
            if (!IsMarkedAsLeader(*hero))
                place = MapManager::Instance().GetRestRandomHeroMoveToPosition(place);
            co_await BringBack(hero, place);
        }
}

// Enemies

void WorldEntitiesManager::HandleEnemyDied(const std::shared_ptr<EnemyModel>& fallen)
{
    EntitiesManager::HandleEnemyDied(fallen);
    if (!fallen->spawn.markRespawnable)
        return;
    if (fallen->GetEntityType() == EntityType::Boss)
        _fallenBosses.push_back(fallen);
    // Bosses and common enemies share this path; the list above serves to find a waiting boss by
    // his id.
    ComeBackLater(fallen->respawnDelay, fallen);
}

void WorldEntitiesManager::ComeBackLater(float delay, const std::shared_ptr<EnemyModel>& fallen)
{
    After(delay, *fallen,
          [this, fallen]
          {
              auto& map = MapManager::Instance();
              // While the place is to be left in peace or a boss is being fought, the return is
              // put off by another 20 seconds, as often as needed, and a boss stays in the list.
              // Visual bosses skip this test.
              if (!Constant::IsVisualBoss(fallen->entityId) &&
                  (map.IsLeftInPeace(fallen->originalPosition) || BossEntity::IsOneFought()))
                  return ComeBackLater(SOON, fallen);
              // Comes before the next check, so a boss who can't return to his place is no longer
              // listed as waiting either.
              std::erase(_fallenBosses, fallen);
              if (!map.CanEnemyComeBackTo(fallen->originalPosition))
                  return;
              EnemySpawn again = fallen->spawn;
              again.isImmortal = false;
              CreateEnemyAsync(std::move(again), Life()).Forget();
          });
}

Vec2 WorldEntitiesManager::RespawnBossInstantly(const std::string& bossId)
{
    auto found = std::ranges::find(_fallenBosses, bossId, [](auto& fallen) { return fallen->entityId; });
    if (found == _fallenBosses.end())
        return {};
    // Copies the pointer, because the callback erases the boss from the list and would leave the
    // iterator invalid.
    auto boss = *found;
    auto leader = MainHeroModel();
    if (leader && Distance(leader->position, boss->originalPosition) < boss->spawn.court)
    {
        // The old timer must go before a new one starts under the same id, or both could bring him
        // back. With a court of 10, a leader 6 units away leads here and one 12 units away to the
        // other branch.
        TickManager::Instance().Cancel(boss->entityUId);
        ComeBackLater(SOON, boss);  // his victors may open his chest first
    }
    else
        TickManager::Instance().InstantlyDone(boss->entityUId);
    return boss->originalPosition;
}

// Trees and crystals. What doesn't grow again leaves its stump for good.

void WorldEntitiesManager::HandleObjectDestroyed(const std::shared_ptr<ObjectModel>& felled)
{
    UseRef<SceneObject> relic =
        PoolManager::Take(Constant::GetObjectRelicId(felled->entityId), felled->originalPosition);
    // The relic is put down in either case; only its removal depends on this mark. The callback
    // tests the relic first, since it may be gone by then.
    if (felled->markRespawnable)
        After(felled->respawnDelay, *felled,
              [this, felled, relic]
              {
                  if (relic)
                      PoolManager::Remove(*relic);
                  CreateObjectAsync(felled->entityId, felled->objectType, felled->originalPosition, true, Life())
                      .Forget();
              });
}
