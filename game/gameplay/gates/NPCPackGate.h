#pragma once

#include "game/gameplay/MapArea.h"
#include "game/gameplay/gates/MapGate.h"

// Somebody at the wayside who offers a pack from the shop.
class NPCPackGate : public MapGate, public IMapAreaPart
{
public:
    void Init(const std::string& belongedMapAreaId) override;

protected:
    virtual bool CanShow() const { return true; }
};

// Offers a pack with a hero, until the player has that hero.
class OwnHeroNPCPackGate : public NPCPackGate
{
public:
    int32_t PackId() const { return packId; }

    FIELDS_OF(NPCPackGate, heroId, packId)

protected:
    bool CanShow() const override;
    void OnClickUnlockButtonActionCallback() override;

private:
    std::string heroId;
    int32_t packId = 0;
};
