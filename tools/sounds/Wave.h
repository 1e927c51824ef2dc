#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>
#include <string_view>
#include <vector>

// The basic operations on samples, from which all sounds are made.
using Wave = std::vector<float>;  // a piece of music has 30 million of them
constexpr int RATE = 44100;
constexpr double PI_2 = 2 * std::numbers::pi;

inline double FromDecibel(double level)
{
    return std::pow(10, level / 20);
}

// An evenly spread number from -1 to 1, always the same one for a seed and an index.
double Chance(uint32_t seed, uint32_t index);
uint32_t MixSeed(uint64_t seed, uint64_t index);

// A number that may move with time.
struct Curve
{
    double constant = 0;
    Wave moving;

    Curve(double value = 0) : constant(value) {}
    double operator[](size_t i) const { return moving.empty() ? constant : moving[i]; }
    double Highest() const;
    Curve& operator*=(double factor);
};

// Smooth and random, from -1 to 1, with `rate` turns a second.
class Drift
{
public:
    Drift(uint32_t seed, double rate) : _seed(seed), _rate(rate) {}
    double operator[](size_t i) const;

private:
    uint32_t _seed;
    double _rate;
};

enum class Shape { Sine, Triangle, Saw, Pulse };
void AddOscillator(Wave& to, Shape shape, const Curve& frequency, double start, double width, double gain);

// Dying sines: strings, bells, bars, blocks and drums.
struct Mode
{
    double ratio, gain, share;
};
void AddRinging(Wave& to, const std::vector<Mode>& modes, const Curve& frequency, double decay, double gain);

enum class Pass { High, Low, Band };
void Filter(Wave& wave, Pass pass, const Curve& cut, double q);

struct Stereo
{
    Wave left, right;
    Wave& operator[](int side) { return side ? right : left; }
};
// The echo of a room that takes so many seconds to fall silent.
Stereo Room(Wave left, Wave right, double seconds);

// The loudness of the loudest `window` seconds, in decibels as ears hear it. A window of 0 means the whole sound.
double Loudness(Wave wave, double window = 0.2);

// Bends what is louder than 0.6, so that nothing passes 0.95.
void Tame(Wave& wave);
