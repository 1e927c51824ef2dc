/*
 * Replaces the row lookup and the unlock steps of the common gates: rows come from the tutorial's
 * tables, and an opened gate is tracked as a tutorial step. The fog gate does nothing but track in
 * UnlockMapFog, without calling the base; the captive's gate shows two dialogs before the hero
 * comes out.
 */
#include "game/modes/TutorialGates.h"

#include "engine/tasks/Wait.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/core/TimeManager.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/player/DataManager.h"
#include "game/player/FirebaseManager.h"

namespace
{
void Track(const std::string& step, const std::string& substep)
{
    FirebaseManager::TrackTutorialEvent(step, substep, 1, TimeManager::Instance().TotalElapsedTimeSinceStartUp());
}
}

RowRef<FogItem> TutorialFogGate::GetFogItemInfo() const
{
    return DataManager::Config().GetTutorialFogItemInfo(ownerMapFog->BelongedMapAreaId(), ownerMapFog->FogId());
}

void TutorialFogGate::UnlockMapFog()
{
    Track(TrackingKey::CLEAR_FOG, TrackingKey::FOG_CLEAR);
}

RowRef<SaveHeroConfigItem> TutorialSaveHeroGate::GetSaveHeroItemInfo() const
{
    return DataManager::Config().Find<TutorialSaveHeroConfig>(GateID());
}

// During this the game is paused, and the camera shows the captive.
Task<> TutorialSaveHeroGate::CompleteUnlockedAnimationAsync()
{
    _unlockPanel->SetVisibility(false);
    _dialogOnHeadFirst->SetActive(true);
    // Unscaled, so that the wait runs on while the game is paused. With the default of 1000 the
    // first dialog stays for 1000 ms, a gap of 500 follows and the second stays for 1000, so the
    // captive comes out after 2.5 seconds.
    co_await DelayUnscaled(_delayDuration, Life());
    _dialogOnHeadFirst->SetActive(false);
    co_await DelayUnscaled(_delayDuration / 2, Life());
    _dialogOnHeadSecond->SetActive(true);
    co_await DelayUnscaled(_delayDuration, Life());
    _dialogOnHeadSecond->SetActive(false);
    ComeOut();
    Track(fmt::format(fmt::runtime(TrackingKey::SAVE_HERO_FORMAT), SavedHeroId()), TrackingKey::SAVE_HERO);
}
