#pragma once

#include "engine/sound/Sound.h"

#include <sndfile.h>

#include <future>

// A sound file, read piece by piece.
class SoundFile
{
public:
    explicit SoundFile(const std::string& path);
    ~SoundFile() { sf_close(_file); }
    SoundFile(const SoundFile&) = delete;

    const SF_INFO& Info() const { return _info; }

    void Seek(double seconds) { sf_seek(_file, sf_count_t(seconds * _info.samplerate), SEEK_SET); }
    // The next so many seconds; none at the end. Loops go on with the start.
    std::vector<int16_t> Read(float seconds, bool loop);
    void Fill(unsigned buffer, const std::vector<int16_t>& samples) const;

private:
    SF_INFO _info{};
    SNDFILE* _file;
};

// A clip as the sound device plays it: in one buffer, or streamed when it is long.
class LoadedClip : public AudioClip
{
public:
    std::string path;

    ~LoadedClip() override { Forget(); }
    bool IsStreamed() const;

    // Called when a voice begins or ends to play the clip.
    void Take() const { _voices++; }
    void Return() const;

    unsigned Buffer() const;  // 0 while the clip is being read

    // To be called when the device closes, which destroys all buffers.
    static void ForgetDevice() { s_device++; }

private:
    void Forget() const;

    static inline int s_device = 1;

    mutable std::shared_ptr<SoundFile> _file;  // while it is being read
    mutable std::future<std::vector<int16_t>> _samples;
    mutable unsigned _buffer = 0;
    mutable int _device = 0, _voices = 0;
};
