#pragma once

#include "engine/tasks/Task.h"
#include "game/entities/CharacterModel.h"

struct UserHeroFragmentData;

// The player's team in the valley.
namespace WorldMapTeam
{
std::vector<std::shared_ptr<UserHeroFragmentData>> InOrder();  // the leader first
std::optional<Vec2> Middle();                                  // of the living heroes; none when all are dead
bool IsFighting();                                             // a hero has an enemy as his target
bool HidesAFace(Vec2 place);  // whether a hero there would hide another one's face, or be hidden

// Puts each hero on the next place. In a camp they rest at once.
Task<> Appear(std::vector<Vec2> places, CancelToken token);
// Brings the whole team back to where its last hero fell.
Task<> Revive(CancelToken token);
}
