#pragma once

#include "game/gameplay/gates/BuildingGate.h"

// A storehouse: with each there is room for more.
class StorageGate : public BuildingGate
{
public:
    static void ShowCapacity(ResourceType resource);  // how much of it there can be

protected:
    void SaveUnlockBuilding() override;
    void OpenBuilding() override { ShowCapacity(); }

private:
    static void ShowCapacity();
};
