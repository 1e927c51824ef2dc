#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/core/ResourceData.h"
#include "game/ui/Modal.h"

struct RefreshGachaModalData : ModalData
{
    std::function<void()> refreshCallbackAction;  // must also close this window

    explicit RefreshGachaModalData(std::function<void()> refreshCallbackAction)
        : refreshCallbackAction(std::move(refreshCallbackAction))
    {
    }
};

// Offers new guests for the pub: for a ticket, for gems if there is none, or for an advertisement.
class RefreshGachaModal : public Modal<RefreshGachaModalData>
{
public:
    Task<> Initialize(std::shared_ptr<RefreshGachaModalData> modalData) override;

    FIELDS_OF(Modal, _giveUpButton, _refreshButton, _adsButton, _priceIcon, _priceText, _ownedText, _adsText)

protected:
    void OnTopAgain() override { ShowPrice(); }  // the player may have got a ticket in the shop above

private:
    void ShowPrice();
    void ShowAds();
    void OnClickRefresh();
    void OnClickRefreshWithAds();

    Ref<Button> _giveUpButton, _refreshButton, _adsButton;
    Ref<Image> _priceIcon;
    Ref<Label> _priceText, _ownedText, _adsText;
    ResourceData _price;  // as it is shown
    bool _isDone = false;
};
