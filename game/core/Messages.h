#pragma once

// The old door to all messages of the bus. They stand with their subjects, where new ones belong too: who includes this
// header is compiled again after every change of any of them.

#include "game/core/GameActionMessages.h"
#include "game/core/GameStateMessages.h"
#include "game/entities/EntityMessages.h"
#include "game/gameplay/GateMessages.h"
#include "game/gameplay/TeamMessages.h"
#include "game/modes/TutorialMessages.h"
#include "game/player/DataMessages.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroMessages.h"
#include "game/player/OfferMessages.h"
#include "game/player/ServiceMessages.h"
#include "game/player/WalletMessages.h"
#include "game/quests/QuestMessages.h"
