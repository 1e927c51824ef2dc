/*
 * Turns the enabled audio filters of a scene object into OpenAL settings for a source. Building a
 * Route folds low-pass and high-pass filters into gains and gets an effect slot for each other
 * filter; Connect then writes the result to a source. Slots are kept in s_effects and shared by
 * all routes with equal settings until Forget deletes them.
 */
#include "engine/sound/Route.h"

#include "engine/base/Log.h"
#include "engine/sound/Filters.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <typeinfo>

namespace
{
constexpr float HIGHS = 5000, LOWS = 250;  // hertz: the frequencies at which OpenAL's filters are set

// Effects by their settings: many sounds share one, and its echo goes on after they end.
std::map<std::string, unsigned> s_effects;

// 2000 hundredths are 20 decibels, a factor of ten in amplitude: -2000 gives 0.1, and -10000 gives
// 0.00001.
float FromLevel(float hundredthsOfDecibel)
{
    return std::pow(10.0f, hundredthsOfDecibel / 2000);
}

// How much a two-pole filter lets through at `ratio` times its corner.
float PassBeyond(float ratio)
{
    // At the corner itself (ratio 1) this gives 0.707, at twice the corner 1 / sqrt(17), about
    // 0.243.
    return 1 / std::sqrt(1 + ratio * ratio * ratio * ratio);
}

struct Setter
{
    unsigned effect;
    void operator()(int parameter, float value, float min, float max) const
    {
        // OpenAL rejects a value outside its range and keeps the old one, so clamping gets as near
        // as possible to the wish.
        alEffectf(effect, parameter, std::clamp(value, min, max));
    }
};

// Each SetUp describes the effect to OpenAL and returns the effect's loudness.
float SetUp(unsigned effect, const ReverbSettings& s)
{
    // The type comes first, since it decides which parameters the effect accepts and resets them
    // to their defaults.
    alEffecti(effect, AL_EFFECT_TYPE, AL_EFFECT_EAXREVERB);
    Setter set{effect};
    set(AL_EAXREVERB_GAIN, FromLevel(s.room), 0, 1);
    set(AL_EAXREVERB_GAINHF, FromLevel(s.roomHF), 0, 1);
    set(AL_EAXREVERB_GAINLF, FromLevel(s.roomLF), 0, 1);
    set(AL_EAXREVERB_DECAY_TIME, s.decayTime, 0.1f, 20);
    set(AL_EAXREVERB_DECAY_HFRATIO, s.decayHFRatio, 0.1f, 2);
    set(AL_EAXREVERB_REFLECTIONS_GAIN, FromLevel(s.reflectionsLevel), 0, 3.16f);
    set(AL_EAXREVERB_REFLECTIONS_DELAY, s.reflectionsDelay, 0, 0.3f);
    set(AL_EAXREVERB_LATE_REVERB_GAIN, FromLevel(s.reverbLevel), 0, 10);
    set(AL_EAXREVERB_LATE_REVERB_DELAY, s.reverbDelay, 0, 0.1f);
    set(AL_EAXREVERB_HFREFERENCE, s.hFReference, 1000, 20000);
    set(AL_EAXREVERB_LFREFERENCE, s.lFReference, 20, 1000);
    set(AL_EAXREVERB_DIFFUSION, s.diffusion / 100, 0, 1);
    set(AL_EAXREVERB_DENSITY, s.density / 100, 0, 1);
    return 1;
}

// OpenAL's echo has two delays in a row, and the second one repeats. Together they make up the wanted delay, as far as
// their limits allow.
float SetUp(unsigned effect, const EchoSettings& s)
{
    alEffecti(effect, AL_EFFECT_TYPE, AL_EFFECT_ECHO);
    Setter set{effect};
    // The default of 500 ms is split into 0.207 s for the first delay and 0.293 s for the second;
    // up to 0.207 s the second is 0.
    float seconds = s.delay / 1000;
    set(AL_ECHO_DELAY, seconds, 0, AL_ECHO_MAX_DELAY);
    set(AL_ECHO_LRDELAY, seconds - AL_ECHO_MAX_DELAY, 0, AL_ECHO_MAX_LRDELAY);
    set(AL_ECHO_DAMPING, 0, 0, 0.99f);
    set(AL_ECHO_FEEDBACK, s.decayRatio, 0, 0.95f);
    set(AL_ECHO_SPREAD, 0, -1, 1);
    return s.wetMix;
}

float SetUp(unsigned effect, const ChorusSettings& s)
{
    alEffecti(effect, AL_EFFECT_TYPE, AL_EFFECT_CHORUS);
    Setter set{effect};
    alEffecti(effect, AL_CHORUS_WAVEFORM, AL_CHORUS_WAVEFORM_SINUSOID);
    set(AL_CHORUS_DELAY, s.delay / 1000, 0, AL_CHORUS_MAX_DELAY);
    set(AL_CHORUS_RATE, s.rate, 0, 10);
    set(AL_CHORUS_DEPTH, s.depth, 0, 1);
    set(AL_CHORUS_FEEDBACK, 0, -1, 1);
    // A slot has a single gain, so the loudest of the three mixes stands for them all.
    return std::max({s.wetMix1, s.wetMix2, s.wetMix3});
}

float SetUp(unsigned effect, const DistortionSettings& s)
{
    alEffecti(effect, AL_EFFECT_TYPE, AL_EFFECT_DISTORTION);
    Setter set{effect};
    set(AL_DISTORTION_EDGE, s.distortionLevel, 0, 1);
    set(AL_DISTORTION_GAIN, 0.5f, 0.01f, 1);
    set(AL_DISTORTION_LOWPASS_CUTOFF, 20000, 80, 24000);
    return 1;
}

float DryMix(const ReverbSettings& s)
{
    return FromLevel(s.dryLevel);
}
float DryMix(const EchoSettings& s)
{
    return s.dryMix;
}
float DryMix(const ChorusSettings& s)
{
    return s.dryMix;
}
float DryMix(const DistortionSettings&)
{
    // Distortion replaces the direct sound instead of adding to it.
    return 0;
}

template<class Settings> unsigned EffectFor(const Settings& settings)
{
    // The type name keeps apart different kinds of effects whose fields are written alike.
    std::string key = typeid(Settings).name();
    WriteFields(key, settings, Fields::For::Content);
    // The entry exists before the slot does. If no slot can be made, it stays 0, so equal settings
    // neither try nor warn again until Forget.
    auto [found, isNew] = s_effects.try_emplace(key, 0);
    if (!isNew)
        return found->second;
    // Clears an older error, so that the check below sees only the slot's.
    alGetError();
    unsigned effect = 0, slot = 0;
    alGenAuxiliaryEffectSlots(1, &slot);
    if (alGetError() != AL_NO_ERROR)
    {
        Log::Warning("{} different sound effects are all there can be", s_effects.size() - 1);
        return 0;
    }
    alGenEffects(1, &effect);
    float gain = SetUp(effect, settings);
    alAuxiliaryEffectSloti(slot, AL_EFFECTSLOT_EFFECT, int(effect));  // takes a copy
    alAuxiliaryEffectSlotf(slot, AL_EFFECTSLOT_GAIN, Clamp01(gain));
    alDeleteEffects(1, &effect);
    return found->second = slot;
}
}

