#pragma once

#include "engine/tasks/Task.h"
#include "game/entities/CharacterModel.h"

struct UserHeroFragmentData;

// The player's team as the valley's map brings it to its places.
namespace WorldMapTeam
{
std::vector<std::shared_ptr<UserHeroFragmentData>> InOrder();  // the leader first
std::optional<Vec2> Middle();                                  // of those who live
bool IsFighting();                                             // somebody has a foe
bool HidesAFace(Vec2 place);  // or would be hidden there, by somebody who stands or goes there

// Each hero on the next place. They rest there if that is in their camp.
Task<> Appear(std::vector<Vec2> places, CancelToken token);
}
