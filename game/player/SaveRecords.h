#pragma once

#include "engine/base/Fields.h"
#include "game/core/GameTypes.h"

// The small records inside the player's saved components. Their stored names are fixed, misspelt ones included.

// A recruitment card.
struct UserGachaHeroData
{
    std::string fragmentId;  // the hero
    RarityType rarityType = RarityType::Common;
    int32_t rateRecruit = 0;  // weight of the card when one is drawn
    int32_t numberFragment = 0;
    bool previouslyReceived = false;

    void Describe(Fields& f)
    {
        f.Add(fragmentId, {"0", "fragment_id"});
        f.Add(rarityType, {"1", "rarity"});
        f.Add(rateRecruit, {"2", "rate"});
        f.Add(numberFragment, {"3", "number_fragment"});
        f.Add(previouslyReceived, {"4", "is_received"});
    }
};
