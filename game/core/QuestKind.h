#pragma once

#include "game/core/GameActionType.h"

// What a quest's target id names.
enum class QuestTarget { Nothing, Enemy, Resource, Captive, Building, Fog, Portal };

// Where a quest leads: to its target, to the building where it is done, or to a chest.
enum class QuestPlace { Nowhere, Target, Building, Chest };

// What a quest's text tells besides the deed.
enum class QuestWords { Number, Target, NumberOfEnemies };

// What quests may ask for. QuestKind.cpp lists all kinds.
struct QuestKind
{
    GameActionType deed;
    QuestTarget target;
    QuestPlace place;
    QuestWords words = QuestWords::Number;

    // Quests that lead to their target also show its picture; others have a picture of their own.
    bool LeadsToTarget() const { return place == QuestPlace::Target; }

    static const QuestKind& Of(GameActionType deed);
};
