#pragma once

#include "game/gameplay/MapArea.h"
#include "game/gameplay/gates/MapGate.h"

// A dungeon's gate for the map's screens.
struct DungeonGateData
{
    std::string dungeonGateId;
    bool isDungeonGold = false;
    bool isUnlocked = false;
    Vec2 worldPosition;
};

// Leads down into a dungeon until the team has brought up its reward. It bears the dungeon's id, in progress as well.
class DungeonGate : public MapGate, public IMapAreaPart
{
public:
    const std::string& DungeonGateId() const { return Object().Name(); }
    bool IsDungeonGold() const { return _isDungeonGold; }
    bool IsDungeonGateUnlocked() const;  // it has served

    void Init(const std::string& belongedMapAreaId) override;

    FIELDS_OF(MapGate, _isDungeonGold, _activeGraphics, _unactiveGraphics)

protected:
    void OnClickUnlockButtonActionCallback() override;

private:
    std::string _belongedMapAreaId;
    bool _isDungeonGold = false;
    Ref<SceneObject> _activeGraphics, _unactiveGraphics;  // the way down, and what is left of it
};
