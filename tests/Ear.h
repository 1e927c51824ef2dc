#pragma once

#include "tests/Play.h"

#include "engine/sound/Sound.h"

#include <filesystem>

// The player's ear in place of a sound device. Sounds come from the content folder, or from a folder of the test's own
// with plain tones.
class Ear
{
public:
    Ear() { Sound::StartRecording(); }
    ~Ear();

    // A sound beside those of the content: a sine of that pitch, or one for each side. Loud as 0.5.
    void AddTone(const std::string& name, float seconds, std::vector<float> hertz);

    struct Heard
    {
        std::vector<float> left, right;

        float Loudness() const;  // 0 for silence, 0.35 for a tone at full volume
        float Left() const, Right() const;
        float At(float hertz) const;             // how much of that pitch is in it
        Heard Part(float from, float to) const;  // seconds
    };
    // Plays on and listens.
    Heard Listen(Play& play, float seconds);

private:
    std::filesystem::path _folder;
};
