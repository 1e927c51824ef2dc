#pragma once

// The old door to the game's numbers and small rules that are not balanced in the tables. They stand with their
// subjects, where new ones belong too.

#include "game/core/ResourceConstant.h"
#include "game/core/TimeConstant.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/TeamConstant.h"
#include "game/modes/ModeConstant.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/HeroConstant.h"
#include "game/player/MapConstant.h"
#include "game/player/OfferConstant.h"
#include "game/player/SaveConstant.h"
#include "game/player/SkillTreeConstant.h"
#include "game/presentation/VisualConstant.h"
