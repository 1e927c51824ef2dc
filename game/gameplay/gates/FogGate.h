#pragma once

#include "game/gameplay/gates/MapFog.h"
#include "game/gameplay/gates/MapResourceGate.h"

struct FogItem;

// Where a fog is lifted. Its lantern burns from then on.
class FogGate : public MapResourceGate
{
public:
    void Init(MapFog& ownerMapFog, bool isLifted);

    FIELDS_OF(MapResourceGate, _fogGateGraphicActiveAnimate)

protected:
    // The tutorial has fogs of its own.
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
