#include "game/screens/shop/FlashSaleModal.h"
#include "game/player/OfferConstant.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/TimeManager.h"
#include "game/gameplay/WorldTimers.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/ShopData.h"

SpriteRef FlashSaleModal::IconOf(int32_t uniquePackId)
{
    return SpriteRef(
        SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_WORLD_MAP_ATLAS, FlashSale::Find(uniquePackId)->Icon()));
}

FlashSaleModalData::FlashSaleModalData(const PackShopConfigItem& pack, std::function<void()> onClosedCallbackAction)
    : ModalData(std::move(onClosedCallbackAction))
{
    Take(pack);
}

void FlashSaleModalData::Take(const PackShopConfigItem& pack)
{
    uniquePackId = pack.uniquePackId;
    profit = pack.profit;
    resourcesData = pack.rewards;
    receiveRewardCallbackAction = [id = uniquePackId] { WorldTimers::Instance().ForgetFlashSale(id); };
}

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
    auto& offer = *ownerModalData;
    std::string heroId = Packs::HeroIn(offer.resourcesData);
    _miniIcon->SetSprite(IconOf(offer.uniquePackId));
    _imgHero->Show(heroId);
    _resourcePackHolder->SetActive(false);  // switched off first, so that the next offer's pack springs up, too
    _resourcePackHolder->SetActive(heroId.empty());
    SetContentFlashSale(heroId);
    _titleProfitText->SetText(Packs::ValueText(offer.profit));
    Packs::ShowRewards(_returnResourcesObj, offer.resourcesData);
    _actionButton->SetInteractable(true);
    _timeRemainElement->SetTimeRemain(TimeManager::Instance().NowInSeconds() +
                                          DataManager::Local<ShopData>().GetFlashSaleRemainingTime(offer.uniquePackId),
                                      TimeFormatType::AutoDetect, [this] { _actionButton->SetInteractable(false); });
    CheckButtonSwitch();
}

void FlashSaleModal::SetContentFlashSale(const std::string& heroId)
{
    using LocalizationUtils::GetShopLocalized;
    auto& sale = *FlashSale::Find(ownerModalData->uniquePackId);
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

std::vector<int32_t> FlashSaleModal::ActiveFlashSales()
{
    std::vector<int32_t> active;
    for (auto& sale : FLASH_SALES)
        if (FeatureUnlockChecker::IsFlashSaleActive(sale))
            active.push_back(sale.packId);
    return active;
}

void FlashSaleModal::CheckButtonSwitch()
{
    auto active = ActiveFlashSales();
    int32_t id = ownerModalData->uniquePackId;
    _previousButton->Object().SetActive(!active.empty() && active.front() != id);
    _nextButton->Object().SetActive(!active.empty() && active.back() != id);
}

// Goes round in a circle. If the shown offer has ended meanwhile, the first or the last one follows.
void FlashSaleModal::Switch(int step)
{
    auto active = ActiveFlashSales();
    if (active.empty())
        return;
    int count = int(active.size());
    int place = int(std::ranges::find(active, ownerModalData->uniquePackId) - active.begin());
    if (place == count)
        place = step > 0 ? -1 : 0;
    if (auto pack = DataManager::Config().Find<PackShopConfig>(active[size_t((place + step + count) % count)]))
    {
        ownerModalData->Take(*pack);
        Show();
    }
}

// The offer may have ended while the player looked at it, and a double tap receives it only once.
void FlashSaleModal::Receive()
{
    auto& offer = *ownerModalData;
    if (FeatureUnlockChecker::IsFlashSaleActive(*FlashSale::Find(offer.uniquePackId)))
    {
        Packs::Obtain({offer.uniquePackId, offer.resourcesData});
        if (offer.receiveRewardCallbackAction)
            offer.receiveRewardCallbackAction();
    }
    Close(true);
}
