#pragma once

#include "engine/sound/Sound.h"

#include <list>
#include <set>

class BaseAudioController;

ENUM(SelectNextType, None = 0, SequentialType, RandomType, RandomButPickOnce, RandomWeightedType,
     RandomDynamicWeightForFairness)

// A clip and its name. Content may give only the clip; the entry then has the clip's name.
struct AudioEntry
{
    std::string audioName;
    Asset<AudioClip> audioFile;
    float weight = 1;  // for RandomWeightedType

    void Describe(Fields& f) { f.AddAll(NAMED(audioName, audioFile, weight)); }
};

template<> struct FieldType<AudioEntry>
{
    static void Read(const Json& from, AudioEntry& value, Fields& f);
    static void Write(std::string& to, const AudioEntry& value, Fields::For purpose);
};

// At the listener, at a place, or following an object.
ENUM(PlayType, PlayType = 0, PlayOnPositionType, PlayOnObjectType)

struct SoundPlace
{
    PlayType type = PlayType::PlayType;
    Vec2 position;
    Ref<Transform> object;

    SoundPlace() = default;
    SoundPlace(Vec2 at) : type(PlayType::PlayOnPositionType), position(at) {}
    SoundPlace(Transform& followed) : type(PlayType::PlayOnObjectType), object(followed) {}
};

// Settings for everything that a container plays. The fields after an `override...` only count when it is set.
struct AudioContainerGlobalSettingsData
{
    bool overrideTemplate = false;
    std::string audioSourceTemplate = "AudioSource";  // the pool that the audio sources come from
    bool overrideMixerGroup = false;
    std::string mixerGroup;
    bool overrideFilter = false, useFilter = false;
    std::string filter;  // a filter group
    bool overrideVolume = false;
    float minVolume = 1, maxVolume = 1;
    bool overridePitch = false;
    float minPitch = 1, maxPitch = 1;
    float fadeInTime = 3, fadeOutTime = 3;                    // seconds, for music that follows other music
    float minDelayedStartTime = 1, maxDelayedStartTime = 10;  // not used yet
    SelectNextType selectNextType = SelectNextType::RandomButPickOnce;

    FIELDS(overrideTemplate, audioSourceTemplate, overrideMixerGroup, mixerGroup, overrideFilter, useFilter, filter,
           overrideVolume, minVolume, maxVolume, overridePitch, minPitch, maxPitch, fadeInTime, fadeOutTime,
           minDelayedStartTime, maxDelayedStartTime, selectNextType)
};

// One playing clip.
struct AudioResult
{
    Ref<AudioSource> audioSource;
    const AudioEntry* entry = nullptr;
    float volume = 1;                    // as picked at random; muting does not change it
    Ref<Transform> attachedOnTransform;  // the object that the sound follows
    double endsAt = 0;                   // game time
};
using AudioResultRef = std::shared_ptr<AudioResult>;

// A list of clips, how the next one is picked, and the instances that play.
class AudioContainer
{
public:
    AudioContainerGlobalSettingsData audioContainerGlobalSettingsData;

    void Mute();
    void Unmute();
    const std::vector<AudioResultRef>& RunningAudioSources() const { return runningAudioSources; }

protected:
    void Init(BaseAudioController& owner, const std::vector<AudioEntry>& entries);
    const AudioEntry* PickNext();  // by selectNextType; null if the list is empty or the type None

    // Takes an instance from its pool and sets it up; it does not play yet.
    AudioResultRef Prepare(const AudioEntry& entry, SceneObject& parent, Vec2 position);

    virtual std::string FilterName() const;  // the filter group for new sounds; empty: none
    void AddFilters(SceneObject& instance) const;

    Ref<BaseAudioController> controller;
    std::vector<AudioResultRef> runningAudioSources;

private:
    int32_t PickIndex(int32_t count);
    int32_t PickOnce(int32_t count);
    int32_t PickWeighted(std::vector<float> weights);

    const std::vector<AudioEntry>* _entries = nullptr;
    int32_t lastIndex = -1;
    std::set<int32_t> _notPlayed;  // in this round of RandomButPickOnce
    std::vector<float> _waiting;   // for each entry, the picks since its own
};

// Music: one piece at a time, looping; the next one fades in while the last one fades out. It goes on where it was
// left.
class MusicContainer : public AudioContainer
{
public:
    std::vector<AudioEntry> musicEntries, dynamicMusicEntries;

    void Init(BaseAudioController& owner);

    // Also silences a piece that is still fading out.
    void Mute();
    void Unmute();

    void Play();  // picks a piece by selectNextType
    void Play(const std::string& name, bool beginsAnew = false);
    void PlayDynamic(const std::string& name, const std::string& group = "");
    void Stop();

    // Plays all music through a filter group, also the present piece. An empty name returns to the settings' filter.
    void ComeThrough(std::string filter);

protected:
    std::string FilterName() const override { return _filter.empty() ? AudioContainer::FilterName() : _filter; }

private:
    void Start(const AudioEntry& entry, const std::string& group = "", bool beginsAnew = false);

    std::list<AudioEntry> _pieces;  // played by their own names
    std::map<std::string, const AudioEntry*> _musicEntriesDictionary, _dynamicMusicEntriesDictionary;
    std::string _filter;
};

// The clips of one sound effect. Without entries it takes the sounds that are named like its object.
class SoundEffectContainer : public AudioContainer
{
public:
    std::vector<AudioEntry> soundEntries;
    bool IsLoop = false;

    void Init(BaseAudioController& owner, SceneObject& soundEffect);

    AudioResultRef Play(const SoundPlace& place);  // none when there is nothing to play

    // Returns the audio sources that have played to their end to the pool.
    void ReturnPlayed();

private:
    Ref<SceneObject> _soundEffect;
};
