#pragma once

#include "game/gameplay/gates/BuildingGate.h"

// A storehouse. Each one lets the player hold more.
class StorageGate : public BuildingGate
{
public:
    static void ShowCapacity(ResourceType resource);  // tells the player how much of the resource he can hold

protected:
    void SaveUnlockBuilding() override;
    void OpenBuilding() override { ShowCapacity(); }

private:
    static void ShowCapacity();
};
