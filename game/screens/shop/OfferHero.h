#pragma once

#include "game/presentation/ImageSpriteAnimator.h"

// The hero a window offers something of, his feet on its object's place.
class OfferHero : public Component
{
public:
    // How he stands about. Who has no picture yet is stood in for by the first of all heroes.
    static Task<Asset<SpriteAnimation>> LoadHeroIdleAnimationsAsync(std::string heroId, CancelToken token);

    void Show(const std::string& heroId);  // an empty id: nobody

private:
    Task<> PlayIdle(std::string heroId);

    std::string _heroId;
    Ref<SceneObject> _heroUI;
};
