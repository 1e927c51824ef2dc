#pragma once

#include "game/config/CharacterTables.h"
#include "game/config/PlayerTables.h"
#include "game/player/HeroRecords.h"

// How a hero rises to his next level: the price, what may be missing, and the purchase itself. Windows and badges use
// these functions.
namespace HeroUpgrade
{
int64_t CalculateBlockLevelUpperBound();  // the hero level that the player's own level allows

// The price of the hero's next level; empty if he has the highest one.
RowRef<ResourceUpgradeHeroItem> NextPrice(const UserHeroFragmentData& hero);
// The resource that the level costs, beside fragments.
ResourceData CostOf(const ResourceUpgradeHeroItem& price);

// The first thing that the hero lacks for his next level.
enum class Lack {
    Nothing,
    Level,  // he has the highest one
    PlayerLevel,
    Fragments,
    Resource
};
Lack FindLack(const UserHeroFragmentData& hero);
// For a hero with enough fragments: whether the rest is there, too, whatever the name says.
inline bool IsEnoughFragmentButNotEnoughAnyElse(const UserHeroFragmentData& hero)
{
    return FindLack(hero) == Lack::Nothing;
}

// An advertisement pays the resource, never the fragments.
enum class Payment { Resource, Advertisement };
// Raises an owned hero, takes the price and tells the game. If something is missing, it returns false and changes
// nothing.
bool Upgrade(const std::string& heroId, const HeroConfigItem& row, Payment payment);
}
