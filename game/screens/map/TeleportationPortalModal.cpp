/*
 * Lists the configured portals and handles the player's choice of one. Initialize pairs each
 * config row with the player's unlock state for it, an element draws one such pair, and a tap on
 * its button leads back to OnSelect. SelectedTeleportGateId in the transitioned data says where
 * the team stands: IsHere compares with it, and an accepted choice overwrites it.
 */
#include "game/screens/map/TeleportationPortalModal.h"

#include "game/config/WorldTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/PortalMessages.h"
#include "game/player/FirebaseManager.h"
#include "game/player/MapData.h"

bool TeleportationItemUIData::IsHere() const
{
    return teleportationPortalConfigItem->id == DataManager::Transitioned().SelectedTeleportGateId;
}

void TeleportationItemElement::Init(const TeleportationItemUIData& item, OnClick onClick)
{
    ListCellView::Init(item, onClick);
    _selectButton->SetAction([item, onClick] { onClick(item); });
    auto& portal = *item.teleportationPortalConfigItem;
    _currentLocationLabel->SetActive(item.IsHere());
    _lockedOverlay->SetActive(!item.userTeleportationData->hasUnlocked);
    _power->SetActive(portal.powerRecomment > 0);
    _powerRecommendText->SetText(std::to_string(portal.powerRecomment));
    _nameText->SetText(LocalizationUtils::GetTeleportationLocalized(portal.namePortal));
    _backgroundImage->SetSprite({SpriteAtlasKey::SPRITE_PORTAL_ATLAS, portal.id});
}

// If the team stands at no portal, the list shows the last one.
void TeleportationItemsContainer::ScrollToCurrentLocation()
{
    auto here = std::ranges::find_if(data, [](auto& item) { return item.IsHere(); });
    // Without a match the search ends one past the last item, and the minimum brings that back
    // into the list. With 7 items the index 7 becomes 6, and with 3 cells per row that leads to
    // row 2.
    auto index = std::min<std::ptrdiff_t>(here - data.begin(), std::ptrdiff_t(data.size()) - 1);
    JumpToDataIndex(int32_t(index) / numberOfCellsPerRow);
}

Task<> TeleportationPortalModal::Initialize(std::shared_ptr<ModalData>)
{
    std::vector<TeleportationItemUIData> items;
    // If the table isn't loaded, the list stays empty. Each item takes the table along with the
    // pointer to its row.
    if (auto portals = DataManager::Config().Loaded<WorldTeleportPortalConfig>())
        for (auto& portal : portals->items)
            items.push_back({{portals, &portal}, DataManager::Local<MapData>().GetTeleportationPortal(portal.id)});
    std::ranges::reverse(items);
    _teleportationItemsContainer->Init(std::move(items), [this](auto& item) { OnSelect(item); });
    return {};
}

void TeleportationPortalModal::OnSelect(const TeleportationItemUIData& item)
{
    if (item.IsHere())
        return ShowToast(LocalizationUtils::GetTeleportationLocalized(LocalizeKeys::UNABLE_MOVE_CURRENT_LOCATION));
    if (!item.userTeleportationData->hasUnlocked)
        return ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::NEED_TO_BUILD_TELEPORTATION));
    auto& [chunkId, id, namePortal, power] = *item.teleportationPortalConfigItem;
    // The new id is stored before the message goes out, so a subscriber that asks IsHere already
    // gets the new place. The exchange hands back the old id, which the tracking needs.
    std::string from = std::exchange(DataManager::Transitioned().SelectedTeleportGateId, id);
    Messenger::Publish(TeleportationSelectedMessage{chunkId, id});
    Close(true);
    FirebaseManager::TrackTeleportEvent(from, id);
}
