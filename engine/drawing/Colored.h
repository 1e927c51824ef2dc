#pragma once

#include "engine/base/Math.h"

// A component with a colour that tweens may change: a sprite, a label, an image, a text. Groups have only opacity.
class IColored
{
public:
    virtual ~IColored() = default;
    virtual Color GetColor() const = 0;
    virtual void SetColor(Color color) = 0;
};

// The component that makes everything below its object part of the interface. Tweens run on unscaled time there.
class ICanvas
{
public:
    virtual ~ICanvas() = default;
};
