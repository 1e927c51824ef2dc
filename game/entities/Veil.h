#pragma once

#include "engine/objects/Component.h"

// Makes a thing transparent while it hides a fighter, or ground that is about to be struck.
class Veil
{
public:
    float Update(Vec2 feet, Vec2 size);  // `size` is that of the picture; answers its opacity
    bool IsLifted() const { return _opacity == 1; }

private:
    float _opacity = 1;
};

// For everything tall where the team walks: fades the sprite beside it, or the group above it in the list.
class Veiled : public Component
{
protected:
    void OnUpdate() override;

private:
    Veil _veil;
};
