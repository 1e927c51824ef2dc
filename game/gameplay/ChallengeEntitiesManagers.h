#pragma once

#include "game/core/Messenger.h"
#include "game/entities/EntitiesManager.h"

struct EnemyDiedMessage;

// The rosters of the other modes. Who falls there stays where he fell until somebody revives him.

using TutorialEntitiesManager = EntitiesManager;

// Points to those who are left when a floor is nearly won.
class DungeonEntitiesManager : public EntitiesManager
{
public:
    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;
};

// These teams are put together for the occasion: whoever comes first leads.
class GoldenChallengeEntitiesManager : public EntitiesManager
{
protected:
    bool IsMarkedAsLeader(const HeroModel&) const override { return false; }
};

using TowerTrialChallengeEntitiesManager = GoldenChallengeEntitiesManager;
