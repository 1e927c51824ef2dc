#include "game/gameplay/WorldGameplayFlowProcessor.h"

#include "game/core/GameManager.h"
#include "game/core/TimeManager.h"
#include "game/player/GiftCodeManager.h"
#include "game/player/LocalDataManager.h"
#include "game/quests/QuestManager.h"

void WorldGameplayFlowProcessor::OnCreated()
{
    _gameStateChangedMessageRegistry =
        Messenger::Subscribe<GameStateChangedMessage>([this](auto& message) { OnGameStateChanged(message); });
}

void WorldGameplayFlowProcessor::OnGameStateChanged(const GameStateChangedMessage& message)
{
    if (message.GameStateEventType != GameStateEventType::DataLoaded)
        return;
    GameManager::Instance().SetGameMomentType(GameMomentType::StartGame);
    Singleton::Of<QuestManager>().HandleDataLoaded();
    TimeManager::Instance().HandleDataLoaded();
    DataManager::Local().ResetResourceUnlockBase();
    Singleton::Of<GiftCodeManager>().ClaimAgain().Forget();
}
