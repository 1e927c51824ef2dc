/*
 * Keeps a portal's state in MapData under the portal's own id, and announces and tracks its
 * construction.
 */
#include "game/gameplay/gates/TeleportGate.h"

#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameExtensions.h"
#include "game/core/TransitionedData.h"
#include "game/player/FirebaseManager.h"
#include "game/player/MapData.h"

bool TeleportGate::IsBuildingUnlocked() const
{
    return DataManager::Local<MapData>().GetStateTeleportationPortal(TeleportId());
}

// The base method is not called, so the saving, the message and the tracking all have to happen
// here.
void TeleportGate::SaveUnlockBuilding()
{
    DataManager::Local<MapData>().SetTeleportationPortalUnlocked(TeleportId());
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::ConstructTeleportation, TeleportId(), 1});
    FirebaseManager::TrackBuildingEvent("build", TeleportId(),
                                        GameExtensions::ToTrackingFormat(BuildingType::TeleportationPortal), 1);
}

// The window marks this portal as the team's place.
void TeleportGate::OpenBuilding()
{
    // Set before the base method runs, so that the window can already read it while opening.
    DataManager::Transitioned().SelectedTeleportGateId = TeleportId();
    BuildingGate::OpenBuilding();
}
