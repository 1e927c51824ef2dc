/*
 * Ties the messages of a play scene to the managers that must react. Listeners are registered on
 * creation; from then on a message runs its handler, which calls the managers one after the other.
 * Some handlers publish in turn: an enemy's death becomes game actions, which come back to this
 * class's own listener and go on to the quests. The game moment links the rest: StartGame opens an
 * attempt that can be lost, and the death of the last hero closes it with LostGame.
 */
#include "game/gameplay/GameplayFlowProcessor.h"

#include "game/core/GameActionMessages.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityMessages.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/GameResourceManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/quests/QuestManager.h"

// A mode can't replace this method, but needn't: the pointers name virtual methods, so a call
// through them reaches the mode's own override.
bool BaseGameplayFlowProcessor::KindCreated()
{
    Listen(*this, &BaseGameplayFlowProcessor::OnHeroDied);
    Listen(*this, &BaseGameplayFlowProcessor::OnEnemyDied);
    Listen(*this, &BaseGameplayFlowProcessor::OnObjectDestroyed);
    Listen(*this, &BaseGameplayFlowProcessor::OnGameStateChanged);
    Listen(*this, &BaseGameplayFlowProcessor::OnGameActionNotified);
    Listen(*this, &BaseGameplayFlowProcessor::OnHeroesControllingStatusUpdated);
    return true;
}

void BaseGameplayFlowProcessor::OnHeroDied(const HeroDiedMessage& message)
{
    EntitiesManager::Instance().HandleHeroDied(message.HeroModel);
    HeroesControlManager::Instance().HandleHeroDied();
    // Must come after HandleHeroDied of EntitiesManager, because an empty list is what tells that
    // the dead hero was the last one.
    if (EntitiesManager::Instance().Heroes().empty())
        HandleGameLost();
}

void BaseGameplayFlowProcessor::OnEnemyDied(const EnemyDiedMessage& message)
{
    auto& enemy = *message.EnemyModel;
    EntitiesManager::Instance().HandleEnemyDied(message.EnemyModel);
    GameResourceManager::Instance().HandleEnemyDied(enemy);
    MapManager::Instance().HandleEnemyDied(enemy);
    // An elite enemy counts as three actions, KillEnemy, Hunt and HuntElite, and another enemy as
    // the first two. They go out after the managers above have dealt with the death, so listeners
    // don't act on the state before it.
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::KillEnemy, enemy.entityId, 1});
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::Hunt, enemy.entityId, 1});
    if (enemy.IsElite())
        Messenger::Publish(GameActionNotifiedMessage{GameActionType::HuntElite, enemy.entityId, 1});
}

void BaseGameplayFlowProcessor::OnObjectDestroyed(const ObjectDestroyedMessage& message)
{
    EntitiesManager::Instance().HandleObjectDestroyed(message.ObjectModel);
    GameResourceManager::Instance().HandleObjectDestroyed(*message.ObjectModel);
}

void BaseGameplayFlowProcessor::OnGameStateChanged(const GameStateChangedMessage& message)
{
    auto& control = HeroesControlManager::Instance();
    switch (message.GameStateEventType)
    {
    case GameStateEventType::DataLoaded:
        // GameplayDataManager::IsDataLoaded() is still false while this message is being
        // published, so nothing called from this case may wait for it to be true.
        GameManager::Instance().SetGameMomentType(GameMomentType::StartGame);
        CameraManager::Instance().HandleDataLoaded(control.HeroesGroupCenterHolder());
        MapManager::Instance().HandleDataLoaded();
        InitQuestOnHandleDataLoaded();
        break;
    case GameStateEventType::HeroSpawned:
        // Relies on the new hero being in the list already. In a team that grows one by one, the
        // first makes the size 1 and sets the moment; the second makes it 2 and leaves it alone.
        if (EntitiesManager::Instance().Heroes().size() == 1)  // a new team can be lost, whatever happened before
            GameManager::Instance().SetGameMomentType(GameMomentType::StartGame);
        control.HandleHeroesSpawned();
        CameraManager::Instance().HandleHeroesSpawned();
        break;
    // The team goes on after a defeat, so the moment leaves LostGame; otherwise HandleGameLost
    // could take the next defeat for the old one.
    case GameStateEventType::ReviveMapTriggered:
    case GameStateEventType::GiveUpWorldMapTriggered:
        GameManager::Instance().SetGameMomentType(GameMomentType::StartGame);
        break;
    case GameStateEventType::GameFlowStopped:
        control.HandleGameFlowStopped();
        break;
    // GameLost, published by HandleGameLost, also ends here, so a defeat doesn't set off another
    // reaction in this class.
    default:
        break;
    }
}

void BaseGameplayFlowProcessor::OnGameActionNotified(const GameActionNotifiedMessage& message)
{
    Singleton::Of<QuestManager>().HandleQuestChanged(message);
}

void BaseGameplayFlowProcessor::OnHeroesControllingStatusUpdated(const HeroesControllingStatusUpdatedMessage& message)
{
    CameraManager::Instance().HandleHeroesControllingStatusUpdated(message.HeroesControllingType);
}

// The team may die after its victory, or after its time was up.
void BaseGameplayFlowProcessor::HandleGameLost()
{
    if (GameManager::Instance().IsGameOver())
        return;
    // Set before publishing, so that listeners to GameLost find the new moment.
    GameManager::Instance().SetGameMomentType(GameMomentType::LostGame);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::GameLost});
}

// A step of its own, so that a mode can start its quests differently without replacing the whole
// switch above.
void BaseGameplayFlowProcessor::InitQuestOnHandleDataLoaded()
{
    Singleton::Of<QuestManager>().HandleDataLoaded();
}
