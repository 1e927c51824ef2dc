#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/ui/Modal.h"

// The player can't pay this: he may buy what is missing on the spot, or learns where gems come from. `payAgain` runs
// once it is bought; it looks at the whole price again, which may still be too high. Without it nothing is sold.
void ShowInsufficientResource(const ResourceData& price, std::function<void()> payAgain = {});

struct InsufficientResourceUpgradeModalData : ModalData
{
    ResourceData resourceDataRequired;  // the price, usually in gems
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
    void CheckPrice();
    void OnClickBuy();

    Ref<Label> _titleText, _descriptionText, _priceAmountText, _purchaseAmountText;
    Ref<Image> _largeImage, _priceIcon, _purchaseIcon;
    Ref<Button> _buyButton, _maybeLaterButton;
    bool _isCanBuy = false;
    bool _isDone = false;  // it was bought
};

// There are too few gems; the shop has some.
class InsufficientGemsModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

    FIELDS_OF(Modal, _confirmButton, _cancelButton)

private:
    void OnClickConfirm();

    Ref<Button> _confirmButton, _cancelButton;
};
