#pragma once

#include "game/core/Messenger.h"
#include "game/entities/EntitiesManager.h"

// The rosters of the other modes. Heroes who die there stay dead until something revives them.

using TutorialEntitiesManager = EntitiesManager;

// Also points to one of the last enemies when a floor is nearly won.
class DungeonEntitiesManager : public EntitiesManager
{
public:
    void HandleEnemyDied(const std::shared_ptr<EnemyModel>& fallen) override;
};

// The teams of these modes are chosen for the occasion: the hero who comes first leads.
class GoldenChallengeEntitiesManager : public EntitiesManager
{
protected:
    bool IsMarkedAsLeader(const CharacterModel&) const override { return false; }
};

using TowerTrialChallengeEntitiesManager = GoldenChallengeEntitiesManager;
