#pragma once

#include "game/gameplay/gates/BuildingGate.h"

// A portal for the map's screens.
struct TeleportGateData
{
    std::string gateId;
    bool isUnlocked = false;
    Vec2 worldPosition;
};

// One of the portals between which the team travels. Each is built by itself; its object bears its id.
class TeleportGate : public BuildingGate
{
public:
    const std::string& TeleportId() const { return Object().Name(); }
    bool IsBuildingUnlocked() const override;

protected:
    void SaveUnlockBuilding() override;
    void OpenBuilding() override;
};
