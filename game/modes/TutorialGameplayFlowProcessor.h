#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameplayFlowProcessor.h"

struct SingleHeroSpawnedMessage;
struct TutorialDialogTriggeredMessage;

// The first night's. A team that falls tries again; once the fog has closed behind it, its fall is the story.
class TutorialGameplayFlowProcessor : public BaseGameplayFlowProcessor
{
protected:
    void OnCreated() override;
    void HandleGameLost() override;
    void InitQuestOnHandleDataLoaded() override {}  // there are none yet

private:
    void OnSingleHeroSpawned(const SingleHeroSpawnedMessage& message);
    void OnTutorialDialogTriggered(const TutorialDialogTriggeredMessage& message);
    Task<> RunFailedTutorialAsync();
    Task<> ReloadTutorialContentAsync();
};
