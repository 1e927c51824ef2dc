#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/ShopTables.h"
#include "game/core/ResourceSource.h"

// The shop's goods. Most packages and all gems can be had only once; `onGone` runs when such an item disappears.

// A package of several things.
class ShopPackageItemObj : public Component
{
public:
    int32_t uniquePackId = 0;

    void SetData(const PackShopConfigItem& configItem, std::function<void()> onGone);

    FIELDS_OF(Component, uniquePackId, _valueText, _saleBadge, _salePercentText, _saleText, _onceOnlyMarker,
              _onceOnlyText, _contentText, _selectButton, _rewardHolder, _rewardCell)

private:
    Ref<Label> _valueText, _salePercentText, _saleText, _onceOnlyText, _contentText;
    Ref<SceneObject> _saleBadge, _onceOnlyMarker, _rewardHolder;
    Ref<Button> _selectButton;
    std::string _rewardCell;  // the cells' template
};

class ShopGemItemObj : public Component
{
public:
    int32_t uniquePackId = 0;

    void SetData(const PackShopConfigItem& configItem, std::function<void()> onGone);

    FIELDS_OF(Component, uniquePackId, _amountText, _button)

private:
    Ref<Label> _amountText;
    Ref<Button> _button;
};

// Exchanges a resource for another. Some of these items are free once. The whole item is a button.
class ShopResourcesItemObj : public Component
{
public:
    void SetData(RowRef<ShopResourcesItem> data);

    FIELDS_OF(Component, _amountText, _costText, _freeCostSign, _freeBackground, _normalCostSign, _notification)

protected:
    enum class Offer { Free, Advertisement, Priced };
    virtual Offer CurrentOffer() const;
    virtual void ShowOffer();
    virtual void OnClickObj();
    virtual ResourceSpendSourceType SpendSource() const { return ResourceSpendSourceType::ShopResource; }
    void OnReward(bool counts = true);

    RowRef<ShopResourcesItem> _data;

private:
    void Buy();

    Ref<Label> _amountText, _costText;
    Ref<SceneObject> _freeCostSign, _freeBackground, _normalCostSign, _notification;
};

// Gold can also be had for advertisements, a few times a day.
class ShopGoldItemObj : public ShopResourcesItemObj
{
public:
    // The replacement is shown while this item has nothing to give for free or for an advertisement.
    void SetReplacement(ShopGoldItemObj& shopGoldItemObjLinkPriority);

    FIELDS_OF(ShopResourcesItemObj, _advertisementIcon)

protected:
    Offer CurrentOffer() const override;
    void ShowOffer() override;
    void OnClickObj() override;
    ResourceSpendSourceType SpendSource() const override { return ResourceSpendSourceType::ShopGold; }
    void OnCreated() override;

private:
    void OnSuccessWatchFreeAds();

    Ref<SceneObject> _advertisementIcon;
    Ref<ShopGoldItemObj> _shopGoldItemObjLinkPriority;
};