// True means that the filter was of this kind, even if it got no effect; this ends the chain of
// attempts in the constructor.
template<class Settings> bool Route::Add(const Component& filter)
{
    auto* settings = dynamic_cast<const Settings*>(&filter);
    if (!settings)
        return false;
    // A low-pass at 2500 Hz makes the ratio 2 and multiplies the highs by 0.243. Several filters
    // multiply up, and the floor of 10 Hz prevents a division by zero.
    if constexpr (std::is_same_v<Settings, LowPassSettings>)
        _highs *= PassBeyond(HIGHS / std::max(settings->cutoffFrequency, 10.0f));
    else if constexpr (std::is_same_v<Settings, HighPassSettings>)
        _lows *= PassBeyond(std::max(settings->cutoffFrequency, 10.0f) / LOWS);
    else if (unsigned effect = _effects.size() < MAX_EFFECTS ? EffectFor(*settings) : 0)
    {
        // Only an effect that got a slot lowers the direct sound; otherwise a distortion without
        // one would mute the source.
        _effects.push_back(effect);
        _dry *= Clamp01(DryMix(*settings));
    }
    return true;
}

Route::Route(const SceneObject* object)
{
    if (object)
        for (auto* filter : object->GetAll<AudioFilter>())
            if (filter->IsEnabled())
                Add<LowPassSettings>(*filter) || Add<HighPassSettings>(*filter) || Add<ReverbSettings>(*filter) ||
                    Add<EchoSettings>(*filter) || Add<ChorusSettings>(*filter) || Add<DistortionSettings>(*filter);
}

void Route::Connect(unsigned source) const
{
    unsigned filter = 0;
    if (_dry < 1 || _highs < 1 || _lows < 1)
    {
        alGenFilters(1, &filter);
        alFilteri(filter, AL_FILTER_TYPE, AL_FILTER_BANDPASS);
        alFilterf(filter, AL_BANDPASS_GAINHF, _highs);
        alFilterf(filter, AL_BANDPASS_GAINLF, _lows);
    }
    // Each send is written, the unused ones with the null slot, because a source is used again and
    // would keep its last sound's effects. The filter's gain is still 1 here: sends copy it now,
    // so _dry, set afterwards, quietens only the direct path.
    for (size_t i = 0; i < MAX_EFFECTS; i++)
        alSource3i(source, AL_AUXILIARY_SEND_FILTER, i < _effects.size() ? int(_effects[i]) : AL_EFFECTSLOT_NULL,
                   int(i), int(filter));
    if (filter)
        alFilterf(filter, AL_BANDPASS_GAIN, _dry);
    alSourcei(source, AL_DIRECT_FILTER, int(filter));  // takes a copy
    if (filter)
        alDeleteFilters(1, &filter);
}

// Call it once no source uses the slots, as OpenAL does not delete a slot in use.
void Route::Forget()
{
    for (auto& [key, slot] : s_effects)
        if (slot)
            alDeleteAuxiliaryEffectSlots(1, &slot);
    s_effects.clear();
}
