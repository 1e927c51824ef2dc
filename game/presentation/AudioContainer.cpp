#include "game/presentation/AudioContainer.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/AudioPoolManager.h"
#include "game/presentation/FilterManager.h"

void FieldType<AudioEntry>::Read(const Json& from, AudioEntry& value, Fields& f)
{
    if (from.is_string())
        return FieldType<Asset<AudioClip>>::Read(from, value.audioFile, f);
    Fields inner = Fields::Reader(from, f.Purpose(), f.Scope());
    value.Describe(inner);
}

void FieldType<AudioEntry>::Write(std::string& to, const AudioEntry& value, Fields::For)
{
    FieldText::Write(to, std::string_view(value.audioName));
}

namespace
{
constexpr const char* DEFAULT_TEMPLATE = "AudioSource";
constexpr const char* MUSIC_GROUP = "music";

std::map<std::string, const AudioEntry*> ByName(std::vector<AudioEntry>& entries)
{
    std::map<std::string, const AudioEntry*> byName;
    for (auto& entry : entries)
    {
        if (entry.audioName.empty() && entry.audioFile)
            entry.audioName = entry.audioFile->name;
        if (!entry.audioName.empty() && !byName.emplace(entry.audioName, &entry).second)
            Log::Error("Two audio entries are called \"{}\"", entry.audioName);
    }
    return byName;
}
}

// All containers

void AudioContainer::Init(BaseAudioController& owner, const std::vector<AudioEntry>& entries)
{
    controller = owner;
    _entries = &entries;
    lastIndex = -1;
    _notPlayed.clear();
    _waiting.assign(entries.size(), 0);
}

const AudioEntry* AudioContainer::PickNext()
{
    if (!_entries || _entries->empty() || audioContainerGlobalSettingsData.selectNextType == SelectNextType::None)
        return nullptr;
    lastIndex = PickIndex(int32_t(_entries->size()));
    return &(*_entries)[size_t(lastIndex)];
}

int32_t AudioContainer::PickIndex(int32_t count)
{
    switch (audioContainerGlobalSettingsData.selectNextType)
    {
    case SelectNextType::SequentialType:
        return (lastIndex + 1) % count;
    case SelectNextType::RandomButPickOnce:
        return PickOnce(count);
    case SelectNextType::RandomWeightedType:
    {
        std::vector<float> weights;
        for (auto& entry : *_entries)
            weights.push_back(entry.weight);
        return PickWeighted(weights);
    }
    case SelectNextType::RandomDynamicWeightForFairness:
    {
        // The longer an entry has not been picked, the likelier it is.
        int32_t pick = PickWeighted(_waiting);
        for (auto& waiting : _waiting)
            waiting++;
        _waiting[size_t(pick)] = 0;
        return pick;
    }
    default:
        return PickWeighted({});
    }
}

// Picks each entry once in every round. A new round never begins with the last entry of the old one.
int32_t AudioContainer::PickOnce(int32_t count)
{
    bool isNewRound = _notPlayed.empty();
    for (int32_t i = 0; isNewRound && i < count; i++)
        _notPlayed.insert(i);
    int32_t pick = Random::Range(0, count), step = Random::Range(0.0f, 1.0f) > 0.5f ? 1 : count - 1;
    for (int32_t tries = 0; tries < count; tries++, pick = (pick + step) % count)
        if (_notPlayed.contains(pick) && !(isNewRound && pick == lastIndex && count > 1))
            break;
    _notPlayed.erase(pick);
    return pick;
}

// Picks any entry but the last one. Without weights all are equally likely.
int32_t AudioContainer::PickWeighted(std::vector<float> weights)
{
    size_t count = _entries->size();
    if (lastIndex >= 0 && count > 1 && !weights.empty())
        weights[size_t(lastIndex)] = 0;
    if (int32_t pick = Random::Weighted(weights); pick >= 0)
        return pick;
    int32_t pick = Random::Range(0, int32_t(count));
    if (pick == lastIndex && count > 1)
        pick += pick + 1 < int32_t(count) ? 1 : -1;
    return pick;
}

AudioResultRef AudioContainer::Prepare(const AudioEntry& entry, SceneObject& parent, Vec2 position)
{
    auto& settings = audioContainerGlobalSettingsData;
    bool hasOwnTemplate = settings.overrideTemplate && !settings.audioSourceTemplate.empty();
    auto& instance =
        AudioPoolManager::Instance().GetObject(hasOwnTemplate ? settings.audioSourceTemplate : DEFAULT_TEMPLATE, true);
    instance.SetParent(&parent);
    instance.SetPosition(position);
    instance.SetLocalRotation(0);
    instance.SetLocalScale({1, 1});
    auto& source = *instance.Get<AudioSource>();
    source.clip = entry.audioFile;
    if (settings.overrideMixerGroup)
        source.group = settings.mixerGroup;
    if (settings.overrideVolume)
        source.volume = Random::Range(settings.minVolume, settings.maxVolume);
    if (settings.overridePitch)
        source.pitch = Random::Range(settings.minPitch, settings.maxPitch);

    AddFilters(instance);

    auto result = std::make_shared<AudioResult>();
    result->audioSource = source;
    result->entry = &entry;
    result->volume = source.volume;
    runningAudioSources.push_back(result);
    return result;
}

