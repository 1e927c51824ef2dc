#pragma once

#include "engine/base/Enum.h"

// The numbers are stored: never renumber, only add.
ENUM(BuildingType, MainBuilding = 0, DungeonPortal, RequestBoard, TeleportationPortal, TrainingGround, Pub,
     GuardianStatue, GoldMine, WoodCamp, EmeraldMine, StorageFacility, Blacksmith, StorageFirst, StorageSecond,
     StorageThird)
