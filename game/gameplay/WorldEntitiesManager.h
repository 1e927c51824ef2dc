#pragma once

#include "game/core/Messenger.h"
#include "game/entities/EntitiesManager.h"

// The valley's roster, where nothing is gone for good. Heroes come back to their team; enemies, trees and crystals come
// back to where they stood.
class WorldEntitiesManager : public EntitiesManager
{
public:
    static WorldEntitiesManager& Instance() { return dynamic_cast<WorldEntitiesManager&>(EntitiesManager::Instance()); }

    float respawnSpeed = 1;  // divides all respawn times; more than 1 on test fields

    void HandleHeroDied(const std::shared_ptr<HeroModel>& fallen) override;
    void HandleEnemyDied(const std::shared_ptr<EnemyModel>& fallen) override;
    void HandleObjectDestroyed(const std::shared_ptr<ObjectModel>& felled) override;
    Vec2 RespawnBossInstantly(const std::string& bossId) override;

    // Heals the living heroes and brings back the fallen.
    Task<> HandleHeroesMoveIntoBase();

    FIELDS_OF(EntitiesManager, respawnSpeed)

protected:
    void OnCreated() override;

private:
    std::shared_ptr<TickTimer> After(float delay, const EntityModel& fallen, std::function<void()> comesBack) const;
    void ComeBackLater(float delay, const std::shared_ptr<EnemyModel>& fallen);
    void RespawnHero(const std::shared_ptr<HeroModel>& fallen);

    std::vector<std::shared_ptr<EnemyModel>> _fallenBosses;  // who wait to respawn
};
