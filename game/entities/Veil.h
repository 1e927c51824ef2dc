#pragma once

#include "engine/objects/Component.h"

#include <span>

class SpriteRenderer;

// Makes a thing transparent while it hides a fighter, or ground that is about to be struck.
class Veil
{
public:
    // `foot` is where the thing stands, `parts` all that is drawn of it; answers its opacity.
    float Update(Vec2 foot, std::span<SpriteRenderer* const> parts);
    bool IsLifted() const { return _opacity == 1; }

private:
    float _opacity = 1;
    double _veiledUntil = 0;  // game time
};

// For everything tall where the team walks: fades the sprite beside it, or the group above it in the list.
class Veiled : public Component
{
protected:
    void OnUpdate() override;

private:
    Veil _veil;
};
