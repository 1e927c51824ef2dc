#pragma once

#include "engine/interface/Image.h"
#include "game/presentation/SpriteAnimator.h"

// Animates an image of the interface: the one content names, else that of its own object. The image takes the size of
// each frame. Unless told otherwise it goes on while the game stands still.
class ImageSpriteAnimator : public SpriteAnimator
{
public:
    using SpriteAnimator::Play;

    ImageSpriteAnimator() { useScaledDeltaTime = false; }

    // If an animation is running, the new one goes on from the same frame.
    void Play(std::string_view animationName, float speed = 1, bool playOneShot = false,
              std::function<void()> eventTriggeredCallbackAction = nullptr, int32_t eventTriggeredFrame = -1,
              bool playBackwards = false, LoopType loopType = LoopType::Repeat) override;

    void TintColor(Color color) override;
    void ChangeFrame(int32_t frameIndex) override;
    void ClearRenderer() override;
    FIELDS_OF(SpriteAnimator, _image)

protected:
    void ShowBetween(const SpriteRef* next, float share) override;

private:
    Image* Shown();

    Ref<Image> _image;
};
