#pragma once

#include "engine/objects/Component.h"

// Makes what stands before a fighter thinner: the player sees his team also behind a tree, and whom it fights.
class Veil
{
public:
    float Update(Vec2 feet, Vec2 size);  // of its picture; answers how opaque it is now
    bool IsLifted() const { return _opacity == 1; }

private:
    float _opacity = 1;
};

// For whatever is tall and stands where the team walks: thins the sprite beside it, or the group that comes before
// that.
class Veiled : public Component
{
protected:
    void OnUpdate() override;

private:
    Veil _veil;
};
