/*
 * Finds sounds by name in the content folder and brings their samples into OpenAL buffers when
 * they are first needed. Loading a clip only reads its length and channels; Buffer() then reads
 * the samples, for longer clips in another thread, and hands them to OpenAL. A buffer belongs to
 * the device it was made on, so a clip loads again when the device has changed.
 */
#include "engine/sound/Clips.h"

#include "engine/app/Application.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <AL/al.h>

#include <set>

namespace
{
constexpr float LONGEST_WHOLE = 15;   // seconds; longer clips are read while they play
constexpr float LONGEST_AT_ONCE = 1;  // longer ones are read beside the frames, and kept only while they play

std::string PathOf(const std::string& name)
{
    return Files::ContentFolder() + "/sounds/" + name + ".ogg";
}

Asset<AudioClip> Load(const std::string& name)
{
    auto clip = std::make_shared<LoadedClip>();
    clip->name = name;
    clip->path = PathOf(name);
    if (!Files::Exists(clip->path))
        throw UnknownAsset(name);
    SoundFile file(clip->path);
    clip->length = float(file.Info().frames) / float(file.Info().samplerate);
    clip->isStereo = file.Info().channels == 2;
    return clip;
}
}

SoundFile::SoundFile(const std::string& path) : _file(sf_open(path.c_str(), SFM_READ, &_info))
{
    if (!_file)
        throw AssetError(path + ": " + sf_strerror(nullptr));
}

std::vector<int16_t> SoundFile::Read(float seconds, bool loop)
{
    // Half a second of stereo at 44100 Hz makes 22050 * 2 = 44100 values. Without `loop`, the
    // result is shorter when the file ends first.
    std::vector<float> read(size_t(std::ceil(seconds * float(_info.samplerate))) * size_t(_info.channels));
    size_t got = 0;
    for (bool rewound = false; got < read.size();)
    {
        auto more = sf_read_float(_file, read.data() + got, sf_count_t(read.size() - got));
        if (more <= 0 && (!loop || rewound))
            break;
        got += size_t(std::max<sf_count_t>(more, 0));
        // At the end of the file a looping read starts over. If nothing comes right after
        // rewinding, the file is empty and the check above ends the loop.
        rewound = more <= 0 && sf_seek(_file, 0, SEEK_SET) == 0;
    }
    std::vector<int16_t> samples(got);
    // Decoded values can lie beyond 1 and would not fit into 16 bits: 1.2 becomes 32767.
    for (size_t i = 0; i < got; i++)
        samples[i] = int16_t(std::clamp(read[i], -1.0f, 1.0f) * 32767);
    return samples;
}

void SoundFile::Fill(unsigned buffer, const std::vector<int16_t>& samples) const
{
    alBufferData(buffer, _info.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 int(samples.size() * sizeof(int16_t)), _info.samplerate);
}

bool LoadedClip::IsStreamed() const
{
    return length > LONGEST_WHOLE;
}

void LoadedClip::Return() const
{
    // When the last voice is done, a clip longer than a second gives up its buffer; shorter ones
    // keep theirs.
    if (--_voices == 0 && length > LONGEST_AT_ONCE)
        Forget();
}

unsigned LoadedClip::Buffer() const
{
    if (_device == s_device)
        return _buffer;
    if (!_file)
    {
        _file = std::make_shared<SoundFile>(path);
        bool isLong = length > LONGEST_AT_ONCE && !Application::IsHeadless();
        // A deferred read runs inside get() below, so a short clip is ready at the first call. The
        // lambda holds the file as well, which keeps it open while the other thread reads.
        _samples = std::async(isLong ? std::launch::async : std::launch::deferred,
                              [file = _file, length = length] { return file->Read(length, false); });
    }
    // Returns 0 while the other thread is still reading; the caller has to ask again later. A
    // deferred read never reports a timeout.
    if (_samples.wait_for(std::chrono::seconds(0)) == std::future_status::timeout)
        return 0;
    _device = s_device;
    alGenBuffers(1, &_buffer);
    // Emptying _file lets a later load start afresh, which it must, as the future's result can be
    // taken only once.
    std::exchange(_file, nullptr)->Fill(_buffer, _samples.get());
    return _buffer;
}

void LoadedClip::Forget() const
{
    // A buffer number from an earlier device could belong to another sound on the present one, so
    // it is not deleted.
    if (_buffer && _device == s_device)
        alDeleteBuffers(1, &_buffer);
    _buffer = 0;
    _device = 0;
}

Asset<AudioClip> Sound::Clip(const std::string& name)
{
    try
    {
        return Assets::Get<AudioClip>(name);
    }
    catch (const AssetError& error)
    {
        // A missing sound may be asked for again and again, but each name is logged only once.
        // Callers must expect null.
        static std::set<std::string> reported;
        if (reported.insert(name).second)
            Log::Error("Sound: {}", error.what());
        return nullptr;
    }
}

std::vector<Asset<AudioClip>> Sound::Variants(const std::string& name)
{
    std::vector<Asset<AudioClip>> clips;
    // Counting stops at the first gap: with hit_1, hit_2 and hit_4 there are two variants. The
    // plain name is tried only if there is no _1, and the result may be empty.
    for (int i = 1; Files::Exists(PathOf(name + "_" + std::to_string(i))); i++)
        clips.push_back(Clip(name + "_" + std::to_string(i)));
    if (clips.empty())
        clips.push_back(Clip(name));
    std::erase(clips, nullptr);
    return clips;
}

bool Sound::Exists(const std::string& name)
{
    return Files::Exists(PathOf(name)) || Files::Exists(PathOf(name + "_1"));
}

void Sound::CheckName(const std::string& name, Fields& f)
{
    // An empty name is allowed.
    if (f.IsReading() && f.Scope() && !name.empty() && !Exists(name))
        f.Scope()->Report("there is no sound \"" + name + "\"");
}

void FieldType<Asset<AudioClip>>::Read(const Json& from, Asset<AudioClip>& value, Fields& f)
{
    std::string name;
    FieldType<std::string>::Read(from, name, f);
    try
    {
        value = Assets::Get<AudioClip>(name);
    }
    catch (const AssetError& error)
    {
        // Unlike Clip, a missing sound is an error of the field here, not a null clip.
        throw FieldError(error.what());
    }
}

void FieldType<Asset<AudioClip>>::Write(std::string& to, const Asset<AudioClip>& value, Fields::For)
{
    // Null is written as an empty name. The view may point to a temporary string, which lives
    // until the call ends.
    FieldText::Write(to, std::string_view(value ? value->name : ""));
}

void Sound::ProvideClips()
{
    Assets::Provide<AudioClip>(Load);
}
