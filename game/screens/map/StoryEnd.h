#pragma once

#include "game/presentation/ImageSpriteAnimator.h"

// The story's last picture: the team in its valley, where every lantern burns again.
class StoryEnd : public Component
{
public:
    FIELDS_OF(Component, _heroes)

protected:
    void OnCreated() override;

private:
    std::vector<Ref<ImageSpriteAnimator>> _heroes;  // the leader's first
};
