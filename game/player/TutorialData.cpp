/*
 * Records which tutorials the player has finished, and ties these records to their stored names.
 */
#include "game/player/TutorialData.h"

#include "game/player/Player.h"

namespace
{
// Looks at one entry after another, which suits short lists.
bool Contains(const auto& list, const auto& value)
{
    return std::find(list.begin(), list.end(), value) != list.end();
}
}

void PlayerTutorial::CompleteSoftTutorial(int32_t softTutId)
{
    // Keeps each id in the list once, however often a tutorial is reported as finished.
    if (!IsCompleteSoftTutorial(softTutId))
        softTutComplete.push_back(softTutId);
}

bool PlayerTutorial::IsCompleteSoftTutorial(int32_t softTutId) const
{
    return Contains(softTutComplete, softTutId);
}

void PlayerTutorial::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(hasPassedTutorialMap, {"0", "passed_tutorial_map"});
    f.Add(completedTutorials, {"1", "complete_types"});
    f.Add(softTutComplete, {"2", "soft_tutorial_completed"});
}

PlayerTutorial& TutorialData::Tutorial()
{
    return *Progress().Tutorial;
}
