#include "game/gameplay/WorldGameplayFlowProcessor.h"

#include "game/core/GameManager.h"
#include "game/core/TimeManager.h"
#include "game/player/GiftCodeManager.h"
#include "game/player/LocalDataManager.h"
#include "game/quests/QuestManager.h"
#include "game/screens/shop/BattlePassUtil.h"

void WorldGameplayFlowProcessor::OnCreated()
{
    _gameStateChangedMessageRegistry =
        Messenger::Subscribe<GameStateChangedMessage>([this](auto& message) { OnGameStateChanged(message); });
    _gameActionNotifiedMessageRegistry = Messenger::Subscribe<GameActionNotifiedMessage>(
        [](auto& message) { Singleton::Of<QuestManager>().HandleQuestChanged(message); });
}

void WorldGameplayFlowProcessor::OnGameStateChanged(const GameStateChangedMessage& message)
{
    if (message.GameStateEventType != GameStateEventType::DataLoaded)
        return;
    GameManager::Instance().SetGameMomentType(GameMomentType::StartGame);
    Singleton::Of<QuestManager>().HandleDataLoaded();
    TimeManager::Instance().HandleDataLoaded();
    DataManager::Local().ResetResourceUnlockBase();
    BattlePassUtil::CheckReset();
    Singleton::Of<GiftCodeManager>().ClaimAgain().Forget();
}
