#pragma once

#include "game/gameplay/gates/DungeonGate.h"
#include "game/gameplay/gates/TeleportGate.h"

// The places of an area's gates, for quests and the map's windows; also while the area is off. (0, 0) when the area has
// no such gate.
namespace MapGates
{
Vec2 GetFogGatePosition(const SceneObject& area, std::string_view fogId);
Vec2 GetSaveHeroGatePosition(const SceneObject& area, std::string_view gateId);
Vec2 GetBuildingGatePosition(const SceneObject& area, std::string_view buildingType);
Vec2 GetTeleportGatePosition(const SceneObject& area, std::string_view teleportId);

std::vector<TeleportGateData> GetTeleportGatesData(const SceneObject& area);
std::vector<DungeonGateData> GetDungeonGatesData(const SceneObject& area);
}
