#pragma once

#include "engine/content/Assets.h"
#include "engine/objects/SceneObject.h"
#include "engine/sound/Filters.h"

// A sound of the content, named after its file. Only mono sounds can come from a place.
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
    float pitch = 1;   // a negative pitch counts as positive
    bool loop = false;
    bool isSpatial = false;
    bool resumes = false;  // a long clip goes on where any source last stopped it
    std::string group;     // a named group whose volume applies
    float fadeOut = 0;     // seconds of real time in which it goes when it is stopped or its object is switched off
    FIELDS(clip, volume, pitch, loop, isSpatial, resumes, group, fadeOut)
};

// Plays a clip at its object's place, relative to the listener. Never starts by itself. Goes on at time scale 0.
class AudioSource : public Component, public AudioSourceSettings
{
public:
    // Plays from the start. With a fade, a clip that is still fading out goes on from there.
    void Play(float fadeIn = 0);
    void Stop();
    bool IsPlaying() const;  // never without a sound device
    float PlayedSeconds() const;
    void TakeFilters();  // applies the object's present filters to a sound that already plays

    void Describe(Fields& f) override { AudioSourceSettings::Describe(f); }

protected:
    void KindDisabled() final { Stop(); }

private:
    friend struct Voice;
    int _voice = -1;
};

// The place from which the player hears. The first enabled listener counts.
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
    // The variants of a sound, name_1, name_2 ..., or the clip `name` if there are none.
    static std::vector<Asset<AudioClip>> Variants(const std::string& name);
    static bool Exists(const std::string& name);
    // For components that keep the name of a sound: reports a name that no sound has to the content's author.
    static void CheckName(const std::string& name, Fields& f);
    static void ProvideClips();  // makes clips known to Assets

    // For tests, instead of Start: nothing is heard. Record returns what would be heard in the next seconds, as pairs
    // of left and right samples, RECORDING_RATE a second.
    static constexpr int RECORDING_RATE = 44100;
    static void StartRecording();
    static std::vector<float> Record(float seconds);
};
