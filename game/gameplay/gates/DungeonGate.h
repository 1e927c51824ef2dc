#pragma once

#include "game/gameplay/MapArea.h"
#include "game/gameplay/gates/MapGate.h"

// What the map's windows show of a dungeon's gate.
struct DungeonGateData
{
    std::string dungeonGateId;
    bool isDungeonGold = false;
    bool isUnlocked = false;
    Vec2 worldPosition;
};

// The way into a dungeon, until the team has brought the dungeon's reward back. The object's name is the dungeon's id,
// also in the player's progress.
class DungeonGate : public MapGate, public IMapAreaPart
{
public:
    const std::string& DungeonGateId() const { return Object().Name(); }
    bool IsDungeonGold() const { return _isDungeonGold; }
    bool IsDungeonGateUnlocked() const;  // the reward is won, and the gate closed for good

    void Init(const std::string& belongedMapAreaId) override;

    FIELDS_OF(MapGate, _isDungeonGold, _activeGraphics, _unactiveGraphics)

protected:
    void OnClickUnlockButtonActionCallback() override;

private:
    std::string _belongedMapAreaId;
    bool _isDungeonGold = false;
    Ref<SceneObject> _activeGraphics, _unactiveGraphics;  // the open way down, and its ruin
};
