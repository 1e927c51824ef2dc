#pragma once

#include "game/core/Singleton.h"

ENUM(GameMomentType, None = 0, StartGame, WonGame, LostGame, QuitGame)

// The state of the current run, and the game's pause: game time stands still as long as anybody has stopped it.
class GameManager : public PersistentSingleton<GameManager>
{
public:
    // Each StopGameFlow needs one ContinueGameFlow. The count outlives scenes.
    void StopGameFlow();
    void ContinueGameFlow();

    void SetGameMomentType(GameMomentType moment) { _gameMomentType = moment; }
    GameMomentType GetGameMomentType() const { return _gameMomentType; }
    bool IsGameOver() const
    {
        return _gameMomentType == GameMomentType::WonGame || _gameMomentType == GameMomentType::LostGame;
    }

private:
    int32_t _gameFlowStoppedSourcesCount = 0;
    GameMomentType _gameMomentType = GameMomentType::None;
};
