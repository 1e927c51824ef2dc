/*
 * Finds gates among an area's children by id, and gathers what the map's windows show of teleports
 * and dungeons. A lookup returns the first match, so ids should be unique within an area. The
 * lists are built anew at each call and show the progress of that moment.
 */
#include "game/gameplay/gates/MapGates.h"

#include "game/gameplay/gates/FogGate.h"
#include "game/gameplay/gates/SaveHeroGate.h"

namespace
{
template<class Gate> Vec2 PositionOf(const SceneObject& area, auto&& isMeant)
{
    for (auto* gate : area.GetAllInChildren<Gate>(true))
        if (isMeant(*gate))
            return gate->Object().Position();
    return {};
}
}

Vec2 MapGates::GetFogGatePosition(const SceneObject& area, std::string_view fogId)
{
    // Looks for the fog and asks it for its gate, because the id is the name of the fog's object.
    // It is the short id, without the area in front.
    for (auto* fog : area.GetAllInChildren<MapFog>(true))
        if (fog->FogId() == fogId)
            return fog->FogGate().Position();
    return {};
}

Vec2 MapGates::GetSaveHeroGatePosition(const SceneObject& area, std::string_view gateId)
{
    return PositionOf<SaveHeroGate>(area, [&](auto& gate) { return gate.GateID() == gateId; });
}

Vec2 MapGates::GetBuildingGatePosition(const SceneObject& area, std::string_view buildingType)
{
    // Compares the type as text, so the caller must spell it exactly as ToText does.
    return PositionOf<BuildingGate>(area, [&](auto& gate) { return ToText(gate.BuildingType()) == buildingType; });
}

Vec2 MapGates::GetTeleportGatePosition(const SceneObject& area, std::string_view teleportId)
{
    return PositionOf<TeleportGate>(area, [&](auto& gate) { return gate.TeleportId() == teleportId; });
}

std::vector<TeleportGateData> MapGates::GetTeleportGatesData(const SceneObject& area)
{
    std::vector<TeleportGateData> gates;
    for (auto* gate : area.GetAllInChildren<TeleportGate>(true))
        gates.push_back({gate->TeleportId(), gate->IsBuildingUnlocked(), gate->Position()});
    return gates;
}

std::vector<DungeonGateData> MapGates::GetDungeonGatesData(const SceneObject& area)
{
    std::vector<DungeonGateData> gates;
    // Dungeons already won are listed too, and their isUnlocked is true.
    for (auto* gate : area.GetAllInChildren<DungeonGate>(true))
        gates.push_back(
            {gate->DungeonGateId(), gate->IsDungeonGold(), gate->IsDungeonGateUnlocked(), gate->Position()});
    return gates;
}
