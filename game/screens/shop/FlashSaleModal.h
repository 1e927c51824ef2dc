#pragma once

#include "game/screens/shop/Packs.h"
#include "game/ui/TimeRemainElement.h"

struct FlashSale;

struct FlashSaleModalData : ModalData
{
    const FlashSale* sale;  // the one that is shown

    explicit FlashSaleModalData(const FlashSale& sale) : sale(&sale) {}
};

// An offer for a limited time: at the beginning, at certain levels, and after meeting a legendary hero. The player may
// look through all running offers.
class FlashSaleModal : public Modal<FlashSaleModalData>
{
public:
    Task<> Initialize(std::shared_ptr<FlashSaleModalData> modalData) override;

    FIELDS_OF(Modal, _congratulationsText, _contentMainText, _titleProfitText, _imgHero, _returnResourcesObj,
              _actionButton, _timeRemainElement, _miniIcon, _nextButton, _previousButton, _resourcePackHolder,
              _legendEffect)

private:
    static std::vector<const FlashSale*> ActiveFlashSales();

    void Show();
    void SetContentFlashSale(const std::string& heroId);
    void CheckButtonSwitch();
    void Switch(int step);
    void Receive();

    Ref<Label> _congratulationsText, _contentMainText, _titleProfitText;
    Ref<OfferHero> _imgHero;
    std::vector<Ref<ReturnResourcesObj>> _returnResourcesObj;
    Ref<Button> _actionButton, _nextButton, _previousButton;
    Ref<TimeRemainElement> _timeRemainElement;
    Ref<Image> _miniIcon;
    Ref<SceneObject> _resourcePackHolder;  // in place of a hero
    Ref<SceneObject> _legendEffect;
    RowRef<PackShopConfigItem> _pack;
};
