#pragma once

#include "game/gameplay/gates/BuildingGate.h"

class MiningCheck;

// A mine or the wood camp. It works by itself, and the player collects its yield when the team is there.
class MiningGate : public BuildingGate
{
public:
    void Init(const std::string& belongedMapAreaId) override;

    void Describe(Fields& f) override;

protected:
    void OnUpdate() override;
    void SaveUnlockBuilding() override;
    void OpenBuilding() override;

private:
    Ref<MiningCheck> _miningCheck;
};