std::string AudioContainer::FilterName() const
{
    auto& settings = audioContainerGlobalSettingsData;
    return settings.overrideFilter && settings.useFilter ? settings.filter : "";
}

void AudioContainer::AddFilters(SceneObject& instance) const
{
    auto& filters = FilterManager::Instance();
    if (std::string name = FilterName(); name.empty())
        filters.RemoveAllFilters(instance);
    else
        filters.SetFilter(instance, name);
}

void AudioContainer::Mute()
{
    for (auto& result : runningAudioSources)
        if (result->audioSource)
            result->audioSource->volume = 0;
}

void AudioContainer::Unmute()
{
    for (auto& result : runningAudioSources)
        if (result->audioSource)
            result->audioSource->volume = result->volume;
}

// Music

void MusicContainer::Init(BaseAudioController& owner)
{
    AudioContainer::Init(owner, musicEntries);
    _musicEntriesDictionary = ByName(musicEntries);
    _dynamicMusicEntriesDictionary = ByName(dynamicMusicEntries);
}

void MusicContainer::Play()
{
    if (auto* entry = PickNext())
        Start(*entry);
}

void MusicContainer::Play(const std::string& name, bool beginsAnew)
{
    auto found = _musicEntriesDictionary.find(name);
    if (found == _musicEntriesDictionary.end())  // no entry has this name, so it is that of a clip
    {
        auto clip = Sound::Clip(name);
        if (!clip)
            return;
        found = _musicEntriesDictionary.emplace(name, &_pieces.emplace_back(AudioEntry{name, clip})).first;
    }
    Start(*found->second, "", beginsAnew);
}

void MusicContainer::PlayDynamic(const std::string& name, const std::string& group)
{
    if (auto found = _dynamicMusicEntriesDictionary.find(name); found != _dynamicMusicEntriesDictionary.end())
        Start(*found->second, group);
    else
        Log::Error("The dynamic audio entry does not exist for the key '{}", name);
}

void MusicContainer::Start(const AudioEntry& entry, const std::string& group, bool beginsAnew)
{
    Stop();
    auto result = Prepare(entry, controller->Listener(), controller->Listener().Position());
    auto& source = *result->audioSource;
    if (!group.empty())
        source.group = group;
    else if (source.group.empty())
        source.group = MUSIC_GROUP;
    source.loop = true;
    source.resumes = !beginsAnew;
    source.fadeOut = audioContainerGlobalSettingsData.fadeOutTime;  // also when its scene ends
    source.volume = controller->IsSoundOn() ? result->volume : 0;
    source.Play(audioContainerGlobalSettingsData.fadeInTime);
}

void MusicContainer::ComeThrough(std::string filter)
{
    if (std::exchange(_filter, std::move(filter)) == _filter)
        return;
    for (auto& result : runningAudioSources)
        if (result->audioSource)
        {
            AddFilters(result->audioSource->Object());
            result->audioSource->TakeFilters();
        }
}

void MusicContainer::Mute()
{
    AudioContainer::Mute();
    Sound::SetGroupVolume(MUSIC_GROUP, 0);
}

void MusicContainer::Unmute()
{
    AudioContainer::Unmute();
    Sound::SetGroupVolume(MUSIC_GROUP, 1);
}

void MusicContainer::Stop()
{
    for (auto& result : std::exchange(runningAudioSources, {}))
        if (result->audioSource)
            AudioPoolManager::Instance().ReturnObject(result->audioSource->Object());  // which lets the music fade out
}

// Sound effects

void SoundEffectContainer::Init(BaseAudioController& owner, SceneObject& soundEffect)
{
    _soundEffect = soundEffect;
    if (soundEntries.empty())
        for (auto& clip : Sound::Variants(soundEffect.Name()))
            soundEntries.push_back({.audioFile = clip});
    AudioContainer::Init(owner, soundEntries);
}

AudioResultRef SoundEffectContainer::Play(const SoundPlace& place)
{
    const AudioEntry* entry = PickNext();
    if (!entry && !soundEntries.empty())
        entry = &soundEntries.front();
    bool isLost = place.type == PlayType::PlayOnObjectType && !place.object;
    if (!entry || !entry->audioFile || !controller || isLost)
        return nullptr;

    bool isAtListener = place.type == PlayType::PlayType;
    auto& parent = isAtListener ? controller->Listener() : *_soundEffect;
    Vec2 position = place.object ? place.object->Position() : isAtListener ? parent.Position() : place.position;
    auto result = Prepare(*entry, parent, position);
    result->attachedOnTransform = place.object;
    auto& source = *result->audioSource;
    source.loop = IsLoop;
    source.isSpatial = !isAtListener;
    result->endsAt = Time::ScaledNow() + entry->audioFile->length / std::max(std::abs(source.pitch), 0.01f);
    source.Play();
    return result;
}

void SoundEffectContainer::ReturnPlayed()
{
    std::erase_if(runningAudioSources,
                  [](auto& result)
                  {
                      if (result->audioSource && Time::ScaledNow() < result->endsAt)
                          return false;
                      if (auto* source = std::exchange(result->audioSource, nullptr).Get())
                          AudioPoolManager::Instance().ReturnObject(source->Object());
                      return true;
                  });
}
