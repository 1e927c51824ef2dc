#pragma once

#include "engine/base/Math.h"

struct QuestConfigItem;

// The enemies, trees and crystals of the valley that a quest wants.
namespace WorldMapPrey
{
// The place where the team finds some of them; (0, 0) when there are none outside of the fog.
Vec2 PlaceFor(const QuestConfigItem& quest);
}
