#pragma once

#include "tests/Play.h"

#include "engine/sound/Sound.h"

#include <filesystem>

// Records the game's sound in place of a sound device. Sounds come from the content folder, or from a folder of the
// test's own with plain tones.
class Ear
{
public:
    Ear() { Sound::StartRecording(); }
    ~Ear();

    // Adds a sine tone of half the full amplitude to the content's sounds. Two pitches give each side its own.
    void AddTone(const std::string& name, float seconds, std::vector<float> hertz);

    struct Heard
    {
        std::vector<float> left, right;

        float Loudness() const;  // 0 for silence, 0.35 for a tone at full volume
        float Left() const, Right() const;
        float At(float hertz) const;             // how much of that pitch it contains
        Heard Part(float from, float to) const;  // seconds
    };
    // Plays on, and records.
    Heard Listen(Play& play, float seconds);

private:
    std::filesystem::path _folder;
};
