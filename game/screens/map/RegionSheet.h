#pragma once

#include "engine/content/TemplateKey.h"
#include "game/screens/map/MinimapPointerElement.h"
#include "game/ui/Sheet.h"

struct WorldTeleportPortalConfigItem;

// A picture of the valley with pins for the team, the story's quest, portals and dungeons. A press on a portal's pin
// leads there. The pins never move, for the game is paused while the sheet is open.
class RegionSheet : public Sheet<>
{
public:
    Task<> Initialize(Arguments args) override;

    FIELDS_OF(Sheet, _worldMapViewMinOrigin, _worldMapViewMaxOrigin, _minimapViewWidth, _minimapViewHeight,
              _pointerElementReferencedOriginRect, _contentHolderPointerElement, _pointersHolder, _teamPointerElement,
              _questPointerElement, _activeTeleportationPointerElement, _inactiveTeleportationPointerElement,
              _teleportPortalPointerElement, _dungeonPointerElement, _dungeonGoldPointerElement)

protected:
    void OnLateUpdate() override;

private:
    void ShowPortalGates();
    void ShowDungeonGates();
    void ShowStoryQuest();
    void ShowTeleportationPortals();

    MinimapPointerElement& AddPointer(const std::string& pointerElement, Vec2 worldPosition);
    Vec2 GetMinimapAnchoredPosition(Vec2 worldPosition) const;
    static void OnClickTeleportationPointerElement(const WorldTeleportPortalConfigItem& portal);

    // The part of the world that the picture shows, and its place on the picture
    Vec2 _worldMapViewMinOrigin, _worldMapViewMaxOrigin;
    float _minimapViewWidth = 0, _minimapViewHeight = 0;
    Ref<RectTransform> _pointerElementReferencedOriginRect;

    Ref<SceneObject> _contentHolderPointerElement;  // zoomed by the player
    Ref<SceneObject> _pointersHolder;
    TemplateKey _teamPointerElement, _questPointerElement, _activeTeleportationPointerElement,
        _inactiveTeleportationPointerElement, _teleportPortalPointerElement, _dungeonPointerElement,
        _dungeonGoldPointerElement;

    std::vector<Ref<MinimapPointerElement>> _pointers;
    Vec2 _cachedScale;  // the content's scale for which the pins have their size
};
