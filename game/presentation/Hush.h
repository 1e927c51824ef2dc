#pragma once

#include "engine/objects/Component.h"

// While this component is active, the game's music only comes through a filter group. Without a filter the game is
// silent, as during an advertisement, whatever opens meanwhile.
class Hush : public Component
{
public:
    std::string filter;
    FIELDS_OF(Component, filter)

    static bool IsSilent();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
