/*
 * Shows the frames of a sprite animation on an interface image. The base class runs the animation
 * and calls the overrides here, which set, blend, tint or clear the image. Each does nothing when
 * no image is found.
 */
#include "game/presentation/ImageSpriteAnimator.h"

Image* ImageSpriteAnimator::Shown()
{
    if (!_image)
        _image = Object().Get<Image>();
    return _image.Get();
}

void ImageSpriteAnimator::Play(std::string_view animationName, float speed, bool playOneShot,
                               std::function<void()> callback, int32_t eventFrame, bool playBackwards,
                               LoopType loopType)
{
    // The running animation is exchanged before the base class sees the call, so that the frame
    // reached is kept. An unknown name leaves the current one in place here.
    if (auto animation = Find(animationName); animation && IsPlaying())
        MakeCurrent(std::move(animation));
    SpriteAnimator::Play(animationName, speed, playOneShot, std::move(callback), eventFrame, playBackwards, loopType);
}

void ImageSpriteAnimator::TintColor(Color color)
{
    if (auto* image = Shown())
        image->flash = color;
}

void ImageSpriteAnimator::ChangeFrame(int32_t frameIndex)
{
    auto* image = Shown();
    const SpriteRef* frame = CurrentAnimation() ? CurrentAnimation()->GetFrame(frameIndex) : nullptr;
    if (!image || !frame)
        return;
    image->SetSprite(*frame);
    image->SetNativeSize();
    // A blend left from the previous frame would otherwise lie over the new one.
    image->SetBlend({}, 0);
}

void ImageSpriteAnimator::ClearRenderer()
{
    if (auto* image = Shown())
        image->SetSprite({});
}

void ImageSpriteAnimator::ShowBetween(const SpriteRef* next, float share)
{
    if (auto* image = Shown(); image && next)
        image->SetBlend(*next, share);
}
