/*
 * Declares a modal with a scrolling list of portals, of which the player picks one.
 * TeleportationItemUIData joins the config row and the player's own state, so a cell can draw
 * itself and OnSelect can decide without another lookup.
 */
#pragma once

#include "engine/interface/Label.h"
#include "game/config/ConfigTable.h"
#include "game/player/MapData.h"
#include "game/ui/ListCellView.h"
#include "game/ui/Modal.h"
#include "game/ui/PerfectButton.h"

// Naming the row type is enough here; the source file, which reads its members, includes the
// tables.
struct WorldTeleportPortalConfigItem;

struct TeleportationItemUIData
{
    RowRef<WorldTeleportPortalConfigItem> teleportationPortalConfigItem;
    std::shared_ptr<UserTeleportationData> userTeleportationData;

    bool IsHere() const;  // the team stands at this portal
};

class TeleportationItemElement : public ListCellView<TeleportationItemUIData>
{
public:
    void Init(const TeleportationItemUIData& item, OnClick onClick) override;
    // Switches only the content holder; the other fields keep what the last Init gave them.
    void SetVisibility(bool isVisible) override { _contentHolder->SetActive(isVisible); }

    FIELDS_OF(ListCellView, _contentHolder, _lockedOverlay, _currentLocationLabel, _selectButton, _backgroundImage,
              _power, _powerRecommendText, _nameText)

private:
    Ref<SceneObject> _contentHolder, _lockedOverlay, _currentLocationLabel;
    Ref<PerfectButton> _selectButton;
    Ref<Image> _backgroundImage;
    Ref<SceneObject> _power;  // the power that the place's enemies demand; hidden for a village
    Ref<Label> _powerRecommendText, _nameText;
};

using TeleportationItemsRow = ListCellViewsRow<TeleportationItemUIData>;

class TeleportationItemsContainer : public ListCellViewsContainer<TeleportationItemUIData>
{
public:
    // Needs the items in place, and turns an item's index into that of its row.
    void ScrollToCurrentLocation();
};

// The player chooses where the portal leads. The newest portals come first.
class TeleportationPortalModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    // Relies on Initialize having filled the container.
    void OnEntered() override { _teleportationItemsContainer->ScrollToCurrentLocation(); }

    FIELDS_OF(Modal, _teleportationItemsContainer)

private:
    // Refuses the current and locked portals with a toast and leaves the modal open.
    void OnSelect(const TeleportationItemUIData& item);

    Ref<TeleportationItemsContainer> _teleportationItemsContainer;
};
