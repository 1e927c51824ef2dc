/*
 * Tells the player and the counters about the new limit when a storehouse is built. Opening a
 * finished storehouse just repeats the toasts, one for each resource that has a limit.
 */
#include "game/gameplay/gates/StorageGate.h"

#include "game/config/ResourceConstant.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/WalletData.h"
#include "game/player/WalletMessages.h"
#include "game/ui/ToastManager.h"

void StorageGate::SaveUnlockBuilding()
{
    // The building is saved first, so that the capacity read below is asked for after the change.
    BuildingGate::SaveUnlockBuilding();
    ShowCapacity();
    for (auto resource : Constant::LIST_RESOURCE_WITH_THRESHOLD)  // its counter shows how full the stores are
        Messenger::Publish(
            ResourceUpdatedMessage{resource, 0, DataManager::Local<WalletData>().GetResource(resource), true, false});
}

void StorageGate::ShowCapacity()
{
    for (auto resource : Constant::LIST_RESOURCE_WITH_THRESHOLD)
        ShowCapacity(resource);
}

void StorageGate::ShowCapacity(ResourceType resource)
{
    // The capacity is asked for without naming a resource, so each toast gives the same limit.
    ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(
        LocalizeKeys::SHOW_CAPACITY, LocalizationUtils::GetResourceLocalized(resource, 0),
        DataManager::Local<WalletData>().GetResourceCapacity()));
}
