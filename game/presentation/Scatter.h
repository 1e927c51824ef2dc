#pragma once

#include "engine/objects/SceneObject.h"

// Dresses a box with copies of templates, evenly and the same way each time. They stand only on one kind of ground (its
// sign on the map of the Ground above or beside it), and clear of colliders.
//
//     Scatter size=(36, 8) kinds=(tree_pine_1, bush_1) spacing=3
class Scatter : public Component
{
public:
    Vec2 size{10, 10};               // from its object to the upper right
    std::vector<std::string> kinds;  // templates; one named twice comes twice as often
    float spacing = 3;               // between neighbours, about
    float room = 0.5f;               // that stays free around each
    float share = 1;                 // of the places that are taken
    std::string ground = "g";
    int32_t seed = 1;

    FIELDS_OF(Component, size, kinds, spacing, room, share, ground, seed)

protected:
    void OnStarted() override;
};
