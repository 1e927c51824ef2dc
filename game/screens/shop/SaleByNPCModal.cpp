/*
 * Fills the window of a traveller's offer from its data, with a picture if the pack holds a hero.
 * Its one button gives the pack to the player, runs the caller's callback if there is one, and
 * closes the window.
 */
#include "game/screens/shop/SaleByNPCModal.h"

#include "game/config/WorldTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/DataManager.h"

Task<> SaleByNPCModal::Initialize(std::shared_ptr<SaleByNPCModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("the window of a traveller's offer was opened without one");
    _actionButton->tapped.Add([this] { Receive(); });
    std::string heroId = Packs::HeroIn(modalData->resourcesData);
    _imgHero->Show(heroId);
    // An empty id means that the pack has no hero, and the holder takes the picture's place. An id
    // without a row in the table merely leaves the glow off.
    _resourcePackHolder->SetActive(heroId.empty());
    auto hero = DataManager::Config().Find<HeroFragmentConfig>(heroId);
    _legendGlow->SetActive(hero && hero->rarityType == RarityType::Legend);
    SetContentSaleByNPC();
    Packs::ShowRewards(_returnResourcesObj, modalData->resourcesData);
    return {};
}

void SaleByNPCModal::SetContentSaleByNPC()
{
    // The id picks the texts: 7 gives npc_pack_content_7 and npc_pack_title_7.
    std::string id = std::to_string(ownerModalData->id);
    _contentMainText->SetText(LocalizationUtils::GetShopLocalized("npc_pack_content_" + id));
    _congratulationsText->SetText(LocalizationUtils::GetShopLocalized("npc_pack_title_" + id));
    _titleProfitText->SetText(Packs::ValueText(ownerModalData->profit));
}

void SaleByNPCModal::Receive()
{
    if (std::exchange(_isReceived, true))  // a double tap receives the offer only once
        return;
    Packs::Obtain({ownerModalData->uniquePackId, ownerModalData->resourcesData});
    if (ownerModalData->receiveRewardCallbackAction)
        ownerModalData->receiveRewardCallbackAction();
    Close(true);
}
