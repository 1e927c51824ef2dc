#pragma once

#include "game/core/Messenger.h"
#include "game/entities/CharacterModel.h"
#include "game/gameplay/MapManager.h"
#include "game/modes/TutorialMapChunk.h"

struct GateEventTriggeredMessage;
struct SingleHeroSpawnedMessage;
struct TutorialDialogTriggeredMessage;

// The first night's map: one street. For this night the player's heroes have the highest level, and others join them on
// the way.
class TutorialMapManager : public MapManager
{
public:
    static TutorialMapManager& Instance() { return static_cast<TutorialMapManager&>(MapManager::Instance()); }

    void HandleDataLoaded() override;
    void HandleGateEventTriggered(const GateEventTriggeredMessage& message) override;
    void HandleTutorialDialogTriggered(const TutorialDialogTriggeredMessage& message);
    void HandleSingleHeroSpawned(const SingleHeroSpawnedMessage& message);
    std::vector<std::string> GetActiveMapAreaIds() const override { return {_chunk->Id()}; }

    Task<> SpawnInitialHeroesAsync();  // also called to try again when the team has died

protected:
    void OnCreated() override;

private:
    // The hero appears at `position` and walks to the leader.
    Task<> JoinAsync(std::string heroId, Vec2 position, MovementStrategyType strategy,
                     std::function<void()> callback = {});
    static void BringTheLateAlong();

    Ref<TutorialMapChunk> _chunk;
};
