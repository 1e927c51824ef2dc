/*
 * Fills one cell of the item list from an equipment record. The frame, icon and level come from
 * the record itself; the badges and covers also depend on the player's level, the score of the
 * worn item and the id selected in the window. These are read during Init, so a later change shows
 * when the list is initialized again.
 */
#include "game/screens/heroes/EquipmentElementItem.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/InventoryData.h"
#include "game/player/WalletData.h"
#include "game/ui/ResourceIcons.h"

void EquipmentElementItem::Init(const std::shared_ptr<EquipmentData>& equipmentData, OnClick onSelect)
{
    ListCellView::Init(equipmentData, onSelect);
    _selectItemButton->SetAction([equipmentData, onSelect] { onSelect(equipmentData); });

    auto& player = DataManager::Local<InventoryData, WalletData>();
    auto& item = *equipmentData;
    _rarityImage->SetSprite(ResourceIcons::FrameOf(item.EquipmentRarity));
    _iconEquipment->SetSprite(ResourceIcons::Of(item));
    _levelText->SetText(
        fmt::format("{}. {}", LocalizationUtils::GetGeneralLocalized(LocalizeKeys::LEVEL_SHORT), item.Level));
    _lockImage->SetActive(item.IsLock);
    _iconEquipped->SetActive(item.IsEquipped);
    _iconSelected->SetActive(item.UId == CurrentSelectUId);
    _insufficientContainer->SetActive(player.PlayerLevel() < item.Level);
    _needIdentifyContainer->SetActive(item.IsNeedIdentify);
    int64_t wornScore = player.GetScoreOfEquipmentEquipped(item.EquipmentType);
    // With a worn score of 120, an item of 150 gets the badge and an item of 120 does not. A worn
    // score of 0 or less gives no badge.
    _betterIconImage->SetActive(wornScore > 0 && wornScore < item.Score());
}
