#pragma once

#include "engine/objects/SceneObject.h"

// Makes the button on its object open a window.
//
//     use ui_round settings
//         WindowButton window=prefab_modal_setting
class WindowButton : public Component
{
public:
    std::string window;

    FIELDS_OF(Component, window)

protected:
    void OnCreated() override;
};
