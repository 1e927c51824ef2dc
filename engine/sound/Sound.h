#pragma once

#include "engine/content/Assets.h"
#include "engine/objects/SceneObject.h"

// A loaded sound. Only mono sounds have a place.
class AudioClip
{
public:
    virtual ~AudioClip() = default;
    std::string name;
    float length = 0;  // seconds
    bool isStereo = false;
};

// Plays a clip at its object's place, relative to the listener. Never starts by itself. Goes on at time scale 0.
class AudioSource : public Component
{
public:
    Asset<AudioClip> clip;
    float volume = 1;        // 0 to 1, heard at once
    float pitch = 1;         // a negative one plays as its amount
    bool loop = false;
    bool isSpatial = false;
    std::string group;       // a named group whose volume applies

    void Play();
    void Stop();
    bool IsPlaying() const;
    float PlayedSeconds() const;

    void Describe(Fields& f) override;

protected:
    void OnUpdate() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    friend class Sound;
    int _voice = -1;
};

// Where the player hears from: the first enabled one.
class AudioListener : public Component
{
};

// Filters apply to the sources of their object, in the order of the components. Levels are hundredths of a decibel, times
// seconds (the echo's delay: milliseconds), frequencies hertz.
class AudioFilter : public Component
{
};
class LowPassFilter : public AudioFilter { public: float cutoffFrequency = 5000, resonance = 1; FIELDS_OF(AudioFilter, cutoffFrequency, resonance) };
class HighPassFilter : public AudioFilter { public: float cutoffFrequency = 5000, resonance = 1; FIELDS_OF(AudioFilter, cutoffFrequency, resonance) };
class ReverbFilter : public AudioFilter
{
public:
    float dryLevel = 0, room = 0, roomHF = 0, roomLF = 0, decayTime = 1, decayHFRatio = 0.5f, reflectionsLevel = -10000, reflectionsDelay = 0,
          reverbLevel = 0, reverbDelay = 0.04f, hfReference = 5000, lfReference = 250, diffusion = 100, density = 100;
    FIELDS_OF(AudioFilter, dryLevel, room, roomHF, roomLF, decayTime, decayHFRatio, reflectionsLevel, reflectionsDelay, reverbLevel, reverbDelay,
              hfReference, lfReference, diffusion, density)
};
class EchoFilter : public AudioFilter { public: float delay = 500, decayRatio = 0.5f, wetMix = 1, dryMix = 1; FIELDS_OF(AudioFilter, delay, decayRatio, wetMix, dryMix) };
class ChorusFilter : public AudioFilter
{
public:
    float dryMix = 0.5f, wetMix1 = 0.5f, wetMix2 = 0.5f, wetMix3 = 0.5f, delay = 40, rate = 0.8f, depth = 0.03f;
    FIELDS_OF(AudioFilter, dryMix, wetMix1, wetMix2, wetMix3, delay, rate, depth)
};
class DistortionFilter : public AudioFilter { public: float distortionLevel = 0.5f; FIELDS_OF(AudioFilter, distortionLevel) };

class Sound
{
public:
    // Without a device the game runs on in silence.
    static void Start(bool silent);
    static void Update();
    static void Stop();
    static void SetGroupVolume(const std::string& group, float volume);
    static float GroupVolume(const std::string& group);
};
