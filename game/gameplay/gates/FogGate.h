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
    void SaveData() override { ownerMapFog->SaveUnlockGateData(); }
    void PlayUnlockedVisual(std::vector<ResourceData> price) override;

    Ref<MapFog> ownerMapFog;

private:
    Task<> CompleteUnlockedAnimationAsync();

    Ref<SceneObject> _fogGateGraphicActiveAnimate;
};
