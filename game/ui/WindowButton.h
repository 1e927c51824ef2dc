#pragma once

#include "engine/objects/SceneObject.h"

// Makes the button on its object open a window.
//
//     use ui_round settings
//         WindowButton window=prefab_modal_setting
class WindowButton : public Component
{
public:
    std::string window;  // a modal
    std::string screen;  // or a full view

    // For all that names windows in content: a mistake is reported with its line.
    static void ExpectWindow(Fields& f, const std::string& key);

    void Describe(Fields& f) override;

protected:
    void OnCreated() override;
};
