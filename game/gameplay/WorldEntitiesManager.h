#pragma once

#include "game/core/Messenger.h"
#include "game/entities/EntitiesManager.h"

struct EnemyDiedMessage;
struct HeroDiedMessage;
struct ObjectDestroyedMessage;

// The valley's roster: nothing there is gone for good. Heroes come back to their team, enemies, trees and crystals to
// where they stood.
class WorldEntitiesManager : public EntitiesManager
{
public:
    static WorldEntitiesManager& Instance() { return dynamic_cast<WorldEntitiesManager&>(EntitiesManager::Instance()); }

    float respawnSpeed = 1;  // so many times sooner than the tables say: for fields to try out fights on

    PlayResult HandleHeroDied(const HeroDiedMessage& message, CancelToken token) override;
    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;
    void HandleObjectDestroyed(const ObjectDestroyedMessage& message, CancelToken token) override;
    Vec2 RespawnBossInstantly(const std::string& bossId) override;
    void ComeBackSoon(const std::function<bool(const EnemyModel&)>& isWanted);  // those of the fallen

    // A rest heals the living and brings the fallen back.
    Task<> HandleHeroesMoveIntoBase(CancelToken token);

    // The whole team appears anew where the journey ends.
    void HandleOutBasePortalGateTriggered() { _diedHeroModels.clear(); }
    void HandleInBasePortalGateTriggered() { _diedHeroModels.clear(); }
    void HandleTeleportationSelected() { _diedHeroModels.clear(); }

    FIELDS_OF(EntitiesManager, respawnSpeed)

private:
    std::shared_ptr<TickTimer> After(float delay, const EntityModel& fallen, std::function<void()> comesBack) const;
    void ComeBackLater(float delay, const std::shared_ptr<EnemyModel>& fallen, CancelToken token);
    void RespawnHero(const std::shared_ptr<CharacterModel>& fallen, CancelToken token);

    std::vector<std::shared_ptr<EnemyModel>> _fallenEnemies;  // who wait for their time
};
