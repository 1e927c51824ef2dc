#pragma once

#include "engine/physics/Physics2D.h"
#include "game/core/TransformUtility.h"
#include "game/gameplay/MapZone.h"

class EntityModel;

// Something that belongs to an area and is told so whenever the area is shown: a fog, a gate.
class IMapAreaPart
{
public:
    virtual ~IMapAreaPart() = default;
    virtual void Init(const std::string& belongedMapAreaId) = 0;
};

// A piece of a map that comes and goes as a whole: a chunk of the valley, a floor of a dungeon. It is authored off.
class MapArea : public Component
{
public:
    const std::string& Id() const { return Object().Name(); }  // by which tables and quests name it
    void Show();
    void Hide();

    std::vector<Vec2> ChestSpawnPositions() const { return TransformUtility::ToWorld(Object(), _chestSpawnPositions); }
    virtual std::vector<MapZone*> MapZones() const;
    bool IsInFog(Vec2 place) const;  // that isn't lifted yet, also while the area is off

    FIELDS_OF(Component, _chestSpawnPositions)

protected:
    void OnAuthored() override;
    virtual void SetUpShow();  // who extends these calls them first, or last
    virtual void SetUpHide();

    // Lets them all come, a few a frame, so that nobody sees the picture halt.
    using Entities = std::vector<std::shared_ptr<EntityModel>>;
    Task<Entities> SpawnEntitiesAsync(std::vector<SpawnedMapZoneInfo> infos, CancelToken token);

private:
    std::vector<Vec2> _chestSpawnPositions;  // from its lower left corner
    std::vector<Ref<MapZone>> _mapZones;
    std::vector<Ref<IMapAreaPart>> _parts;
    bool _isCurrentlyShown = false;
};

// Stands where an area is, also while that is off: whoever comes near, or looks there, shows the area by it. The area
// hangs below it.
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
