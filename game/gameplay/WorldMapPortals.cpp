/*
 * Sends the team from one place to another: zooms out, takes the heroes off the map, moves the
 * camera and creates the team anew at the target. Going back through the outer portal is the same
 * journey with that portal's position as its target. The outer portal's place exists twice, in the
 * scene object and in MapData. The saved one decides whether the land around it is left in peace
 * and whether a journey removes the pair, so both have to be changed together.
 */
#include "game/gameplay/WorldMapPortals.h"

#include "engine/base/AtEnd.h"
#include "engine/drawing/Camera.h"
#include "game/core/PoolManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/ProximityManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/PortalGate.h"
#include "game/player/MapData.h"
#include "game/presentation/AudioConstants.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/VisualConstant.h"

using namespace PortalConstant;

namespace
{
constexpr float PEACE = 8, AWAY = 16;  // units from the player's portal: as far as enemies see, and off the screen

UseRef<SceneObject> CreatePortalGate(bool isOutBasePortalGate, Vec2 position)
{
    SceneObject& portal = PoolManager::Take(PORTAL_GATE_ID, position);
    portal.Get<PortalGate>()->Init(isOutBasePortalGate);
    return portal;
}

void Play(const char* sound)
{
    // The sound gets the audio controller's own life token and not the journey's, so cancelling a
    // journey does not cancel the sound.
    auto& audio = AudioController::Instance();
    audio.PlaySoundEffectAsync(sound, audio.Life()).Forget();
}

// A team without living heroes stays where it is. A journey needs the view for itself.
bool CanTravel()
{
    return WorldMapTeam::Middle() && !CameraManager::Instance().IsCameraViewLocked();
}

// The enemies forget the fight and are healed.
void LeaveWithEverybody()
{
    auto& entities = EntitiesManager::Instance();
    EntitiesManager::CurrentBattleIndex++;
    entities.RemoveAllHeroes();
    for (auto& enemy : entities.GetListEnemyActive())
    {
        enemy->body->StopActionByAllMeans();
        enemy->RestoreHp();
    }
}
}

// The two portals

void WorldMapPortals::SpawnOutAndInBasePortalGates(Vec2 point)
{
    // The outer portal is replaced on each call because its place changes. The inner one stays if
    // it exists, since its place comes from the map and not from the point.
    if (_outBasePortalObject)
        PoolManager::Remove(*_outBasePortalObject);
    _outBasePortalObject = CreatePortalGate(true, point);
    DataManager::Local<MapData>().SaveOutBasePortalGatePosition(point);
    if (!_inBasePortalObject)
        _inBasePortalObject = CreatePortalGate(false, WorldMapManager::Instance().BasePortalGatePosition());
}

void WorldMapPortals::RemovePortals()
{
    for (auto* portal : {&_outBasePortalObject, &_inBasePortalObject})
        if (*portal)
            PoolManager::Remove(**portal);
}

Task<> WorldMapPortals::RunTeleportToOutBaseAsync(bool isLastTime, CancelToken token)
{
    // This is checked before the saved place is cleared, so a journey that can't begin doesn't
    // cost the player the portal.
    if (!_outBasePortalObject || !CanTravel())
        co_return;
    if (isLastTime)
        DataManager::Local<MapData>().ClearOutBasePortalGatePosition();
    // The target is handed over as a plain position, so it stays valid when the journey removes
    // the portal it came from.
    co_await RunTeleportToPositionAsync(_outBasePortalObject->Position(), token);
}

bool WorldMapPortals::IsLeftInPeace(Vec2 place) const
{
    auto& map = DataManager::Local<MapData>();
    Vec2 portal = map.SavedOutBasePortalGatePosition();
    // A place 5 units from the portal is left in peace while the team is 20 units from the portal,
    // but not while it is 10 units away. Without living heroes the portal's own position stands in
    // for the team's; the distance is then 0 and the answer is false.
    return map.HasOutBasePortalGate() && Distance(place, portal) < PEACE &&
           Distance(WorldMapTeam::Middle().value_or(portal), portal) > AWAY;
}

// The journey. It uses real time because the game is paused meanwhile.

Task<> WorldMapPortals::RunTeleportToPositionAsync(Vec2 target, CancelToken token)
{
    if (!CanTravel())
        co_return;
    auto& camera = CameraManager::Instance();
    Play(AudioConstants::GENERAL_TELEPORT_OUT);
    CameraSequences::Instance().LockViewRegion();
    // Releases the view however the journey ends, also when a wait is cancelled. It asks for
    // Existing() because the sequences may already be gone when the scene closes.
    AtEnd release{[]
                  {
                      if (auto* sequences = CameraSequences::Existing())
                          sequences->UnlockViewRegion(false);
                  }};
    // The land there fills while the heroes leave, or the player would see how trees and enemies appear.
    Vec2 view = Camera::Main()->VisibleArea().size;
    // The box is given by its corner and size. For a target of (100, 40) and a view of 20 by 12
    // the corner is (90, 34), which puts the target in the middle.
    WorldMapManager::Instance().ShowChunksAround({target - view * 0.5f, view});
    co_await camera.ZoomToAsync(OrthographicType::ZoomOut, token);
    // The effects need the heroes' positions, so they come before LeaveWithEverybody removes the
    // heroes.
    for (auto* hero : EntitiesManager::Instance().Heroes())
        PoolManager::Take(VFXKey::PORTAL_HERO_DISAPPEAR_EFFECT_ID, hero->Position());
    co_await DelayUnscaled(DELAY_BEFORE_DISAPPEAR_HEROES_IN_MILLISECONDS, token);
    LeaveWithEverybody();
    co_await DelayUnscaled(DELAY_BEFORE_HEROES_TELEPORT_IN_MILLISECONDS, token);
    // A last journey has cleared the saved place by now, which is the sign to remove the pair. It
    // waits until the heroes have left, so the portal is still there while they disappear.
    if (!DataManager::Local<MapData>().HasOutBasePortalGate())
        RemovePortals();

    ProximityManager::Instance().AddConditionPositionCheckVisible(target, true);
    co_await camera.MoveToAsync(target, token);
    co_await camera.ZoomToAsync(OrthographicType::Normal, token);
    co_await DelayUnscaled(DELAY_BEFORE_SHOWING_HERO_APPEAR_EFFECTS_IN_MILLISECONDS, token);
    auto places = NavigationManager::PlacesAround(target);
    // Counts the selected heroes, not those on the map, who have just been removed. The index
    // wraps as in WorldMapTeam::Appear, so each effect stands where its hero will: five heroes on
    // three places take 0, 1, 2, 0, 1.
    for (size_t i = 0; i < WorldMapTeam::InOrder().size(); i++)
        PoolManager::Take(VFXKey::PORTAL_HERO_APPEAR_EFFECT_ID, places[i % places.size()]);
    Play(AudioConstants::GENERAL_TELEPORT_IN);
    co_await DelayUnscaled(DELAY_BEFORE_HEROES_RESPAWNED_IN_BASE_IN_MILLISECONDS, token);
    co_await WorldMapTeam::Appear(places, token);
}
