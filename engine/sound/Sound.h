#pragma once

#include "engine/content/Assets.h"
#include "engine/objects/SceneObject.h"
#include "engine/sound/Filters.h"

// A sound of the content, by the name of its file. Only mono sounds have a place.
class AudioClip
{
public:
    virtual ~AudioClip() = default;
    std::string name;
    float length = 0;  // seconds
    bool isStereo = false;
};

template<> struct FieldType<Asset<AudioClip>>
{
    static void Read(const Json& from, Asset<AudioClip>& value, Fields& f);  // reports a name that no sound has
    static void Write(std::string& to, const Asset<AudioClip>& value, Fields::For);
};

struct AudioSourceSettings
{
    Asset<AudioClip> clip;
    float volume = 1;  // 0 to 1; heard at once, as are changes of pitch and place
    float pitch = 1;   // a negative one plays as its amount
    bool loop = false;
    bool isSpatial = false;
    bool resumes = false;  // a long clip goes on where it was left, whoever played it
    std::string group;     // a named group whose volume applies
    float fadeOut = 0;     // seconds of real time in which it goes when it is stopped or its object is switched off
    FIELDS(clip, volume, pitch, loop, isSpatial, resumes, group, fadeOut)
};

// Plays a clip at its object's place, relative to the listener. Never starts by itself. Goes on at time scale 0.
class AudioSource : public Component, public AudioSourceSettings
{
public:
    // From the start; or, with a fade, from where the same clip is still fading out.
    void Play(float fadeIn = 0);
    void Stop();
    bool IsPlaying() const;  // never without a sound device
    float PlayedSeconds() const;
    void TakeFilters();  // as its object has them now, also for what plays already

    void Describe(Fields& f) override { AudioSourceSettings::Describe(f); }

protected:
    void KindDisabled() final { Stop(); }

private:
    friend struct Voice;
    int _voice = -1;
};

// Where the player hears from: the first enabled one.
class AudioListener : public Component
{
};

class Sound
{
public:
    // Without a device the game runs on in silence.
    static void Start(bool silent);
    static void Update();
    static void Stop();
    static void SetGroupVolume(const std::string& group, float volume);
    static float GroupVolume(const std::string& group);

    // None for an unknown name, which is logged once.
    static Asset<AudioClip> Clip(const std::string& name);
    // The clips of a sound that has variants, name_1, name_2 ...; else the one of that name.
    static std::vector<Asset<AudioClip>> Variants(const std::string& name);
    static bool Exists(const std::string& name);
    // For components that keep the name of a sound: tells the content's author when there is none of that name.
    static void CheckName(const std::string& name, Fields& f);
    static void ProvideClips();  // makes clips known to Assets

    // For tests, in place of Start: nothing sounds, and what would be heard can be asked for piece by piece, as pairs
    // of left and right, RECORDING_RATE a second.
    static constexpr int RECORDING_RATE = 44100;
    static void StartRecording();
    static std::vector<float> Record(float seconds);
};
