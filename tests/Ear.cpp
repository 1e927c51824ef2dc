/*
 * Records what the game plays and measures it, so that tests can check loudness and pitch. AddTone
 * redirects the content folder to a temporary one that links to the real content, but has a real
 * "sounds" folder where tones can be added. Since the constructor of Play sets the usual folders
 * again, tones must be added after it.
 */
#include "tests/Ear.h"

#include "engine/base/Files.h"

#include <sndfile.h>

#include <filesystem>
#include <numeric>

namespace fs = std::filesystem;

namespace
{
float Level(const std::vector<float>& samples)
{
    // The root of the mean square: a sine of amplitude 0.5 gives 0.5 / √2, about 0.35.
    double sum = std::inner_product(samples.begin(), samples.end(), samples.begin(), 0.0);
    return samples.empty() ? 0 : float(std::sqrt(sum / double(samples.size())));
}
}

Ear::~Ear()
{
    Sound::Stop();
    // Removes the links but not the files they lead to. The usual folders are set again by the
    // next Play.
    if (!_folder.empty())
        fs::remove_all(_folder);
}

void Ear::AddTone(const std::string& name, float seconds, std::vector<float> hertz)
{
    if (_folder.empty())
    {
        // mkdtemp writes the chosen name over the X's, so it needs a string that can be changed.
        std::string pattern = fs::temp_directory_path() / "tones-XXXXXX";
        _folder = mkdtemp(pattern.data());
        fs::create_directory(_folder / "sounds");
        std::string real = Files::ContentFolder();
        for (auto& entry : fs::directory_iterator(real))
            if (entry.path().filename() != "sounds")
                fs::create_symlink(entry.path(), _folder / entry.path().filename());
        for (auto& entry : fs::directory_iterator(real + "/sounds"))
            fs::create_symlink(entry.path(), _folder / "sounds" / entry.path().filename());
        Files::SetFolders(Files::DataFolder(), _folder);
    }
    // One channel for each pitch: one gives a mono sound, two give left and right. The data is WAV
    // in spite of the name's ending.
    SF_INFO info{
        .samplerate = Sound::RECORDING_RATE, .channels = int(hertz.size()), .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    // Use a name that the content does not have: an existing link would lead the writing into the
    // real file.
    SNDFILE* file = sf_open((_folder / "sounds" / (name + ".ogg")).c_str(), SFM_WRITE, &info);
    std::vector<float> samples;
    for (int i = 0; i < int(seconds * Sound::RECORDING_RATE); i++)
        for (float pitch : hertz)
            samples.push_back(0.5f * float(std::sin(2 * M_PI * pitch * i / Sound::RECORDING_RATE)));
    sf_write_float(file, samples.data(), sf_count_t(samples.size()));
    sf_close(file);
}

Ear::Heard Ear::Listen(Play& play, float seconds)
{
    Heard heard;
    for (int frames = int(std::lround(seconds * 60)); frames > 0; frames--)
    {
        // Game and recording advance in equal small steps, so a sound is heard at the moment when
        // the game starts it.
        play.Frames();
        auto samples = Sound::Record(1.0f / 60);
        // The samples of both sides alternate, left first.
        for (size_t i = 0; i < samples.size(); i += 2)
        {
            heard.left.push_back(samples[i]);
            heard.right.push_back(samples[i + 1]);
        }
    }
    return heard;
}

float Ear::Heard::Left() const
{
    return Level(left);
}
float Ear::Heard::Right() const
{
    return Level(right);
}
float Ear::Heard::Loudness() const
{
    return std::sqrt((Left() * Left() + Right() * Right()) / 2);
}

float Ear::Heard::At(float hertz) const
{
    // Compares the sound with a sine and a cosine of the pitch; their hypotenuse does not depend
    // on where in its wave the tone begins. A tone of amplitude 0.5 on both sides gives 0.5, on
    // one side only 0.25.
    double sine = 0, cosine = 0;
    for (size_t i = 0; i < left.size(); i++)
    {
        double turn = 2 * M_PI * hertz * double(i) / Sound::RECORDING_RATE, x = left[i] + right[i];
        sine += x * std::sin(turn);
        cosine += x * std::cos(turn);
    }
    return float(std::hypot(sine, cosine) / double(left.size()));
}

Ear::Heard Ear::Heard::Part(float from, float to) const
{
    auto cut = [&](const std::vector<float>& all)
    {
        auto at = [&](float seconds)
        { return all.begin() + std::min(long(seconds * Sound::RECORDING_RATE), long(all.size())); };
        return std::vector(at(from), at(to));
    };
    return {cut(left), cut(right)};
}
