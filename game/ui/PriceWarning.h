#pragma once

#include "engine/interface/Label.h"
#include "game/core/ResourceData.h"

// Beside a label that says what something costs: red while the player is short of it.
//
//     _costText->Object().GetOrAdd<PriceWarning>().price = cost;
class PriceWarning : public Component
{
public:
    ResourceData price;

protected:
    void OnUpdate() override;
};
