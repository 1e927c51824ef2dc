#pragma once

#include "engine/base/Json.h"
#include "tools/sounds/Wave.h"

#include <map>
#include <string>
#include <vector>

// One line of a recipe: a source and its words. content/sounds/SOUND.md explains them.
struct Layer
{
    std::string source;
    std::map<std::string, std::string, std::less<>> words;

    // From a choice like a/b/c, `variant` picks one.
    explicit Layer(std::string_view text, size_t variant = 0);

    bool Has(std::string_view key) const { return words.contains(key); }
    std::string Text(std::string_view key, std::string_view otherwise = "") const;
    double Number(std::string_view key, double otherwise = 0) const;
    std::pair<double, double> Pair(std::string_view key) const;  // "rate:depth"
};

// How a layer is played: by an effect once, by a score for each note.
struct Playing
{
    uint32_t seed = 1;
    double note = 440;  // hertz
    double hold = 0;    // seconds for which the note is held
    double touch = 1;   // 1 is normal
    double scale = 1;   // stretches all times
    double up = 0;      // semitones
    double random = 0;  // semitones; how much the pitch of a layer varies unless it says so itself
    int copy = 0;
};

// "f#4" or a number. Throws std::invalid_argument.
double PitchOf(std::string_view text);

// All recipes: what rings, how instruments and blocks are built, and the effects made of them.
class Kit
{
public:
    explicit Kit(const std::string& folder);  // throws std::runtime_error

    const Json& Recipes() const { return _recipes; }
    std::string Score(const std::string& name) const;  // the text of a score

    Wave Play(const Layer& layer, Playing how) const;

    int Variants(const std::string& effect) const;
    Wave Effect(const std::string& name, size_t variant) const;
    Stereo Music(const std::string& name) const;

private:
    Wave Mix(const std::vector<Layer>& layers, const Playing& how) const;
    double Level(const std::string& group) const { return _recipes["groups"].at(group).get<double>(); }

    std::string _folder;
    Json _recipes;
    std::map<std::string, std::vector<Layer>, std::less<>> _blocks;
    std::map<std::string, std::vector<Mode>, std::less<>> _materials;
};
