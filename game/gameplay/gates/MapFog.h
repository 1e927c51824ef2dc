#pragma once

#include "engine/drawing/FogLayer.h"
#include "game/gameplay/MapArea.h"

class FogGate;

// Fog over a part of an area; nobody walks through it. It is lifted at its gate, once and for good. Its object's name
// is the number by which the tables know it, the walls below that end the way.
class MapFog : public Component, public IMapAreaPart
{
public:
    const std::string& FogId() const { return Object().Name(); }
    const std::string& BelongedMapAreaId() const { return _belongedMapAreaId; }
    std::string FullFogId() const { return _belongedMapAreaId + "_" + FogId(); }  // as progress knows it
    ::FogGate& FogGate() const { return *_fogGate; }

    static bool IsHidden(Vec2 place);  // below any fog

    void Init(const std::string& belongedMapAreaId) override;
    void SaveUnlockGateData();

    void PlayUnlockedAnimation();
    void PlayReappearAnimation();  // also of a lifted one, which stays lifted in the player's progress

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
