#pragma once

#include "game/gameplay/EntitiesManager.h"

// The valley's roster: nobody dies there for good.
class WorldEntitiesManager : public EntitiesManager
{
public:
    static WorldEntitiesManager& Instance() { return static_cast<WorldEntitiesManager&>(EntitiesManager::Instance()); }

    Task<> HandleHeroesMoveIntoBase(CancelToken token);
    void HandleOutBasePortalGateTriggered() { ForgetTheFallen(); }
    void HandleInBasePortalGateTriggered() { ForgetTheFallen(); }
    void HandleTeleportationSelected() { ForgetTheFallen(); }

private:
    void ForgetTheFallen() { _diedHeroModels.clear(); }
};
