#pragma once

#include "game/screens/shop/Packs.h"
#include "game/ui/TimeRemainElement.h"

struct FlashSaleModalData : ModalData
{
    int32_t uniquePackId = 0;
    float profit = 0;
    std::vector<ResourceData> resourcesData;
    std::function<void()> receiveRewardCallbackAction;  // the offer was received; ends its countdown

    explicit FlashSaleModalData(const PackShopConfigItem& pack, std::function<void()> onClosedCallbackAction = {});

    void Take(const PackShopConfigItem& pack);  // shows another pack; the callback for the window's end stays
};

// An offer for a limited time: at the beginning, at certain levels, and after meeting a legendary hero. The player may
// look through all running offers.
class FlashSaleModal : public Modal<FlashSaleModalData>
{
public:
    static SpriteRef IconOf(int32_t uniquePackId);

    Task<> Initialize(std::shared_ptr<FlashSaleModalData> modalData) override;

    FIELDS_OF(Modal, _congratulationsText, _contentMainText, _titleProfitText, _imgHero, _returnResourcesObj,
              _actionButton, _timeRemainElement, _miniIcon, _nextButton, _previousButton, _resourcePackHolder,
              _legendEffect)

private:
    static std::vector<int32_t> ActiveFlashSales();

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
};
