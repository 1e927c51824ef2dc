#pragma once

#include "game/entities/EntityTargetDetector.h"

// Whom each hero fights: of those who are near the team, and of those who are farther away when either of them shoots,
// the most important one, and of several such the nearest. Nobody runs far around water or walls for it.
class HeroesTargets
{
public:
    void Watch(EntityTargetDetector& smallBound, EntityTargetDetector& largeBound);

    void UpdateAllHeroesTargets();       // each chooses anew
    void UpdateNewSpawnedHeroTargets();  // only those who have nobody, or can't get there any more

private:
    using Targets = std::vector<UseRef<IInteractable>>;

    void Watch(EntityTargetDetector& detector, Targets& targets);
    void OnTargetEntered(Targets& targets, IInteractable& target);
    void OnTargetExited(Targets& targets, IInteractable& target);
    bool Minds(const HeroModel& hero, const Targets& targets) const;
    IInteractable* Choose(const HeroModel& hero) const;
    static IInteractable* GetHeroClosestTarget(const HeroModel& hero, const Targets& targets,
                                               bool isOnlyForAttackers = false);
    static bool IsWithinReach(const HeroModel& hero, const EntityModel& target);

    Targets _smallBoundDetectedTargets, _largeBoundDetectedTargets;  // in the order in which they came
};
