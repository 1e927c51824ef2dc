#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameplayFlowProcessor.h"

// Runs the first night. A team that dies tries again; but once the fog has closed behind the team, its death is part of
// the story.
class TutorialGameplayFlowProcessor : public BaseGameplayFlowProcessor
{
protected:
    void HandleGameLost() override;
    void InitQuestOnHandleDataLoaded() override {}  // there are no quests yet

private:
    Task<> RunFailedTutorialAsync();
    Task<> ReloadTutorialContentAsync();
};
