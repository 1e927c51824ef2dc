#pragma once

#include "game/core/Singleton.h"

// The roster of all who stand on a scene's battlefield. Each mode has its own.
class EntitiesManager : public SceneSingleton<EntitiesManager>
{
public:
    virtual Transform* MainHeroTransform() const = 0;  // none while no leader lives
};
