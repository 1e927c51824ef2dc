#pragma once

#include "engine/objects/Component.h"

// Lies over the game: while its object is there, music comes only through a filter group; without one nothing is heard
// of the game, as during an advertisement.
class Hush : public Component
{
public:
    std::string filter;
    FIELDS_OF(Component, filter)

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
