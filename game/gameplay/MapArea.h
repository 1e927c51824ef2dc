#pragma once

#include "engine/physics/Physics2D.h"
#include "game/core/TransformUtility.h"
#include "game/gameplay/MapZone.h"

class EntityModel;

// A part of an area, such as a fog or a gate, that is set up whenever the area is shown.
class IMapAreaPart
{
public:
    virtual ~IMapAreaPart() = default;
    virtual void Init(const std::string& belongedMapAreaId) = 0;
};

// A piece of a map that appears and disappears as a whole: a chunk of the valley, a floor of a dungeon. Authored areas
// are switched off.
class MapArea : public Component
{
public:
    const std::string& Id() const { return Object().Name(); }  // the name that tables and quests use
    void Show();
    void Hide();

    std::vector<Vec2> ChestSpawnPositions() const { return TransformUtility::ToWorld(Object(), _chestSpawnPositions); }
    virtual std::vector<MapZone*> MapZones() const;
    bool IsInFog(Vec2 place) const;  // under a fog that isn't lifted yet; also works while the area is off

    FIELDS_OF(Component, _chestSpawnPositions)

protected:
    void OnAuthored() override;
    virtual void SetUpShow();  // overrides call these, too
    virtual void SetUpHide();

    // Creates all entities, spread over some frames, so that the picture never halts.
    using Entities = std::vector<std::shared_ptr<EntityModel>>;
    Task<Entities> SpawnEntitiesAsync(std::vector<SpawnedMapZoneInfo> infos);

private:
    std::vector<Vec2> _chestSpawnPositions;  // from the area's lower left corner
    std::vector<Ref<MapZone>> _mapZones;
    std::vector<Ref<IMapAreaPart>> _parts;
    bool _isCurrentlyShown = false;
};

// Marks the place of an area, also while the area is off, and shows the area when the team or the camera comes near.
// The area is a child of this object.
class MapAreaScenePart : public Component
{
public:
    MapArea& Area() const { return *_mapArea; }
    const std::string& MapAreaId() const { return _mapArea->Id(); }
    Box Bounds() const { return Object().Get<Collider2D>()->Bounds(); }
    void Show() { _mapArea->Show(); }
    void Hide() { _mapArea->Hide(); }

protected:
    void OnAuthored() override { _mapArea = Object().GetInChildren<MapArea>(true); }

private:
    Ref<MapArea> _mapArea;
};
