#pragma once

#include "game/core/Messenger.h"
#include "game/entities/EntitiesManager.h"

struct EnemyDiedMessage;
struct HeroDiedMessage;
struct ObjectDestroyedMessage;

// The valley's roster, where nothing is gone for good. Heroes come back to their team; enemies, trees and crystals come
// back to where they stood.
class WorldEntitiesManager : public EntitiesManager
{
public:
    static WorldEntitiesManager& Instance() { return dynamic_cast<WorldEntitiesManager&>(EntitiesManager::Instance()); }

    float respawnSpeed = 1;  // divides all respawn times; more than 1 on test fields

    PlayResult HandleHeroDied(const HeroDiedMessage& message, CancelToken token) override;
    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;
    void HandleObjectDestroyed(const ObjectDestroyedMessage& message, CancelToken token) override;
    Vec2 RespawnBossInstantly(const std::string& bossId) override;
    void ComeBackSoon(const std::function<bool(const EnemyModel&)>& isWanted);  // matching fallen enemies return soon

    // Heals the living heroes and brings back the fallen.
    Task<> HandleHeroesMoveIntoBase(CancelToken token);

    FIELDS_OF(EntitiesManager, respawnSpeed)

private:
    std::shared_ptr<TickTimer> After(float delay, const EntityModel& fallen, std::function<void()> comesBack) const;
    void ComeBackLater(float delay, const std::shared_ptr<EnemyModel>& fallen, CancelToken token);
    void RespawnHero(const std::shared_ptr<CharacterModel>& fallen, CancelToken token);

    std::vector<std::shared_ptr<EnemyModel>> _fallenEnemies;  // enemies that wait to respawn
};
