/*
 * Gives the general popups their button actions and content. Both Initialize methods finish their
 * work without awaiting anything, and both accept missing data.
 */
#include "game/ui/GeneralPopups.h"

#include "engine/content/Templates.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/ui/ReturnResourcesObj.h"
#include "game/ui/StorePage.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

Task<> NotEnoughResourceModal::Initialize(std::shared_ptr<NotEnoughResourceModalData> modalData)
{
    _cancelButton->tapped.Add([this] { Close(false); });
    // This doesn't close the window itself; only the cancel button does so here.
    _shopNowButton->tapped.Add([] { WindowNavigator::Instance().LoadModal({ModalId::SHOP, false}).Forget(); });
    // Without data, or when the resource isn't to be named, the general text appears.
    _descriptionText->SetText(
        modalData && modalData->specificResource
            ? LocalizationUtils::GetShortageLocalized(modalData->resourceType)
            : LocalizationUtils::GetToastLocalized(LocalizeKeys::NOT_ENOUGH_RESOURCE_DESCRIPTION));
    return {};
}

Task<> RewardModal::Initialize(std::shared_ptr<RewardModalData> modalData)
{
    _confirmButton->tapped.Add([this] { Close(true); });
    // Without data there are no cells, but the confirm button still closes the window.
    if (modalData)
        for (auto& reward : modalData->rewards)
            Templates::Instantiate(_rewardCell, _containerReturnResourcesObjReward.Get())
                .Get<ReturnResourcesObj>()
                ->Init(reward);
    return {};
}

void PopupUpdateVersion::OnCreated()
{
    _storeButton->Object().SetActive(StorePage::Exists());
    _storeButton->tapped.Add([] { StorePage::Open(); });
}
