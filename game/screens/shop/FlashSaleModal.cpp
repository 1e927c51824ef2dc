/*
 * Shows one flash sale at a time and lets the player page through the active ones. The shown sale
 * lives in the modal data: Switch replaces it there and calls Show again, which looks up its pack,
 * fills the window and restarts the countdown. Receive hands out the pack that Show found last, so
 * the sale and the pack must change together.
 */
#include "game/screens/shop/FlashSaleModal.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/TimeManager.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/OfferConstant.h"
#include "game/player/ShopData.h"

Task<> FlashSaleModal::Initialize(std::shared_ptr<FlashSaleModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("the window of offers was opened without one");
    _actionButton->tapped.Add([this] { Receive(); });
    _nextButton->tapped.Add([this] { Switch(1); });
    _previousButton->tapped.Add([this] { Switch(-1); });
    Show();
    return {};
}

void FlashSaleModal::Show()
{
    auto& sale = *ownerModalData->sale;
    _pack = DataManager::Config().Find<PackShopConfig>(sale.packId);
    if (!_pack)
        throw std::invalid_argument("nobody knows what the offer holds");
    std::string heroId = Packs::HeroIn(_pack->rewards);
    _miniIcon->SetSprite({SpriteAtlasKey::SPRITE_WORLD_MAP_ATLAS, sale.Icon()});
    _imgHero->Show(heroId);
    _resourcePackHolder->SetActive(false);  // switched off first, so that the next offer's pack springs up, too
    _resourcePackHolder->SetActive(heroId.empty());
    SetContentFlashSale(heroId);
    _titleProfitText->SetText(Packs::ValueText(_pack->profit));
    Packs::ShowRewards(_returnResourcesObj, _pack->rewards);
    // The countdown of the sale shown before may have switched the button off, so it is switched
    // on again for the new one.
    _actionButton->SetInteractable(true);
    // When the time is up only the button goes dead. The window stays open, so the player can
    // still page to another sale.
    _timeRemainElement->SetTimeRemain(TimeManager::Instance().NowInSeconds() +
                                          DataManager::Local<ShopData>().GetFlashSaleRemainingTime(sale.packId),
                                      TimeFormatType::AutoDetect, [this] { _actionButton->SetInteractable(false); });
    CheckButtonSwitch();
}

void FlashSaleModal::SetContentFlashSale(const std::string& heroId)
{
    using LocalizationUtils::GetShopLocalized;
    auto& sale = *ownerModalData->sale;
    std::string info = ". " + GetShopLocalized(heroId.empty() ? LocalizeKeys::INFO_FLASH_SALE_RESOURCE
                                                              : LocalizeKeys::INFO_FLASH_SALE_HERO);
    switch (sale.kind)
    {
    case FlashSale::Kind::Welcome:
        _contentMainText->SetText(
            GetShopLocalized(LocalizeKeys::FLASH_SALE_CONTENT, LocalizationUtils::GetHeroLocalized(heroId)));
        break;
    case FlashSale::Kind::Level:
        _contentMainText->SetText(GetShopLocalized(LocalizeKeys::FLASH_SALE_LEVEL_CONTENT, sale.level) + info);
        break;
    case FlashSale::Kind::Legend:
        _contentMainText->SetText(GetShopLocalized(LocalizeKeys::FLASH_SALE_NEW_HERO_CONTENT, sale.hero) + info);
        break;
    }
    _legendEffect->SetActive(sale.kind == FlashSale::Kind::Legend);
    _congratulationsText->Object().SetActive(sale.kind != FlashSale::Kind::Welcome);
}

// Looking through them

std::vector<const FlashSale*> FlashSaleModal::ActiveFlashSales()
{
    // Holds pointers into FLASH_SALES, because the callers find the shown sale by its address. A
    // copy of a sale would never be found.
    std::vector<const FlashSale*> active;
    for (auto& sale : FLASH_SALES)
        if (FeatureUnlockChecker::IsFlashSaleActive(sale))
            active.push_back(&sale);
    return active;
}

void FlashSaleModal::CheckButtonSwitch()
{
    auto active = ActiveFlashSales();
    // The arrows vanish at the ends of the list, and both are hidden if the shown sale is the only
    // active one. A sale that has ended matches neither end, so both arrows stay as long as
    // another sale is active.
    _previousButton->Object().SetActive(!active.empty() && active.front() != ownerModalData->sale);
    _nextButton->Object().SetActive(!active.empty() && active.back() != ownerModalData->sale);
}

// Goes round in a circle. If the shown offer has ended meanwhile, the first or the last one follows.
void FlashSaleModal::Switch(int step)
{
    auto active = ActiveFlashSales();
    if (active.empty())
        return;
    int count = int(active.size());
    int place = int(std::ranges::find(active, ownerModalData->sale) - active.begin());
    // A sale that has ended isn't found, so its place equals the count. With three active sales a
    // step forward then gives (-1 + 1 + 3) % 3 = 0, and a step back gives (0 - 1 + 3) % 3 = 2.
    if (place == count)
        place = step > 0 ? -1 : 0;
    // The count is added because % keeps the sign in C++: without it, a step back from place 0
    // would give -1 and a huge index.
    ownerModalData->sale = active[size_t((place + step + count) % count)];
    Show();
}

// The offer may have ended while the player looked at it, and a double tap receives it only once.
void FlashSaleModal::Receive()
{
    if (FeatureUnlockChecker::IsFlashSaleActive(*ownerModalData->sale))
        Packs::Obtain(*_pack);
    Close(true);
}
