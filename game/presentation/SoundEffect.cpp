/*
 * Plays a sound at once or, for a continuous effect, stores its place and lets OnUpdate start it
 * again and again. Both ways end in PlayOnce, which notes the start that HasJustBegun compares
 * with. Repeats are timed in game time, that note in unscaled time.
 */
#include "game/presentation/SoundEffect.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "game/presentation/AudioController.h"

void SoundEffect::Init(SoundEffectController& controller)
{
    Controller = controller;
    soundEffectContainer.Init(controller, Object());
}

AudioResultRef SoundEffect::Play(SoundPlace place)
{
    if (_repeat)
        return nullptr;
    if (repeatType == RepeatType::Continuously && maxRepeatTime > 0)
    {
        _repeat = {place, NextRepeat()};
        return nullptr;
    }
    soundEffectContainer.IsLoop = repeatType == RepeatType::Loop;
    return PlayOnce(place);
}

AudioResultRef SoundEffect::PlayOnce(const SoundPlace& place)
{
    _startedAt = Time::UnscaledNow();
    auto result = soundEffectContainer.Play(place);
    if (result && result->attachedOnTransform)
        Controller->RegisterAttachedSound(result);
    return result;
}

bool SoundEffect::HasJustBegun() const
{
    return repeatType != RepeatType::Loop && Time::UnscaledNow() < _startedAt + moment;
}

// The curve turns the drawn share into a share of maxRepeatTime: a draw of 2 with a maximum of 5
// looks it up at 0.4, and a value of 0.3 there means a wait of 1.5 seconds.
double SoundEffect::NextRepeat() const
{
    float share = Random::Range(minRepeatTime, maxRepeatTime + 1) / maxRepeatTime;
    return Time::ScaledNow() + repeatWeight.At(share) * maxRepeatTime;
}

void SoundEffect::OnUpdate()
{
    soundEffectContainer.ReturnPlayed();
    if (!_repeat || Time::ScaledNow() < _repeat->nextAt)
        return;
    auto playing = std::ranges::count_if(Object().Children(), [](auto& child) { return child->IsActive(); });
    if (playing < maxInstances && Controller->IsSoundOn())
    {
        soundEffectContainer.IsLoop = false;
        PlayOnce(_repeat->place);
    }
    // Set even when the repeat was left out, so it waits for a new time instead of trying again in
    // the next frame.
    _repeat->nextAt = NextRepeat();
}

void SoundEffect::Describe(Fields& f)
{
    f.AddAll(NAMED(repeatType, minRepeatTime, maxRepeatTime, repeatWeight, maxInstances, moment));
    f.Add("soundEntries", soundEffectContainer.soundEntries);
    soundEffectContainer.audioContainerGlobalSettingsData.Describe(f);
}
