/*
 * Tells listeners which part of the player's data has changed.
 */
#pragma once

#include "game/core/Messenger.h"

/* Slots 1 to 5 count on from 10 and end at 15, just below Shop at 16. */
ENUM(DataUpdatedType, None = -1, BattlePass = 2, DailyQuest = 3, WeeklyQuest = 4, PlayerLevel = 6, HeroFragment = 7,
     GachaRefresh = 8, SkillTree = 9, NewEquipmentSlot0 = 10, NewEquipmentSlot1, NewEquipmentSlot2, NewEquipmentSlot3,
     NewEquipmentSlot4, NewEquipmentSlot5, Shop = 16, GoldenChallenge = 18, TowerChallenge = 19)

struct DataUpdatedMessage
{
    ::DataUpdatedType DataUpdatedType;
};
