#include "engine/sound/Sound.h"

#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "engine/sound/Clips.h"
#include "engine/sound/Route.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace
{
constexpr float PIECE = 0.25f;       // seconds read at a time
constexpr int PIECES_AHEAD = 8;      // so that a long frame does not silence the music
constexpr float NEAR = 6, FAR = 28;  // world units: up to NEAR a sound is as loud as can be, from FAR on it is silent
constexpr float CENTRE = 0.596f;     // OpenAL's share for each ear of a mono sound straight ahead
constexpr float DEPTH = 10;          // world units from listener to scene, so that sounds don't jump from ear to ear

ALCdevice* s_device = nullptr;
std::map<std::string, float, std::less<>> s_groupVolumes;
std::map<std::string, float> s_leftAt;  // where long clips were stopped, in seconds
Ref<AudioListener> s_listener;

// A clip that is being read while it plays.
struct Stream
{
    Stream(const std::string& path, double from) : file(path), passed(from)
    {
        file.Seek(from);
        alGenBuffers(PIECES_AHEAD, free.data());
    }

    SoundFile file;
    std::array<unsigned, PIECES_AHEAD> free;  // the first `freeCount` wait to be filled; the others play
    int freeCount = PIECES_AHEAD;
    double passed;  // seconds of the clip before the piece that plays now
    bool atEnd = false;

    void Fill(unsigned source, bool loop)
    {
        if (freeCount == 0 || atEnd)
            return;
        auto samples = file.Read(PIECE, loop);
        atEnd = samples.empty();
        if (atEnd)
            return;
        file.Fill(free[size_t(--freeCount)], samples);
        alSourceQueueBuffers(source, 1, &free[size_t(freeCount)]);
    }
    void TakeBackPlayed(unsigned source)
    {
        int played = 0;
        alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
        for (; played > 0; played--, freeCount++, passed += PIECE)
            alSourceUnqueueBuffers(source, 1, &free[size_t(freeCount)]);
    }
};
}

// One playing sound.
struct Voice
{
    unsigned source = 0;                     // OpenAL's source, which the next sound uses again
    AudioSource* owner = nullptr;            // null when the owner has stopped the sound and it fades out
    std::shared_ptr<const LoadedClip> clip;  // null: the voice is free
    std::unique_ptr<Stream> stream;
    std::string group;
    float gain = 1;               // of volume and distance
    float level = 1, fading = 0;  // of the fade, and how it changes in a second
    bool hasStarted = false;      // not while its clip is being read

    void Begin();
    bool Start();
    void Follow();
    bool Advance(float seconds);  // false when it has ended
    float Passed() const;         // the present place in the clip, in seconds
    void End();
};

namespace
{
std::vector<Voice> s_voices;
}

void Voice::Begin()
{
    Route(&owner->Object()).Connect(source);
    alSourcei(source, AL_DIRECT_CHANNELS_SOFT, clip->isStereo);
    if (clip->IsStreamed())
    {
        stream = std::make_unique<Stream>(clip->path, owner->resumes ? s_leftAt[clip->name] : 0);
        for (int i = 0; i < 2; i++)
            stream->Fill(source, owner->loop);
    }
    clip->Take();
    hasStarted = false;
    Follow();
    Advance(0);
}

bool Voice::Start()
{
    if (!stream && !clip->Buffer())
        return false;
    if (!stream)
        alSourcei(source, AL_BUFFER, int(clip->Buffer()));
    alSourcePlay(source);
    return true;
}

// Takes over the owner's present settings and place.
void Voice::Follow()
{
    group = owner->group;
    gain = owner->volume * (clip->isStereo ? CENTRE : 1);
    Vec2 towards;
    if (owner->isSpatial)
    {
        if (!s_listener || !s_listener->IsActiveAndEnabled())
            for (auto* listener : World::FindAll<AudioListener>())
                if (listener->IsEnabled())
                {
                    s_listener = listener;
                    break;
                }
        if (s_listener)
            towards = owner->Object().Position() - s_listener->Object().Position();
        float share = Clamp01((FAR - towards.Length()) / (FAR - NEAR));
        gain *= share * share;
    }
    alSource3f(source, AL_POSITION, towards.x, towards.y, owner->isSpatial ? -DEPTH : 0);
    alSourcef(source, AL_PITCH, std::max(std::abs(owner->pitch), 0.01f));
    if (!stream)
        alSourcei(source, AL_LOOPING, owner->loop);
}

bool Voice::Advance(float seconds)
{
    level += fading * seconds;
    if (level <= 0 && !owner)
        return false;
    level = Clamp01(level);
    float loud = std::sin(level * PI / 2);  // so that two crossing fades together are as loud as one sound
    alSourcef(source, AL_GAIN, Clamp01(gain * loud * Sound::GroupVolume(group)));

    if (!hasStarted && !(hasStarted = Start()))
        return true;
    int state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (!stream)
        return state != AL_STOPPED;
    stream->TakeBackPlayed(source);
    stream->Fill(source, !owner || owner->loop);
    if (state != AL_STOPPED)
        return true;
    if (stream->freeCount == PIECES_AHEAD)
        return false;
    alSourcePlay(source);  // a very long frame had left it without pieces
    return true;
}

