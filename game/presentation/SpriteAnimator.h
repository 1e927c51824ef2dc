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

    // If the animation already plays, it goes on and only takes over the new flags and the callback.
    //
    // The event comes when the animation steps to its frame, so never for the frame with which it starts.
    virtual void Play(std::string_view animationName, float speed = 1, bool playOneShot = false,
                      std::function<void()> eventTriggeredCallbackAction = nullptr, int32_t eventTriggeredFrame = -1,
                      bool playBackwards = false, LoopType loopType = LoopType::Repeat);
    void Play(Asset<SpriteAnimation> animation, float speed = 1, bool playOneShot = false,
              std::function<void()> eventTriggeredCallbackAction = nullptr, int32_t eventTriggeredFrame = -1,
              bool playBackwards = false, LoopType loopType = LoopType::Repeat);
    // The first of the list.
    void Play(float speed, bool playOneShot = false, std::function<void()> eventTriggeredCallbackAction = nullptr,
              int32_t eventTriggeredFrame = -1, bool playBackwards = false, LoopType loopType = LoopType::Repeat);

    // Plays once, from the start and at this speed, whatever is running: for blows, which may follow each other before
    // their motion has ended. `landed` is called on the animation's own event frame.
    void PlayAnew(Asset<SpriteAnimation> animation, float speed, std::function<void()> landed);

    void Resume() { _playing = _framesInAnimation > 0; }
    void Stop();     // calls AnimationStoppedAction, too
    void Restart();  // back to the frame with which the play began; a stopped one stays stopped
    bool IsPlaying() const { return _playing; }
    int32_t FrameIndex() const { return _frameIndex; }
    const Asset<SpriteAnimation>& CurrentAnimation() const { return _currentAnimation; }

    float GetAnimationTime(std::string_view animationName) const;  // seconds at speed 1; 0 for an unknown one
    void SetAnimationTime(float time);
    void SetAnimationNormalizedTime(float share);

    void UpdateUseScaledDeltaTime(bool useScaled) { useScaledDeltaTime = useScaled; }
    void ResetUseScaledDeltaTime() { useScaledDeltaTime = _originalUseScaledDeltaTime; }

    // Called when a one-shot has shown its last frame to the end, and by Stop; not when another animation replaces this
    // one.
    std::function<void()> AnimationStoppedAction;
    std::function<void()> CurrentSkillEventTriggeredCallbackAction;
    int32_t CurrentEventTriggeredFrame = -1;

    virtual void TintColor(Color) {}  // mixes the picture with the colour, by the colour's opacity
    virtual void ChangeFrame(int32_t) {}
    virtual void ClearRenderer() {}

    void Describe(Fields& f) override;

protected:
    void OnCreated() override { _originalUseScaledDeltaTime = useScaledDeltaTime; }
    void OnStarted() override;
    void OnUpdate() override;

    // Shows what lies between the present frame and `next`, at `share` of the way, so that motion is smooth at any
    // frame rate.
    virtual void ShowBetween(const SpriteRef* /*next*/, float /*share*/) {}

    Asset<SpriteAnimation> Find(std::string_view animationName) const;
    // Replaces the running animation, which goes on from the same frame.
    void MakeCurrent(Asset<SpriteAnimation> animation);

private:
    void RunLoopStep(float delta);
    void Advance(float delta);
    void ShowProgress();
    int32_t FirstFrame() const { return _currentBackwards ? _framesInAnimation - 1 : 0; }

    Asset<SpriteAnimation> _currentAnimation;
    bool _playing = false, _waitingLoop = false, _currentOneShot = false, _currentBackwards = false;
    bool _originalUseScaledDeltaTime = true;
    LoopType _currentLoopType = LoopType::Repeat;
    int32_t _frameIndex = 0, _framesInAnimation = 0, _frameDurationCounter = 0;
    float _currentFramerate = 60;                                  // ticks a second; 0 stands still
    float _animationTimer = 0, _loopTimer = 0, _timePerFrame = 0;  // seconds
    double _seenAt = 0;                                            // the SlowClock at the last update
    float _waited = 0;                                             // seconds since the last step
    uint32_t _playNumber = 0;
};
