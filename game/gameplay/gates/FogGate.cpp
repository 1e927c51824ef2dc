/*
 * Lifts a fog for the price in its table row. The base class takes the payment, saves, and starts
 * the sequence that calls back here to announce the unlocking and fade the fog.
 */
#include "game/gameplay/gates/FogGate.h"

#include "engine/base/Preferences.h"
#include "game/config/ZoneTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/ResourceSource.h"
#include "game/core/TimeManager.h"
#include "game/player/DataManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/SaveConstant.h"

void FogGate::Init(MapFog& fog, bool isLifted)
{
    // Set before InitUnlockPanel, which asks for the price and so needs the fog's ids.
    ownerMapFog = fog;
    InitUnlockPanel();
    updateEnable = !isLifted;
    _fogGateGraphicActiveAnimate->SetActive(isLifted);
}

RowRef<FogItem> FogGate::GetFogItemInfo() const
{
    return DataManager::Config().GetWorldFogItemInfo(ownerMapFog->BelongedMapAreaId(), ownerMapFog->FogId());
}

std::vector<ResourceData> FogGate::GetRequiredResourcesData() const
{
    return GetFogItemInfo()->requiredResourceData;
}

MapResourceGate::Payment FogGate::PaidFor() const
{
    return {ResourceSpendSourceType::FogGate, ownerMapFog->FullFogId()};
}

Task<> FogGate::CompleteUnlockedAnimationAsync()
{
    // The fade runs on its own; this method doesn't wait for it.
    UnlockMapFog();
    ownerMapFog->PlayUnlockedAnimation();
    return {};
}

void FogGate::UnlockMapFog()
{
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::UnlockMapFog, ownerMapFog->FullFogId(), 1});
    // The stored number lets the tutorial event go out once, while the message above goes out for
    // each fog.
    if (Preferences::GetNumber(DataKey::FIRST_OPEN_FOG) != 0)
        return;
    Preferences::SetNumber(DataKey::FIRST_OPEN_FOG, 1);
    FirebaseManager::TrackTutorialEvent(TrackingKey::MAIN_WORLD, TrackingKey::FIRST_FOG, 1,
                                        TimeManager::Instance().TotalElapsedTimeSinceStartUp());
}
