#pragma once

#include "engine/objects/SceneObject.h"

// Makes the button on its object open a window.
//
//     use ui_round settings
//         WindowButton window=prefab_modal_setting
class WindowButton : public Component
{
public:
    std::string window;  // the key of a modal
    std::string screen;  // or the key of a full view

    // For all components that name windows in content: reports an unknown window with its line.
    static void ExpectWindow(Fields& f, const std::string& key);

    void Describe(Fields& f) override;

protected:
    void OnCreated() override;
};
