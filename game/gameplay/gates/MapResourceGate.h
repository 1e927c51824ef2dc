#pragma once

#include "game/core/ResourceData.h"
#include "game/gameplay/gates/MapGate.h"

enum class ResourceSpendSourceType : int32_t;

// A gate with a price. What is bought is saved in the moment of the payment; all that the player sees of it comes later
// and may be cut short.
class MapResourceGate : public MapGate
{
protected:
    void OnUpdate() override;
    void InitUnlockPanel() override;
    bool ShouldShowAds() const override;
    void OnClickUnlockButtonActionCallback() override;

    // Each kind has its own:

    virtual std::vector<ResourceData> GetRequiredResourcesData() const = 0;  // none: it can't be bought
    struct Payment
    {
        ResourceSpendSourceType source;
        std::string id;
    };
    virtual Payment PaidFor() const = 0;           // as analytics know it
    virtual bool HasRoom() const { return true; }  // for what is bought; who has none says so
    virtual void SaveData() = 0;                   // it is the player's now
    virtual void PlayUnlockedVisual(std::vector<ResourceData> price) = 0;

    bool HasEnoughResource() const;

private:
    void OnClickAdsButton();
    void HandleActionClickSuccess(bool adsUnlock);
    void ConsumeResource();
    Task<> ChangeNumber(float seconds);

    std::vector<ResourceData> _requireResources;  // the price, since the panel shows it
};
