#pragma once

#include "engine/drawing/FogLayer.h"
#include "game/gameplay/MapArea.h"

class FogGate;

// Fog over a part of an area, which nobody can walk through. It is lifted at its gate, once and for good. The object's
// name is the fog's id in the tables; walls among its children block the way.
class MapFog : public Component, public IMapAreaPart
{
public:
    const std::string& FogId() const { return Object().Name(); }
    const std::string& BelongedMapAreaId() const { return _belongedMapAreaId; }
    std::string FullFogId() const { return _belongedMapAreaId + "_" + FogId(); }  // the id in the player's progress
    ::FogGate& FogGate() const { return *_fogGate; }

    static bool IsHidden(Vec2 place);  // whether the place lies under any fog

    void Init(const std::string& belongedMapAreaId) override;
    void SaveUnlockGateData();

    void PlayUnlockedAnimation();
    void PlayReappearAnimation();  // also brings back a lifted fog; the player's progress stays as it is

    void Describe(Fields& f) override;

protected:
    void OnEnabled() override { s_unlifted.push_back(this); }
    void OnDisabled() override { std::erase(s_unlifted, this); }

private:
    void SetCurrentFog() const;

    static inline std::vector<MapFog*> s_unlifted;

    std::string _belongedMapAreaId;
    Ref<::FogGate> _fogGate;
};
