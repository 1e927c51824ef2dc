/*
 * Keeps the player's finished tutorials in three separate records: a flag for the tutorial map, a
 * list of types and a list of soft tutorial ids. Setting one leaves the others as they are.
 */
#pragma once

#include "game/player/PlayerData.h"

/* Counting goes on from -1, so TutorialMap is 0 and TutorialWorldMap is 1. */
ENUM(TutorialType, None = -1, TutorialMap, TutorialWorldMap)

class PlayerTutorial : public BasePlayerComponent
{
public:
    bool hasPassedTutorialMap = false;
    std::vector<TutorialType> completedTutorials;
    std::vector<int32_t> softTutComplete;

    void CompleteSoftTutorial(int32_t softTutId);
    bool IsCompleteSoftTutorial(int32_t softTutId) const;
    void Describe(Fields& f) override;
};

class TutorialData : public PlayerData
{
public:
    bool HasPassedTutorialMap() const { return Tutorial().hasPassedTutorialMap; }
    void UpdatePassTutorialMap() { Store(Tutorial().hasPassedTutorialMap, true); }
    void CompletedTutorial(TutorialType tutorialType) { Append(Tutorial().completedTutorials, tutorialType); }
    bool IsTutorialCompleted(TutorialType tutorialType) const
    {
        return Holds(Tutorial().completedTutorials, tutorialType);
    }
    bool IsCompleteSoftTutorial(int32_t softTutId) const { return Tutorial().IsCompleteSoftTutorial(softTutId); }
    void CompleteSoftTutorial(int32_t softTutId)
    {
        Tutorial().CompleteSoftTutorial(softTutId);
        /* The component changes its list itself, without Store or Append, so saving has to be
           asked for here. */
        Save();
    }

protected:
    static PlayerTutorial& Tutorial();
};
