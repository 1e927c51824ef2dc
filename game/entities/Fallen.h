#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/objects/SceneObject.h"

class SpriteAnimation;
class SpriteRenderer;

// A felled tree: it tips over and fades away.
class FelledTree : public Component
{
public:
    float fallDuration = 0.5f, fadeDuration = 0.25f;

    void Show(const SpriteRenderer& tree, bool toTheRight);

    FIELDS_OF(Component, fallDuration, fadeDuration)
};

// The picture of a character that has just died: it falls and fades away.
class Fallen : public Component
{
public:
    float fadeDuration = 0.35f;

    void Show(const Asset<SpriteAnimation>& motion, bool faceRight);

    FIELDS_OF(Component, fadeDuration)
};
