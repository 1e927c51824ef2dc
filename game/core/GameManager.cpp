/*
 * Counts the sources that have stopped the game and sets the time scale to 0 or 1 to match.
 */
#include "game/core/GameManager.h"

#include "engine/app/Time.h"
#include "game/core/GameStateMessages.h"

void GameManager::StopGameFlow()
{
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::GameFlowStopped});
    _gameFlowStoppedSourcesCount++;
    Time::SetScale(0);
}

void GameManager::ContinueGameFlow()
{
    // The floor of zero keeps a surplus ContinueGameFlow from cancelling out a later stop.
    _gameFlowStoppedSourcesCount = std::max(_gameFlowStoppedSourcesCount - 1, 0);
    if (_gameFlowStoppedSourcesCount == 0)
        Time::SetScale(1);
}
