#pragma once

#include "engine/base/Math.h"

struct QuestConfigItem;

// The enemies, trees and crystals of the valley that a quest wants.
namespace WorldMapPrey
{
// Where the team finds some; (0, 0) when there are none, or only in the fog.
Vec2 PlaceFor(const QuestConfigItem& quest);

// When all have fallen where the quest leads, they take less time than others.
void BringBackFor(const QuestConfigItem& quest);
}
