#pragma once

#include "game/presentation/ImageSpriteAnimator.h"

// The hero who belongs to a window's offer, with his feet at the object's place.
class OfferHero : public Component
{
public:
    // A hero's idle animation. Heroes without one use the default hero's.
    static Task<Asset<SpriteAnimation>> LoadHeroIdleAnimationsAsync(std::string heroId, CancelToken token);

    void Show(const std::string& heroId);  // an empty id hides the hero

private:
    Task<> PlayIdle(std::string heroId);

    std::string _heroId;
    Ref<SceneObject> _heroUI;
};
