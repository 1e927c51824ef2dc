#pragma once

#include "engine/objects/Component.h"

// Levels are hundredths of a decibel, times seconds (echo and chorus delay: milliseconds), frequencies hertz, mixes
// shares from 0 to 1.
struct LowPassSettings
{
    float cutoffFrequency = 5000, lowpassResonanceQ = 1;
    FIELDS(cutoffFrequency, lowpassResonanceQ)
};
struct HighPassSettings
{
    float cutoffFrequency = 5000, highpassResonanceQ = 1;
    FIELDS(cutoffFrequency, highpassResonanceQ)
};
struct ReverbSettings
{
    float dryLevel = 0, room = 0, roomHF = 0, roomLF = 0, decayTime = 1, decayHFRatio = 0.5f, reflectionsLevel = -10000,
          reflectionsDelay = 0, reverbLevel = 0, reverbDelay = 0.04f, hFReference = 5000, lFReference = 250,
          diffusion = 100, density = 100;
    FIELDS(dryLevel, room, roomHF, roomLF, decayTime, decayHFRatio, reflectionsLevel, reflectionsDelay, reverbLevel,
           reverbDelay, hFReference, lFReference, diffusion, density)
};
struct EchoSettings
{
    float delay = 500, decayRatio = 0.5f, wetMix = 1, dryMix = 1;
    FIELDS(delay, decayRatio, wetMix, dryMix)
};
struct ChorusSettings
{
    float dryMix = 0.5f, wetMix1 = 0.5f, wetMix2 = 0.5f, wetMix3 = 0.5f, delay = 40, rate = 0.8f, depth = 0.03f;
    FIELDS(dryMix, wetMix1, wetMix2, wetMix3, delay, rate, depth)
};
struct DistortionSettings
{
    float distortionLevel = 0.5f;
    FIELDS(distortionLevel)
};

// Changes the sounds that sources on the same object play from now on; a sound that already plays only changes at
// AudioSource::TakeFilters. Low-pass and high-pass filters change the whole sound. The other effects work side by side,
// and each adds its own to the sound.
class AudioFilter : public Component
{
};

template<class Settings> class AudioFilterOf : public AudioFilter, public Settings
{
public:
    void Describe(Fields& f) override { Settings::Describe(f); }
};
using LowPassFilter = AudioFilterOf<LowPassSettings>;
using HighPassFilter = AudioFilterOf<HighPassSettings>;
using ReverbFilter = AudioFilterOf<ReverbSettings>;
using EchoFilter = AudioFilterOf<EchoSettings>;
using ChorusFilter = AudioFilterOf<ChorusSettings>;
using DistortionFilter = AudioFilterOf<DistortionSettings>;
