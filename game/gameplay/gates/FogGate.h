#pragma once

#include "game/gameplay/gates/MapFog.h"
#include "game/gameplay/gates/MapResourceGate.h"

struct FogItem;

// The gate where the player lifts a fog. Its lantern burns from then on.
class FogGate : public MapResourceGate
{
public:
    void Init(MapFog& ownerMapFog, bool isLifted);

    FIELDS_OF(MapResourceGate, _fogGateGraphicActiveAnimate)

protected:
    // The tutorial's fogs have prices of their own.
    virtual RowRef<FogItem> GetFogItemInfo() const;
    virtual void UnlockMapFog();

    std::vector<ResourceData> GetRequiredResourcesData() const override;
    Payment PaidFor() const override;
    UnlockedGateType Type() const override { return UnlockedGateType::Fog; }
    void SaveData() override { ownerMapFog->SaveUnlockGateData(); }
    void BeginToOpen() override { _fogGateGraphicActiveAnimate->SetActive(true); }
    Task<> CompleteUnlockedAnimationAsync() override;

    Ref<MapFog> ownerMapFog;

private:
    Ref<SceneObject> _fogGateGraphicActiveAnimate;
};
