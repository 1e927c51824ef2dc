#pragma once

#include "tools/sounds/Kit.h"

// A piece of music as written in content/sounds/music. SOUND.md there explains the signs.
class Score
{
public:
    // All of it, or one section alone. Throws std::runtime_error naming the line.
    Score(const Kit& kit, const std::string& name, const std::string& only = "");

    // Renders a loop, with the ringing of its end at its start. A piece that is marked `once` rings out instead.
    Stereo Render() const;

private:
    struct Voice
    {
        std::string name;
        Layer playing;  // its instrument, and how it plays
    };
    struct Note
    {
        const Voice* voice;
        double start, length;  // beats
        int pitch;             // semitones, a4 is 69
        double touch;
    };
    using Bars = std::vector<std::string>;
    using Section = std::map<std::string, Bars, std::less<>>;  // by voice, and "chords"
    struct Word;                                               // of a bar
    struct Line;                                               // what a voice has played so far
    class Band;                                                // plays the notes

    void ReadLine(std::string_view row, Section*& section);
    static void ReadBars(std::string_view text, Bars& bars);

    std::vector<Note> Notes(double& end) const;
    static void Spread(std::string_view bar, double start, double length, std::vector<Word>& to);
    std::vector<Word> Words(const Bars& bars, size_t count, double start) const;
    void Read(const Voice& voice, const std::vector<Word>& words, const std::vector<Word>& harmony, Line& line,
              std::vector<Note>& notes) const;
    int PitchOf(std::string_view tone, std::string_view chord, Line& line) const;

    const Kit& _kit;
    double _tempo = 100, _beats = 4, _swing = 0, _sway = 0;
    bool _once = false;
    std::vector<std::string> _order;
    std::vector<Voice> _voices;
    std::map<std::string, std::vector<int>, std::less<>> _chords;
    std::map<std::string, Section, std::less<>> _sections;
};
