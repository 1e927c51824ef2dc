#pragma once

#include "game/core/ResourceSource.h"
#include "game/gameplay/MapArea.h"
#include "game/gameplay/gates/MapResourceGate.h"

struct SaveHeroConfigItem;

// A captive hero in a cage. Once freed, he belongs to the player, and joins the team if there is room. The cage's name
// is the gate's id.
class SaveHeroGate : public MapResourceGate, public IMapAreaPart
{
public:
    const std::string& GateID() const { return Object().Name(); }
    const std::string& SavedHeroId() const { return _savedHeroId; }

    void Init(const std::string& belongedMapAreaId) override;

    FIELDS_OF(MapResourceGate, spriteRendererTransform, _closedCage, _openCage)

protected:
    // The tutorial has a table of its own for its captives.
    virtual RowRef<SaveHeroConfigItem> GetSaveHeroItemInfo() const;

    void OnClickUnlockButtonActionCallback() override;
    std::vector<ResourceData> GetRequiredResourcesData() const override;
    Payment PaidFor() const override { return {ResourceSpendSourceType::SaveHeroGate, _savedHeroId}; }
    UnlockedGateType Type() const override { return UnlockedGateType::SaveHero; }
    void SaveData() override;
    Task<> CompleteUnlockedAnimationAsync() override;

    void ComeOut();  // the hero walks to the team

    Ref<Transform> spriteRendererTransform;  // the captive's figure

private:
    void ShowFigure();
    void Leave() { Object().SetActive(false); }
    void GoHome();
    void FadeAway(float delay = 0);

    Ref<SceneObject> _closedCage, _openCage;
    std::string _savedHeroId;
    bool _joinsTeam = false;
};
