#pragma once

#include "game/config/CharacterTables.h"
#include "game/config/PlayerTables.h"
#include "game/player/HeroRecords.h"

// How a hero rises to his next level: its price, what may stand against it, and the purchase itself. Windows and badges
// ask here.
namespace HeroUpgrade
{
int64_t CalculateBlockLevelUpperBound();  // for this player

// The price of the level after his; empty when there is none.
RowRef<ResourceUpgradeHeroItem> NextPrice(const UserHeroFragmentData& hero);
// The cost beside fragments.
ResourceData CostOf(const ResourceUpgradeHeroItem& price);

// The first of these that he lacks for it.
enum class Lack {
    Nothing,
    Level,  // there is no further one
    PlayerLevel,
    Fragments,
    Resource
};
Lack FindLack(const UserHeroFragmentData& hero);
// Whether the rest is there when the fragments are.
bool IsEnoughFragmentButNotEnoughAnyElse(const UserHeroFragmentData& hero);

// An advertisement pays the resource, never the fragments.
enum class Payment { Resource, Advertisement };
// Raises an owned hero, takes the price, all in one, and tells the game. False when he lacks something by now: then
// nothing has happened.
bool Upgrade(const std::string& heroId, const HeroConfigItem& row, Payment payment);
}
