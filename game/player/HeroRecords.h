/*
 * Saved records of recruitment cards and owned heroes. Describe ties each field to its stored
 * keys, so reading and writing share one list.
 */
#pragma once

#include "engine/base/Fields.h"
#include "game/core/RarityType.h"

// A recruitment card.
struct UserGachaHeroData
{
    std::string fragmentId;  // the hero
    RarityType rarityType = RarityType::Common;
    int32_t rateRecruit = 0;  // weight of the card when one is drawn
    int32_t numberFragment = 0;
    bool previouslyReceived = false;
    Json strangers;

    void Describe(Fields& f)
    {
        // The keys belong to the stored data: renaming or reusing one would break the match with
        // existing saves.
        f.Add(fragmentId, {"0", "fragment_id"});
        f.Add(rarityType, {"1", "rarity"});
        f.Add(rateRecruit, {"2", "rate"});
        f.Add(numberFragment, {"3", "number_fragment"});
        f.Add(previouslyReceived, {"4", "is_received"});
    }
};

// An owned hero.
struct UserHeroFragmentData
{
    std::string id;
    int32_t fragmentsCount = 0;
    bool isSelected = false;  // in the world's team
    bool isLeader = false;
    int32_t level = 0;
    int32_t power = 0;
    int32_t indexPosition = 0;  // in the team
    bool isUnobtainedHeroElements = false;
    int32_t rarityType = 0;
    Json strangers;

    // Leaves the id empty and the level at 0, for a record whose fields are filled afterwards.
    UserHeroFragmentData() = default;
    // A newly won hero starts at level 1 with one fragment, outside the team.
    explicit UserHeroFragmentData(std::string heroId) : id(std::move(heroId)), fragmentsCount(1), level(1) {}

    bool Compare(std::string_view heroId) const { return id == heroId; }

    void Describe(Fields& f)
    {
        f.Add(id, {"0", "fragment_id"});
        // The spelling of this key must stay, since saved data uses it.
        f.Add(fragmentsCount, {"1", "frangment_count"});
        f.Add(isSelected, {"2", "selected"});
        f.Add(isLeader, {"3", "leader"});
        f.Add(level, {"4", "level"});
        f.Add(power, {"5", "power"});
        f.Add(indexPosition, {"6", "position_index"});
        f.Add(isUnobtainedHeroElements, {"7", "is_unobtained"});
        f.Add(rarityType, {"8", "rarity"});
    }
};
