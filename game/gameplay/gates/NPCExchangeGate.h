#pragma once

#include "game/core/ResourceSource.h"
#include "game/gameplay/MapArea.h"
#include "game/gameplay/gates/MapResourceGate.h"

class SpriteAnimation;
class SpriteAnimator;
struct WorldNPCExchangeConfigItem;

ENUM(NPCExchangeType, None = 0, WoodNPC, FoodNPC, GreenCrystal)

// A trader who exchanges one thing for another, once. The object's name is the trader's id.
class NPCExchangeGate : public MapResourceGate, public IMapAreaPart
{
public:
    void Init(const std::string& belongedMapAreaId) override;

    void Describe(Fields& f) override;

protected:
    void OnUpdate() override;
    std::vector<ResourceData> GetRequiredResourcesData() const override;
    Payment PaidFor() const override { return {ResourceSpendSourceType::NPCExchangeGate, ExchangeId()}; }
    UnlockedGateType Type() const override { return UnlockedGateType::NPCExchange; }
    bool HasRoom() const override;
    void SaveData() override;
    Task<> CompleteUnlockedAnimationAsync() override;

private:
    const std::string& ExchangeId() const { return Object().Name(); }
    RowRef<WorldNPCExchangeConfigItem> Row() const;
    NPCExchangeType ExchangeType() const;  // decided by the price
    void ShowDone(bool isDone);

    Ref<RequireResourcePanel> _notiQuest;        // shows the trader's goods over his head
    Ref<SceneObject> _wares;                     // what holds them
    Ref<Transform> _resourcesExchangeTransform;  // where the goods' pictures start
    Ref<SpriteAnimator> _spriteAnimator;
    std::vector<Asset<SpriteAnimation>> _spriteAnimation;  // waiting, served: for wood, food, crystals
};
