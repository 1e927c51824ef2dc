#pragma once

#include "game/gameplay/MapManager.h"

// The street's map: brings the player's team there, grown up for one night.
class TutorialMapManager : public MapManager
{
public:
    void HandleDataLoaded(CancelToken token) override { SpawnInitialHeroesAsync(std::move(token)).Forget(); }

protected:
    Task<> SpawnInitialHeroesAsync(CancelToken token) override;
};
