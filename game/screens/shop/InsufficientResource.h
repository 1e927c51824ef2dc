#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/ui/Modal.h"

// For a price that the player can't pay. If gems are missing he learns where they come from; other resources he can buy
// on the spot. After that `payAgain` runs, and must check the whole price again. Without `payAgain` nothing is sold.
void ShowInsufficientResource(const ResourceData& price, std::function<void()> payAgain = {});

struct InsufficientResourceUpgradeModalData : ModalData
{
    ResourceData resourceDataRequired;  // what the purchase costs, usually gems
    ResourceData resourceDataCollect;   // what is bought
    std::function<void()> onBuyCallbackAction;

    InsufficientResourceUpgradeModalData(ResourceData resourceDataRequired, ResourceData resourceDataCollect,
                                         std::function<void()> onBuyCallbackAction)
        : resourceDataRequired(resourceDataRequired), resourceDataCollect(resourceDataCollect),
          onBuyCallbackAction(std::move(onBuyCallbackAction))
    {
    }
};

// Sells what is missing.
class InsufficientResourceUpgradeModal : public Modal<InsufficientResourceUpgradeModalData>
{
public:
    Task<> Initialize(std::shared_ptr<InsufficientResourceUpgradeModalData> modalData) override;

    FIELDS_OF(Modal, _titleText, _descriptionText, _largeImage, _priceIcon, _priceAmountText, _purchaseIcon,
              _purchaseAmountText, _buyButton, _maybeLaterButton)

private:
    void OnClickBuy();

    Ref<Label> _titleText, _descriptionText, _priceAmountText, _purchaseAmountText;
    Ref<Image> _largeImage, _priceIcon, _purchaseIcon;
    Ref<Button> _buyButton, _maybeLaterButton;
    bool _isDone = false;  // the purchase is made
};

// Tells that there are too few gems, and leads to the shop.
class InsufficientGemsModal : public Modal<>
{
public:
    static inline Event<> ActionOnClickConfirm;  // for a shop that is open already

    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

    FIELDS_OF(Modal, _confirmButton, _cancelButton)

private:
    void OnClickConfirm();

    Ref<Button> _confirmButton, _cancelButton;
};
