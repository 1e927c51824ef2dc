#pragma once

#include "game/core/ResourceSource.h"
#include "game/gameplay/MapArea.h"
#include "game/gameplay/gates/MapResourceGate.h"

class SpriteAnimation;
class SpriteAnimator;
struct WorldNPCExchangeConfigItem;

ENUM(NPCExchangeType, None = 0, WoodNPC, FoodNPC, GreenCrystal)

// A trader, who gives one thing for another, once. His object bears his id.
class NPCExchangeGate : public MapResourceGate, public IMapAreaPart
{
public:
    void Init(const std::string& belongedMapAreaId) override;

    void Describe(Fields& f) override;

protected:
    std::vector<ResourceData> GetRequiredResourcesData() const override;
    Payment PaidFor() const override { return {ResourceSpendSourceType::NPCExchangeGate, ExchangeId()}; }
    bool HasRoom() const override;
    void SaveData() override;
    void PlayUnlockedVisual(std::vector<ResourceData> price) override;

private:
    const std::string& ExchangeId() const { return Object().Name(); }
    RowRef<WorldNPCExchangeConfigItem> Row() const;
    NPCExchangeType ExchangeType() const;  // by what he wants
    void ShowDone(bool isDone);
    Task<> CompleteUnlockedAnimationAsync();

    Ref<RequireResourcePanel> _notiQuest;        // over his head: what he has
    Ref<Transform> _resourcesExchangeTransform;  // where it comes from
    Ref<SpriteAnimator> _spriteAnimator;
    std::vector<Asset<SpriteAnimation>> _spriteAnimation;  // waiting and served: for wood, for food, for crystals
};
