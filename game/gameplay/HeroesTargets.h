#pragma once

#include "game/entities/EntityTargetDetector.h"

// Chooses whom each hero fights: the most important target near the team, and of several such the nearest. Targets
// farther away count for ranged heroes, and for all when they attack the team. No hero runs far around water or walls.
class HeroesTargets
{
public:
    void Watch(EntityTargetDetector& smallBound, EntityTargetDetector& largeBound);

    void UpdateAllHeroesTargets();       // for all heroes
    void UpdateNewSpawnedHeroTargets();  // only for heroes who have no target, or can't reach theirs any more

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

    Targets _smallBoundDetectedTargets, _largeBoundDetectedTargets;  // in the order in which they came near
};
