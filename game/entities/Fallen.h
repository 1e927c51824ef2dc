#pragma once

#include "engine/objects/SceneObject.h"

// The picture of somebody who has just died: he falls, fades, and is gone.
class Fallen : public Component
{
public:
    float fadeDuration = 0.35f;

    void Show(const std::string& figure, bool faceRight);

    FIELDS_OF(Component, fadeDuration)
};
