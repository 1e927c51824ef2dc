// Makes every sound of the game from the recipes and scores in content/sounds:
//
//     bake-sounds SOURCE_DIR OUT_DIR [NAME ...]
//
// An effect becomes NAME.ogg, or NAME_1.ogg, NAME_2.ogg ... for its variants; a score becomes one looping piece. What
// has not changed since the last time is left alone.
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tools/sounds/Score.h"

#include <sndfile.h>

#include <atomic>
#include <filesystem>
#include <mutex>
#include <thread>

namespace
{
constexpr double QUALITY = 0.35;  // of the encoder, 0 to 1

// One file to bake. An effect with several variants gives several of these, which share `name` and
// `inputs` and differ in `file` and `variant`.
struct Sound
{
    std::string file;  // without its ending
    std::string name;
    size_t variant = 0;
    bool isMusic = false;
    size_t inputs = 0;  // a hash of all that it is made from
};

// Encodes one channel, or two when `right` is given. The length comes from `left` alone, so
// `right` must hold at least as many samples.
void Write(const std::string& path, const Wave& left, const Wave* right)
{
    SF_INFO info{.samplerate = RATE, .channels = right ? 2 : 1, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file)
        throw std::runtime_error(sf_strerror(nullptr));
    double quality = QUALITY;
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    // Interleaving a block at a time avoids a second full copy of a long piece. In stereo a block
    // of 4096 frames becomes 8192 floats, left and right in turn, and sf_write_float is given that
    // count of floats, not of frames.
    constexpr size_t STEP = 4096;
    std::vector<float> frames;
    for (size_t at = 0; at < left.size(); at += STEP)
    {
        frames.clear();
        for (size_t i = at; i < std::min(at + STEP, left.size()); i++)
        {
            frames.push_back(float(left[i]));
            if (right)
                frames.push_back(float((*right)[i]));
        }
        sf_write_float(file, frames.data(), sf_count_t(frames.size()));
    }
    if (sf_close(file) != 0)
        throw std::runtime_error("can't write " + path);
}

void Make(const Kit& kit, const Sound& sound, const std::string& folder)
{
    // The sound is encoded under a temporary name and renamed only once closed, so a run that
    // breaks off midway leaves no half-written .ogg under the final name.
    std::string path = folder + "/" + sound.file + ".ogg", fresh = path + ".new";
    if (sound.isMusic)
    {
        Stereo music = kit.Music(sound.name);
        Write(fresh, music.left, &music.right);
    }
    else
        Write(fresh, kit.Effect(sound.name, sound.variant), nullptr);
    if (!Files::Rename(fresh, path))
        throw std::runtime_error("can't write " + path);
}

// All sounds to make, the longest work first.
std::vector<Sound> List(const Kit& kit, const std::string& source)
{
    // What goes in here is part of every sound's hash, so a change to the tool's own sources or to
    // a shared recipe part bakes everything again.
    std::string common;
    for (auto& path : Files::List(source + "/tools/sounds"))
        common += Files::Read(path).value_or("");
    for (auto* part : {"groups", "materials", "instruments", "blocks"})
        common += kit.Recipes()[part].dump();
    auto inputs = [&](const std::string& own) { return std::hash<std::string>()(common + own); };

    std::vector<Sound> sounds;
    for (auto& path : Files::List(source + "/content/sounds/music", ".txt"))
        if (std::string name = std::filesystem::path(path).stem(); name != "jingles")
            sounds.push_back({name, name, 0, true, inputs(kit.Score(name))});
    for (auto& [name, recipe] : kit.Recipes()["effects"].items())
    {
        int variants = kit.Variants(name);
        std::string own = recipe.dump();
        // The jingles count only for effects whose recipe mentions a score, so editing them leaves
        // the other effects fresh.
        if (own.find("score=") != own.npos)
            own += kit.Score("jingles");
        // With 3 variants the files end in _1 to _3 while `variant` runs from 0 to 2; a single
        // variant gets no number.
        for (int i = 0; i < variants; i++)
            sounds.push_back(
                {variants > 1 ? name + "_" + std::to_string(i + 1) : name, name, size_t(i), false, inputs(own)});
    }
    return sounds;
}
}

int main(int argc, char** argv)
try
{
    if (argc < 3)
    {
        Log::Error("usage: bake-sounds SOURCE_DIR OUT_DIR [NAME ...]");
        return 2;
    }
    std::string source = argv[1], folder = argv[2];
    std::vector<std::string> wanted(argv + 3, argv + argc);
    if (!Files::CreateFolder(folder))
        throw std::runtime_error("can't make the folder " + folder);

    Kit kit(source + "/content/sounds");
    const std::string listPath = folder + "/baked.json";
    // A missing list reads as an empty object. A damaged one doesn't throw but yields a value that
    // is no object, so nothing counts as fresh.
    Json made = Json::parse(Files::Read(listPath).value_or("{}"), nullptr, false), now = Json::object();
    std::vector<Sound> sounds = List(kit, source), missing;
    for (auto& sound : sounds)
    {
        // Compares the recipe's name, not the file's, so naming an effect asks for all its
        // variants.
        bool isWanted = wanted.empty() || std::find(wanted.begin(), wanted.end(), sound.name) != wanted.end();
        bool isFresh = made.is_object() && made.value(sound.file, size_t(0)) == sound.inputs &&
                       Files::Exists(folder + "/" + sound.file + ".ogg");
        // A stale sound that wasn't asked for enters neither `now` nor `missing`, so a later full
        // run still finds it out of date.
        if (isFresh)
            now[sound.file] = sound.inputs;
        else if (isWanted)
            missing.push_back(sound);
    }

    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    std::mutex listing;
    auto work = [&]
    {
        // Each worker draws the next unclaimed index until they run out. With 3 sounds the indices
        // 0, 1 and 2 are handed out once each, and a draw of 3 or more ends the worker.
        for (size_t i; (i = next++) < missing.size();)
            try
            {
                Make(kit, missing[i], folder);
                // Only the list needs the lock; the baking above runs in parallel. A sound is
                // noted after it succeeded, so a failed one is tried again next time.
                std::lock_guard lock(listing);
                now[missing[i].file] = missing[i].inputs;
            }
            catch (const std::exception& error)
            {
                std::string name = missing[i].name;
                Log::Error("content/sounds/{}: {}",
                           missing[i].isMusic ? "music/" + name + ".txt" : "effects.json: " + name, error.what());
                failed = true;
            }
    };
    {
        // The jthreads join at the end of this block, so `now` is complete before it is read
        // below.
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
            workers.emplace_back(work);
    }

    // Only a full run without failures may clean up, since otherwise `now` also lacks sounds that
    // still have a recipe.
    if (wanted.empty())
        for (auto& path : Files::List(folder, ".ogg"))
            if (std::string file = std::filesystem::path(path).stem(); !failed && !now.contains(file))
                Files::Remove(path);  // the sound's recipe no longer exists
    if (!missing.empty())
    {
        // Written even after a failure, to keep what did succeed.
        Files::Write(listPath, now.dump(1));
        Log::Info("{} sounds made", missing.size());
    }
    return failed ? 1 : 0;
}
catch (const std::exception& error)
{
    Log::Error("{}", error.what());
    return 1;
}
