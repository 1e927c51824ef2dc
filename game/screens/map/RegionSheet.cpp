/*
 * Fills a picture of the world with pins and keeps their size steady while the picture is zoomed.
 * Initialize collects positions from the map, the quest data and the hero group, and AddPointer
 * turns each into a pin at the matching point of the picture. Pins start without an action; portal
 * and teleport pins get theirs through a second Init. Pins are kept in _pointers, which
 * OnLateUpdate goes through when the scale changes.
 */
#include "game/screens/map/RegionSheet.h"

#include "engine/content/Templates.h"
#include "game/config/WorldTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/QuestPointer.h"
#include "game/gameplay/gates/DungeonGate.h"
#include "game/gameplay/gates/TeleportGate.h"
#include "game/player/FirebaseManager.h"
#include "game/player/QuestsData.h"
#include "game/player/TrackingData.h"

Task<> RegionSheet::Initialize(Arguments)
{
    // Remembered as the scale at which the new pins have their right size; OnLateUpdate corrects
    // them only relative to it.
    _cachedScale = _contentHolderPointerElement->LocalScale();
    ShowPortalGates();
    ShowDungeonGates();
    ShowTeleportationPortals();
    ShowStoryQuest();
    AddPointer(_teamPointerElement, HeroesControlManager::Instance().HeroesGroupCenterHolder().Position());
    return {};
}

void RegionSheet::ShowPortalGates()
{
    auto add = [this](Vec2 position, PortalTriggerType trigger)
    {
        // The trigger is captured by value, since the tap comes long after this method has
        // returned. The final true also closes the map.
        AddPointer(_teleportPortalPointerElement, position)
            .Init([trigger] { Messenger::Publish(PortalTriggeredMessage{trigger}); }, true);
    };
    auto& map = MapManager::Instance();
    if (map.HasInBasePortal())
        add(map.InBasePortalPosition(), PortalTriggerType::TriggerInBasePortalGateInMinimap);
    if (map.HasOutBasePortal())
        add(map.OutBasePortalPosition(), PortalTriggerType::TriggerOutBasePortalGateInMinimap);
}

// Only gates of dungeons that the team has not cleared yet.
void RegionSheet::ShowDungeonGates()
{
    for (auto& gate : MapManager::Instance().GetDungeonGatesData())
        if (!gate.isUnlocked)
            AddPointer(gate.isDungeonGold ? _dungeonGoldPointerElement : _dungeonPointerElement, gate.worldPosition);
}

void RegionSheet::ShowStoryQuest()
{
    auto& player = DataManager::Local<QuestsData, TrackingData>();
    auto quest = DataManager::Config().Find<StoryQuestConfig>(player.CurrentStoryQuestId());
    if (!quest || player.GetQuestHasClaimed(GroupQuestType::StoryQuest, quest->id))
        return;
    // A zero position stands for a quest without a place, so it gets no pin.
    if (Vec2 position = QuestPointer::GetQuestPosition(*quest); position != Vec2{})
        AddPointer(_questPointerElement, position);
}

void RegionSheet::ShowTeleportationPortals()
{
    for (auto& gate : MapManager::Instance().GetTeleportGatesData())
    {
        auto& pointer =
            AddPointer(gate.isUnlocked ? _activeTeleportationPointerElement : _inactiveTeleportationPointerElement,
                       gate.worldPosition);
        // A locked gate only explains itself and leaves the map open. An unlocked one closes it
        // after the choice; if its config isn't found, the pin stays without an action.
        if (!gate.isUnlocked)
            pointer.Init([this] { ShowToast(LocalizationUtils::GetToastLocalized("need_build_teleport")); });
        else if (auto portal = DataManager::Config().Find<WorldTeleportPortalConfig>(gate.gateId))
            pointer.Init([portal] { OnClickTeleportationPointerElement(*portal); }, true);
    }
}

void RegionSheet::OnClickTeleportationPointerElement(const WorldTeleportPortalConfigItem& portal)
{
    // The new choice is stored before the message goes out, so a receiver can already read it. The
    // old id is kept for tracking.
    std::string from = std::exchange(DataManager::Transitioned().SelectedTeleportGateId, portal.id);
    Messenger::Publish(TeleportationSelectedMessage{portal.chunkId, portal.id});
    FirebaseManager::TrackTeleportEvent(from, portal.id);
}

MinimapPointerElement& RegionSheet::AddPointer(const std::string& pointerElement, Vec2 worldPosition)
{
    auto& pointer = *Templates::Instantiate(pointerElement, _pointersHolder.Get()).Get<MinimapPointerElement>();
    // Without an action the pin lets presses through. Callers may replace this by calling Init on
    // the returned pin.
    pointer.Init();
    pointer.SetAnchorPosition(GetMinimapAnchoredPosition(worldPosition));
    _pointers.push_back(pointer);
    return pointer;
}

// Scales linearly from world to picture, without clamping. If the view spans (-100, -50) to (100,
// 50) and the picture is 400 by 200, the world point (0, 25) lies (200, 150) from the reference
// rectangle's place. Neither side of the view may be zero, as both are divisors.
Vec2 RegionSheet::GetMinimapAnchoredPosition(Vec2 worldPosition) const
{
    Vec2 size = _worldMapViewMaxOrigin - _worldMapViewMinOrigin, from = worldPosition - _worldMapViewMinOrigin;
    return _pointerElementReferencedOriginRect->Place() +
           Vec2{from.x / size.x * _minimapViewWidth, from.y / size.y * _minimapViewHeight};
}

// The player zooms the picture; the pins on it keep their size.
void RegionSheet::OnLateUpdate()
{
    Vec2 scale = _contentHolderPointerElement->LocalScale();
    if (scale == _cachedScale)
        return;
    // Zooming from 1 to 2 halves each pin's own scale, and going on to 4 halves it again.
    // Multiplying, rather than setting a value, preserves the scale a pin's template came with.
    for (auto& pointer : _pointers)
        pointer->Object().SetLocalScale(pointer->Object().LocalScale() *
                                        Vec2{_cachedScale.x / scale.x, _cachedScale.y / scale.y});
    _cachedScale = scale;
}
