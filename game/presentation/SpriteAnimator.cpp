/*
 * Turns passing time into ticks, ticks into frames, and calls back on an event frame or at the
 * end. The Play overloads lead to the one that takes an asset, which sets the rate and restarts
 * the counters; OnUpdate then runs Advance, or RunLoopStep once a looping animation has reached
 * its end. Callbacks may start another play from within, so state is settled before they run and
 * checked afterwards.
 */
#include "game/presentation/SpriteAnimator.h"

#include "engine/app/Time.h"
#include "engine/base/Log.h"
#include "engine/drawing/SlowClock.h"

void SpriteAnimator::Describe(Fields& f)
{
    f.AddAll(NAMED(animations, useScaledDeltaTime, initFrame));
    f.Action("Stop", [this] { Stop(); });
}

void SpriteAnimator::OnStarted()
{
    // A play begun before the start keeps its frame.
    if (!_playing)
        _frameIndex = initFrame;
}

// Plays

void SpriteAnimator::Play(std::string_view animationName, float speed, bool playOneShot, std::function<void()> callback,
                          int32_t eventFrame, bool playBackwards, LoopType loopType)
{
    // The current animation may have been given directly and be missing from the list, so its name
    // is compared first.
    bool isCurrent = _currentAnimation && _currentAnimation->Name() == animationName;
    auto animation = isCurrent ? _currentAnimation : Find(animationName);
    if (!animation)
        return Log::Error("\"{}\" has no animation \"{}\"", Object().Name(), animationName);
    Play(std::move(animation), speed, playOneShot, std::move(callback), eventFrame, playBackwards, loopType);
}

void SpriteAnimator::Play(float speed, bool playOneShot, std::function<void()> callback, int32_t eventFrame,
                          bool playBackwards, LoopType loopType)
{
    if (animations.empty())
        return Log::Error("\"{}\" has no animations", Object().Name());
    Play(animations.front()->Name(), speed, playOneShot, std::move(callback), eventFrame, playBackwards, loopType);
}

void SpriteAnimator::Play(Asset<SpriteAnimation> animation, float speed, bool playOneShot,
                          std::function<void()> callback, int32_t eventFrame, bool playBackwards, LoopType loopType)
{
    if (!animation)
        return Log::Error("\"{}\" has no animation to play", Object().Name());
    CurrentEventTriggeredFrame = eventFrame;
    CurrentSkillEventTriggeredCallbackAction = std::move(callback);
    _currentOneShot = playOneShot;
    _currentBackwards = playBackwards;
    _currentLoopType = loopType;
    // The same animation plays on from where it is, with the new callback, event frame and
    // direction but its old speed. PlayAnew is there to begin it again.
    if (animation == _currentAnimation && _playing)
        return;
    _currentAnimation = std::move(animation);

    // A whole number of ticks a second; only slow motion may have less than one, so that it goes on.
    float rate = float(_currentAnimation->FPS()) * speed;
    // 12 ticks at speed 0.7 make 8.4, cut to 8; at speed 0.05 the 0.6 stays. A negative speed
    // becomes 0, at which OnUpdate does nothing.
    _currentFramerate = rate >= 1 ? std::trunc(rate) : std::max(rate, 0.0f);
    _timePerFrame = 1 / _currentFramerate;
    _framesInAnimation = _currentAnimation->FramesCount();
    _loopTimer = 0;
    _playNumber++;
    _playing = _framesInAnimation > 0;
    if (_playing)
        Restart();
}

void SpriteAnimator::PlayAnew(Asset<SpriteAnimation> animation, float speed, std::function<void()> landed)
{
    // Otherwise Play would let the same animation run on instead of beginning it again.
    _playing = false;
    int32_t eventFrame = animation ? animation->EventFrame() : -1;
    Play(std::move(animation), speed, true, std::move(landed), eventFrame);
}

Asset<SpriteAnimation> SpriteAnimator::Find(std::string_view animationName) const
{
    for (auto& animation : animations)
        if (animation && animation->Name() == animationName)
            return animation;
    return nullptr;
}

void SpriteAnimator::Stop()
{
    // Comes before the callback, which may start a new play; setting it afterwards would end that
    // one.
    _playing = false;
    if (auto stopped = AnimationStoppedAction)  // copied, since it may replace itself
        stopped();
}

void SpriteAnimator::Restart()
{
    _waited = _animationTimer = 0;
    _frameDurationCounter = 0;
    _frameIndex = FirstFrame();
    ChangeFrame(_frameIndex);
}

// Frames

