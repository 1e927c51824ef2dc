#pragma once

#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/gates/MapGate.h"

enum class ResourceSpendSourceType : int32_t;

// A gate with a price. What the player buys is saved at the moment of payment; the animations come later and may be cut
// short.
class MapResourceGate : public MapGate
{
protected:
    void OnUpdate() override;
    void InitUnlockPanel() override;
    bool ShouldShowAds() const override;
    void OnClickUnlockButtonActionCallback() override;

    // Each kind of gate defines:

    virtual std::vector<ResourceData> GetRequiredResourcesData() const = 0;  // when empty, the gate can't be bought
    struct Payment
    {
        ResourceSpendSourceType source;
        std::string id;
    };
    virtual Payment PaidFor() const = 0;  // the payment's names in analytics
    virtual UnlockedGateType Type() const = 0;
    virtual bool HasRoom() const { return true; }         // whether the goods fit; if not, says so
    virtual void SaveData() = 0;                          // gives the player what he has paid for
    virtual void BeginToOpen() {}                         // the price has arrived
    virtual Task<> CompleteUnlockedAnimationAsync() = 0;  // the camera shows the gate

    bool HasEnoughResource() const;

private:
    void OnClickAdsButton();
    void HandleActionClickSuccess(bool adsUnlock);
    void ConsumeResource();
    Task<> ChangeNumber(float seconds);

    std::vector<ResourceData> _requireResources;  // the price, read when the panel is set up
};
