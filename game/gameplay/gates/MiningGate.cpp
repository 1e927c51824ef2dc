/*
 * Ties a MiningCheck to the life of a building. The mine starts either in Init, when the building
 * is already unlocked, or in SaveUnlockBuilding at the moment it is bought, and from then on
 * OnUpdate drives claiming and production.
 */
#include "game/gameplay/gates/MiningGate.h"

#include "game/config/ResourceConstant.h"
#include "game/gameplay/gates/MiningCheck.h"
#include "game/ui/MiningManagerModalData.h"
#include "game/ui/WindowIds.h"

void MiningGate::Describe(Fields& f)
{
    BuildingGate::Describe(f);
    f.Add("miningCheck", _miningCheck);
}

void MiningGate::Init(const std::string& belongedMapAreaId)
{
    BuildingGate::Init(belongedMapAreaId);
    _miningCheck->Init(Constant::GetMiningResourceTypeByMiningGate(BuildingType()));
    if (IsBuildingUnlocked())
        _miningCheck->StartMining();
}

void MiningGate::OnUpdate()
{
    BuildingGate::OnUpdate();
    if (!updateEnable || !IsBuildingUnlocked())
        return;
    // Claims the stock before Mining adds to it, so a yield stored in this update is collected in
    // the next one at the earliest.
    if (CanShowUnlockPanel())
        _miningCheck->TriggerClaim();
    _miningCheck->Mining();
}

void MiningGate::SaveUnlockBuilding()
{
    BuildingGate::SaveUnlockBuilding();
    _miningCheck->StartMining();
}

void MiningGate::OpenBuilding()
{
    // The callback redraws the sign from the saved level and stock, as either may differ by then.
    OpenWindow(ModalId::MINING_MANAGER, std::make_shared<MiningManagerModalData>(
                                            Constant::GetMiningResourceTypeByMiningGate(BuildingType()),
                                            ToText(BuildingType()), [this] { _miningCheck->UpdateTextMiningCheck(); }))
        .Forget();
}
