#pragma once

#include "game/config/BuildingType.h"
#include "game/gameplay/MapArea.h"
#include "game/gameplay/gates/MapResourceGate.h"
#include "game/player/FeatureUnlockedType.h"

// A building: first a ruin with a price, then a house whose sign opens the building's window. Only the guardian statue
// can be built before the guardian statue stands.
class BuildingGate : public MapResourceGate, public IMapAreaPart
{
public:
    ::BuildingType BuildingType() const { return _buildingType; }
    virtual bool IsBuildingUnlocked() const;
    bool IsSignShown() const { return _openPanel->Object().IsActive(); }  // the one that opens its window

    void Init(const std::string& belongedMapAreaId) override;

    void Describe(Fields& f) override;

protected:
    void OnUpdate() override;
    GateUnlockPanel& GetPanel() const override { return IsBuildingUnlocked() ? *_openPanel : *_unlockPanel; }
    std::vector<ResourceData> GetRequiredResourcesData() const override;
    Payment PaidFor() const override;
    UnlockedGateType Type() const override { return UnlockedGateType::Building; }
    void SaveData() override;
    void BeginToOpen() override;
    Task<> CompleteUnlockedAnimationAsync() override;

    virtual void SaveUnlockBuilding();
    virtual void OpenBuilding();

private:
    void ShowBuilt(bool isBuilt);
    void ShowOpenPanel();
    void TellWhatIsNew() const;

    ::BuildingType _buildingType = BuildingType::MainBuilding;
    std::string _window;                          // opened by the building's sign; may be empty
    std::optional<FeatureUnlockedType> _feature;  // the feature that becomes open once this is built
    Ref<WorldLabel> _nameBuilding;
    Ref<SceneObject> _activeGraphics, _unactiveGraphics;  // the house and the ruin
    Ref<BuildingOpenPanel> _openPanel;
    Ref<LevelLockPanel> _levelLock;   // may be absent
    bool isComingSoon = false;        // can't be built yet
    Ref<SceneObject> comingSoonText;  // may be absent
    int32_t _levelRequired = 0;
};
