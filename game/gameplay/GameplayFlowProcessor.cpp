#include "game/gameplay/GameplayFlowProcessor.h"

#include "game/core/GameActionMessages.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/entities/EnemyMessages.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/ProximityManager.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/GameResourceManager.h"
#include "game/gameplay/GateMessages.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/quests/QuestManager.h"

bool BaseGameplayFlowProcessor::KindCreated()
{
    Listen(*this, &BaseGameplayFlowProcessor::OnHeroDied);
    Listen(*this, &BaseGameplayFlowProcessor::OnEnemyDied);
    Listen(*this, &BaseGameplayFlowProcessor::OnObjectDestroyed);
    Listen(*this, &BaseGameplayFlowProcessor::OnGameStateChanged);
    Listen(*this, &BaseGameplayFlowProcessor::OnGateEventTriggered);
    Listen(*this, &BaseGameplayFlowProcessor::OnGameActionNotified);
    Listen(*this, &BaseGameplayFlowProcessor::OnHeroesControllingStatusUpdated);
    return true;
}

void BaseGameplayFlowProcessor::OnHeroDied(const HeroDiedMessage& message)
{
    auto result = EntitiesManager::Instance().HandleHeroDied(message, Life());
    NavigationManager::Instance().HandleHeroDied();
    CameraManager::Instance().HandleHeroDied();
    ProximityManager::Instance().HandleHeroDied();
    HeroesControlManager::Instance().HandleHeroDied();
    if (result == PlayResult::LostGame)
        HandleGameLost();
}

void BaseGameplayFlowProcessor::OnEnemyDied(const EnemyDiedMessage& message)
{
    EntitiesManager::Instance().HandleEnemyDied(message, Life());
    MapManager::Instance().HandleEnemyDied(message, Life());

    auto& enemy = static_cast<const EnemyModel&>(*message.EnemyModel);
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::KillEnemy, enemy.entityId, 1});
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::Hunt, enemy.entityId, 1});
    if (enemy.IsElite())
        Messenger::Publish(GameActionNotifiedMessage{GameActionType::HuntElite, enemy.entityId, 1});
    GameResourceManager::Instance().HandleEnemyDied(message, Life());  // the story may delay this reward
}

void BaseGameplayFlowProcessor::OnObjectDestroyed(const ObjectDestroyedMessage& message)
{
    EntitiesManager::Instance().HandleObjectDestroyed(message, Life());
    GameResourceManager::Instance().HandleObjectDestroyed(message, Life());
}

void BaseGameplayFlowProcessor::OnGameStateChanged(const GameStateChangedMessage& message)
{
    auto& control = HeroesControlManager::Instance();
    switch (message.GameStateEventType)
    {
    case GameStateEventType::DataLoaded:
        GameManager::Instance().SetGameMomentType(GameMomentType::StartGame);
        CameraManager::Instance().HandleDataLoaded(control.HeroesGroupCenterHolder());
        MapManager::Instance().HandleDataLoaded(Life());
        InitQuestOnHandleDataLoaded();
        break;
    case GameStateEventType::HeroSpawned:
        control.HandleHeroesSpawned();
        NavigationManager::Instance().HandleHeroesSpawned();
        ProximityManager::Instance().HandleHeroesSpawned();
        CameraManager::Instance().HandleHeroesSpawned();
        break;
    case GameStateEventType::GameFlowStopped:
        control.HandleGameFlowStopped();
        break;
    default:
        break;
    }
}

void BaseGameplayFlowProcessor::OnGateEventTriggered(const GateEventTriggeredMessage& message)
{
    MapManager::Instance().HandleGateEventTriggered(message);
}

void BaseGameplayFlowProcessor::OnGameActionNotified(const GameActionNotifiedMessage& message)
{
    Singleton::Of<QuestManager>().HandleQuestChanged(message);
}

void BaseGameplayFlowProcessor::OnHeroesControllingStatusUpdated(const HeroesControllingStatusUpdatedMessage& message)
{
    CameraManager::Instance().HandleHeroesControllingStatusUpdated(message.HeroesControllingType);
}

void BaseGameplayFlowProcessor::HandleGameLost()
{
    GameManager::Instance().SetGameMomentType(GameMomentType::LostGame);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::GameLost});
}

void BaseGameplayFlowProcessor::InitQuestOnHandleDataLoaded()
{
    Singleton::Of<QuestManager>().HandleDataLoaded();
}