void SpriteAnimator::OnUpdate()
{
    if (!_currentAnimation || _currentFramerate <= 0 || !_playing)
        return;
    _waited += useScaledDeltaTime ? Time::Delta() : Time::UnscaledDelta();
    double now = SlowClock(useScaledDeltaTime ? Time::ScaledNow() : Time::UnscaledNow());
    // A calm animation moves only when the slow clock shows a new time. The time skipped meanwhile
    // gathers in _waited and is spent all at once, so its speed stays the same.
    if (std::exchange(_seenAt, now) == now && _currentAnimation->IsCalm() && !_waitingLoop)
        return;
    float delta = std::exchange(_waited, 0.0f);
    _waitingLoop ? RunLoopStep(delta) : Advance(delta);
    if (_playing)
        ShowProgress();
}

// At 10 ticks a second, 0.25 seconds give two ticks and leave about 0.05 seconds. If the present
// frame lasts one tick and the next three, the next one is shown with one tick used. A long delta
// passes through the frames in between one by one, so an event frame among them still triggers.
void SpriteAnimator::Advance(float delta)
{
    for (_animationTimer += delta; _animationTimer >= _timePerFrame; _animationTimer -= _timePerFrame)
        _frameDurationCounter++;
    while (_frameDurationCounter >= _currentAnimation->GetFrameDuration(_frameIndex))
    {
        _frameDurationCounter -= _currentAnimation->GetFrameDuration(_frameIndex);
        _frameIndex += _currentBackwards ? -1 : 1;
        if (CurrentEventTriggeredFrame != -1 && _frameIndex == CurrentEventTriggeredFrame)
            if (auto triggered = CurrentSkillEventTriggeredCallbackAction)
            {
                uint32_t play = _playNumber;
                triggered();
                // The index and counters now belong to the other play and must not be moved on.
                if (!_playing || play != _playNumber)  // the callback has stopped this play or begun another
                    return;
            }
        if (_frameIndex >= 0 && _frameIndex < _framesInAnimation)
        {
            ChangeFrame(_frameIndex);
            continue;
        }
        // Back on a real frame, because the loop condition and ShowProgress look up its duration.
        _frameIndex = _currentBackwards ? 0 : _framesInAnimation - 1;
        if (_currentOneShot)
            return Stop();
        // The new round begins in the next update, through RunLoopStep.
        _waitingLoop = true;
        _loopTimer = 0;
    }
}

void SpriteAnimator::RunLoopStep(float delta)
{
    _loopTimer -= delta;
    if (_loopTimer > 0)
        return;
    if (_currentLoopType == LoopType::Yoyo)
        _currentBackwards = !_currentBackwards;
    _waitingLoop = false;
    _animationTimer = 0;
    _frameIndex = FirstFrame();
    ChangeFrame(_frameIndex);
}

void SpriteAnimator::ShowProgress()
{
    int32_t next = _frameIndex + (_currentBackwards ? -1 : 1);
    // At the end a repeating animation blends towards its first frame; one that plays once or
    // turns round has nothing new ahead and stays on its own.
    if (next < 0 || next >= _framesInAnimation)
        next = _currentOneShot || _currentLoopType == LoopType::Yoyo ? _frameIndex : FirstFrame();
    // One full tick and half of the next in a frame of four ticks give 1.5 / 4 = 0.375 of the way
    // to the next frame.
    float ticks = float(_frameDurationCounter) + _animationTimer / _timePerFrame;
    ShowBetween(_currentAnimation->GetFrame(next),
                _waitingLoop ? 1 : ticks / float(_currentAnimation->GetFrameDuration(_frameIndex)));
}

// Swaps the pictures under a running play: frame and rate stay, and the index is limited in case
// the new animation is shorter. The animation must not be null.
void SpriteAnimator::MakeCurrent(Asset<SpriteAnimation> animation)
{
    _currentAnimation = std::move(animation);
    _framesInAnimation = _currentAnimation->FramesCount();
    _frameIndex = std::clamp(_frameIndex, 0, std::max(_framesInAnimation - 1, 0));
    _playing = _playing && _framesInAnimation > 0;
}

// Times

float SpriteAnimator::GetAnimationTime(std::string_view animationName) const
{
    auto animation = Find(animationName);
    return animation ? animation->GetAnimationDurationInSeconds() : 0;
}

// Sets the counters as if the time had been played, but without calling back for an event frame
// that is passed over. It doesn't start an animator that has stopped.
void SpriteAnimator::SetAnimationTime(float time)
{
    if (!_currentAnimation || _currentFramerate <= 0 || _framesInAnimation == 0)
        return;
    auto moment = _currentAnimation->MomentAt(time, _currentFramerate);
    _frameIndex = moment.frame;
    _frameDurationCounter = moment.ticks;
    _animationTimer = moment.rest;
    ChangeFrame(_frameIndex);
}

void SpriteAnimator::SetAnimationNormalizedTime(float share)
{
    // Uses the present rate: half of 8 ticks of 0.1 seconds is 0.4 seconds. At rate 0 a tick is
    // infinitely long, but SetAnimationTime returns before it uses the result.
    if (_currentAnimation)
        SetAnimationTime(Clamp01(share) * _timePerFrame * float(_currentAnimation->AnimationDuration()));
}
