#pragma once

#include "game/gameplay/gates/BuildingGate.h"

// What the map's windows show of a portal.
struct TeleportGateData
{
    std::string gateId;
    bool isUnlocked = false;
    Vec2 worldPosition;
};

// One of the portals between which the team travels. Each must be built; the object's name is the portal's id.
class TeleportGate : public BuildingGate
{
public:
    const std::string& TeleportId() const { return Object().Name(); }
    bool IsBuildingUnlocked() const override;

protected:
    void SaveUnlockBuilding() override;
    void OpenBuilding() override;
};
