#pragma once

#include "game/screens/shop/Packs.h"
#include "game/ui/SaleByNPCModalData.h"

// The offer of somebody at the wayside, mostly a hero's company.
class SaleByNPCModal : public Modal<SaleByNPCModalData>
{
public:
    Task<> Initialize(std::shared_ptr<SaleByNPCModalData> modalData) override;

    FIELDS_OF(Modal, _congratulationsText, _contentMainText, _imgHero, _titleProfitText, _returnResourcesObj,
              _actionButton, _resourcePackHolder, _legendGlow)

private:
    void SetContentSaleByNPC();
    void Receive();

    Ref<Label> _congratulationsText, _contentMainText, _titleProfitText;
    Ref<OfferHero> _imgHero;
    std::vector<Ref<ReturnResourcesObj>> _returnResourcesObj;
    Ref<Button> _actionButton;
    Ref<SceneObject> _resourcePackHolder;  // in place of a hero
    Ref<SceneObject> _legendGlow;
    bool _isReceived = false;
};
