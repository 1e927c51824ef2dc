#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/presentation/ImageSpriteAnimator.h"

// A hero as he stands and walks in a window.
class HeroUI : public Component
{
public:
    enum class CharacterAnimationState { Idle = 1, Move };

    void Init(const std::string& heroId);  // a hero without animations looks like the default hero
    void PlayCharacterAnimationState(CharacterAnimationState state);
    void SetFaceRight(bool isRight);  // figures are drawn looking left

    FIELDS_OF(Component, _characterSpriteAnimation)

private:
    Ref<ImageSpriteAnimator> _characterSpriteAnimation;
    Asset<SpriteAnimation> _idle, _move;
};
