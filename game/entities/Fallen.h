#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/objects/SceneObject.h"

class SpriteAnimation;
class SpriteRenderer;

// A tree that was just cut: it tips over, fades, and is gone.
class FelledTree : public Component
{
public:
    float fallDuration = 0.5f, fadeDuration = 0.25f;

    void Show(const SpriteRenderer& tree, bool toTheRight);

    FIELDS_OF(Component, fallDuration, fadeDuration)
};

// The picture of somebody who has just died: he falls, fades, and is gone.
class Fallen : public Component
{
public:
    float fadeDuration = 0.35f;

    void Show(const Asset<SpriteAnimation>& motion, bool faceRight);

    FIELDS_OF(Component, fadeDuration)
};
