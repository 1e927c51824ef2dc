#pragma once

#include "game/presentation/SpriteAnimation.h"

#include "engine/objects/ObjectFields.h"
#include "engine/objects/SceneObject.h"

class SpriteRenderer;

// Plays one of its named animations, frame by frame.
class SpriteAnimator : public Component
{
public:
    std::vector<Asset<SpriteAnimation>> animations;
    bool useScaledDeltaTime = true;
    int32_t initFrame = 0;

    // A play that is running goes on as it is and only takes the new flags and callback. Only a one-shot whose event
    // would never come, as it is past that frame, begins anew.
    //
    // The event comes when playback steps onto its frame, so never for the frame it starts with.
    virtual void Play(std::string_view animationName, float speed = 1, bool playOneShot = false,
                      std::function<void()> eventTriggeredCallbackAction = nullptr, int32_t eventTriggeredFrame = -1,
                      bool playBackwards = false, LoopType loopType = LoopType::Repeat);
    void Play(Asset<SpriteAnimation> animation, float speed = 1, bool playOneShot = false,
              std::function<void()> eventTriggeredCallbackAction = nullptr, int32_t eventTriggeredFrame = -1,
              bool playBackwards = false, LoopType loopType = LoopType::Repeat);
    // The first of the list.
    void Play(float speed, bool playOneShot = false, std::function<void()> eventTriggeredCallbackAction = nullptr,
              int32_t eventTriggeredFrame = -1, bool playBackwards = false, LoopType loopType = LoopType::Repeat);

    // Once from the start and at that speed, whatever runs: for blows, which may be struck again before their motion
    // has ended. `landed` comes on the event frame that the animation has itself.
    void PlayAnew(Asset<SpriteAnimation> animation, float speed, std::function<void()> landed);

    void Resume() { _playing = _framesInAnimation > 0; }
    void Stop();     // calls AnimationStoppedAction, too
    void Restart();  // from the frame it began with; a stopped one stays stopped
    bool IsPlaying() const { return _playing; }
    int32_t FrameIndex() const { return _frameIndex; }
    const Asset<SpriteAnimation>& CurrentAnimation() const { return _currentAnimation; }

    float GetAnimationTime(std::string_view animationName) const;  // seconds at speed 1; 0 for an unknown one
    void SetAnimationTime(float time);
    void SetAnimationNormalizedTime(float share);

    void UpdateUseScaledDeltaTime(bool useScaled) { useScaledDeltaTime = useScaled; }
    void ResetUseScaledDeltaTime() { useScaledDeltaTime = _originalUseScaledDeltaTime; }

    // When a one-shot play has shown its last frame to the end, and at each Stop. Playing something else is no stop.
    std::function<void()> AnimationStoppedAction;
    std::function<void()> CurrentSkillEventTriggeredCallbackAction;
    int32_t CurrentEventTriggeredFrame = -1;

    virtual void TintColor(Color) {}  // blends towards that colour by its opacity
    virtual void ChangeFrame(int32_t) {}
    virtual void ClearRenderer() {}

    void Describe(Fields& f) override;

protected:
    void OnCreated() override { _originalUseScaledDeltaTime = useScaledDeltaTime; }
    void OnStarted() override;
    void OnUpdate() override;

    // Between the frame shown and another one lies so much of the way; for motion that is smooth at any frame rate.
    virtual void ShowBetween(const SpriteRef* /*next*/, float /*share*/) {}

    Asset<SpriteAnimation> Find(std::string_view animationName) const;
    // The running animation goes on with the frames of another.
    void MakeCurrent(Asset<SpriteAnimation> animation);

private:
    void RunLoopStep(float delta);
    void Advance(float delta);
    void ShowProgress();
    bool IsPast(int32_t frame) const { return _currentBackwards ? _frameIndex <= frame : _frameIndex >= frame; }
    int32_t FirstFrame() const { return _currentBackwards ? _framesInAnimation - 1 : 0; }

    Asset<SpriteAnimation> _currentAnimation;
    bool _playing = false, _waitingLoop = false, _currentOneShot = false, _currentBackwards = false;
    bool _originalUseScaledDeltaTime = true;
    LoopType _currentLoopType = LoopType::Repeat;
    int32_t _frameIndex = 0, _framesInAnimation = 0, _frameDurationCounter = 0;
    float _currentFramerate = 60;                                  // ticks a second; 0 stands still
    float _animationTimer = 0, _loopTimer = 0, _timePerFrame = 0;  // seconds
    uint32_t _playNumber = 0;
};