float Voice::Passed() const
{
    float seconds = 0;
    alGetSourcef(source, AL_SEC_OFFSET, &seconds);
    return stream ? float(std::fmod(stream->passed + seconds, clip->length)) : seconds;
}

void Voice::End()
{
    if (stream)
        s_leftAt[clip->name] = Passed();
    if (owner)
        owner->_voice = -1;
    alSourceStop(source);
    if (stream)
        stream->TakeBackPlayed(source);
    alSourceRewind(source);  // otherwise the next sound would find the source stopped, and count as ended
    alSourcei(source, AL_BUFFER, 0);
    if (stream)
        alDeleteBuffers(PIECES_AHEAD, stream->free.data());
    Route().Connect(source);
    owner = nullptr;
    stream.reset();
    std::exchange(clip, nullptr)->Return();
}

void AudioSource::Play(float fadeIn)
{
    auto loaded = std::dynamic_pointer_cast<const LoadedClip>(clip);
    if (!s_device || !loaded || !Object().IsActiveInHierarchy())
        return;
    if (_voice >= 0)
        s_voices[size_t(_voice)].End();

    auto find = [&](auto condition) { return std::find_if(s_voices.begin(), s_voices.end(), condition); };
    auto voice = fadeIn > 0 ? find([&](Voice& v) { return v.clip == loaded && !v.owner; }) : s_voices.end();
    bool goesOn = voice != s_voices.end();
    if (!goesOn && (voice = find([](Voice& v) { return !v.clip; })) == s_voices.end())
    {
        unsigned source = 0;
        alGetError();
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR)
            return;  // so many sounds at once that this one would not be heard
        alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
        voice = s_voices.insert(s_voices.end(), Voice{.source = source});
    }
    _voice = int(voice - s_voices.begin());
    voice->owner = this;
    voice->fading = fadeIn > 0 ? 1 / fadeIn : 0;
    if (goesOn)
        return;
    voice->level = fadeIn > 0 ? 0 : 1;
    voice->clip = loaded;
    voice->Begin();
}

void AudioSource::Stop()
{
    if (_voice < 0)
        return;
    Voice& voice = s_voices[size_t(_voice)];
    if (fadeOut <= 0)
        return voice.End();
    voice.owner = nullptr;
    voice.fading = -1 / fadeOut;
    _voice = -1;
}

void AudioSource::TakeFilters()
{
    if (_voice >= 0)
        Route(&Object()).Connect(s_voices[size_t(_voice)].source);
}

bool AudioSource::IsPlaying() const
{
    return _voice >= 0;
}

float AudioSource::PlayedSeconds() const
{
    return _voice < 0 ? 0 : s_voices[size_t(_voice)].Passed();
}

// The device

namespace
{
void UseDevice(std::vector<int> attributes)
{
    // When many things sound at once, all of it gets quieter instead of rattling.
    attributes.insert(attributes.end(),
                      {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, ALC_MAX_AUXILIARY_SENDS, Route::MAX_EFFECTS, 0});
    ALCcontext* context = s_device ? alcCreateContext(s_device, attributes.data()) : nullptr;
    if (!context)
    {
        Log::Info("No sound device: the game is silent");
        if (s_device)
            alcCloseDevice(std::exchange(s_device, nullptr));
        return;
    }
    alcMakeContextCurrent(context);
    alDistanceModel(AL_NONE);
    alListenerf(AL_GAIN, 1 / CENTRE);  // both ears hear a mono sound as it was made; stereo sounds are turned down
}
}

void Sound::Start(bool silent)
{
    if (silent)
        return;
    s_device = alcOpenDevice(nullptr);
    UseDevice({});
    Application::Paused().Add(
        [](bool paused)
        {
            if (s_device)
                paused ? alcDevicePauseSOFT(s_device) : alcDeviceResumeSOFT(s_device);
        });
}

void Sound::StartRecording()
{
    s_device = alcLoopbackOpenDeviceSOFT(nullptr);
    UseDevice({ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY,
               RECORDING_RATE});
}

std::vector<float> Sound::Record(float seconds)
{
    std::vector<float> samples(size_t(std::lround(seconds * RECORDING_RATE)) * 2);
    if (s_device)
        alcRenderSamplesSOFT(s_device, samples.data(), int(samples.size() / 2));
    return samples;
}

void Sound::Update()
{
    if (!s_device)
        return;
    for (auto& voice : s_voices)
    {
        if (voice.owner)
            voice.Follow();
        if (voice.clip && !voice.Advance(Time::UnscaledDelta()))
            voice.End();
    }
}

void Sound::Stop()
{
    if (!s_device)
        return;
    for (auto& voice : s_voices)
    {
        if (voice.clip)
            voice.End();
        alDeleteSources(1, &voice.source);
    }
    s_voices.clear();
    s_leftAt.clear();
    Route::Forget();
    LoadedClip::ForgetDevice();
    ALCcontext* context = alcGetCurrentContext();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(std::exchange(s_device, nullptr));
}

void Sound::SetGroupVolume(const std::string& group, float volume)
{
    s_groupVolumes[group] = Clamp01(volume);
}

float Sound::GroupVolume(const std::string& group)
{
    auto found = s_groupVolumes.find(group);
    return found == s_groupVolumes.end() ? 1 : found->second;
}
