#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/core/ResourceData.h"

// Shows what something costs, red while the player is short of it.
void ShowPrice(const ResourceData& price, Image& icon, Label& amount);

// Keeps the label beside it red meanwhile.
class PriceWarning : public Component
{
public:
    ResourceData price;

protected:
    void OnUpdate() override;
};
