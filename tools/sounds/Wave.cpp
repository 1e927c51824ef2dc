/*
 * Makes and shapes sampled sound: oscillators and ringing modes are added to a wave that exists
 * already, while filter, room and limiter work on whole waves. No state outlives a call, and
 * chance comes from a seed and an index alone, so the same input gives the same sound. Room and
 * Loudness build on Filter, which starts from silence at each call; a wave must therefore be
 * passed in one piece.
 */
#include "tools/sounds/Wave.h"

#include <algorithm>
#include <array>
#include <complex>

double Chance(uint32_t seed, uint32_t index)
{
    // The arithmetic wraps at 32 bits on purpose. The result runs from -1 for x = 0 to 1 for the
    // largest x, 4294967295.
    uint32_t x = index * 0x9e3779b1u + seed * 0x85ebca77u;
    x = (x ^ x >> 16) * 0x21f0aaadu;
    x = (x ^ x >> 15) * 0x735a2d97u;
    x ^= x >> 15;
    return x / 2147483647.5 - 1;
}

uint32_t MixSeed(uint64_t seed, uint64_t index)
{
    return uint32_t((seed * 31 + index * 7919 + 17) & 0x7fffffff);
}

double Curve::Highest() const
{
    return moving.empty() ? constant : *std::max_element(moving.begin(), moving.end());
}

Curve& Curve::operator*=(double factor)
{
    // Both forms are scaled, so it doesn't matter whether the curve moves.
    constant *= factor;
    for (float& value : moving)
        value *= factor;
    return *this;
}

double Drift::operator[](size_t i) const
{
    // Counts random values instead of samples: at a rate of 2, a new one is reached every half
    // second. The cosine blend is flat at both ends, so there is no kink where two stretches meet.
    double t = double(i) * _rate / RATE;
    auto turn = uint32_t(t);
    double blend = 0.5 - 0.5 * std::cos((t - turn) * std::numbers::pi);
    return Chance(_seed, turn) * (1 - blend) + Chance(_seed, turn + 1) * blend;
}

namespace
{
// A correction around a sawtooth's jump, which would otherwise cause false tones (aliasing).
double Corner(double phase, double step)
{
    if (phase < step)
    {
        // Runs from -1 at the jump to 0 one step later; the branch below rises from 0 to 1 before
        // it. Subtracted from the sawtooth, this brings both sides of the jump to 0.
        double p = phase / step;
        return 2 * p - p * p - 1;
    }
    if (phase > 1 - step)
    {
        double rest = (phase - 1) / step;
        return rest * rest + 2 * rest + 1;
    }
    return 0;
}

// An all-pass that turns one echo into many.
void Smear(Wave& wave, size_t size)
{
    Wave past(wave.size() + size);
    for (size_t i = 0; i < wave.size(); i++)
    {
        // A single 1 comes out as -0.6, then 0.64 after `size` samples, 0.384 after twice that,
        // and so on. The input must go into `past` before it is overwritten.
        double out = past[i] - 0.6 * wave[i];
        past[i + size] = wave[i] + 0.6 * out;
        wave[i] = out;
    }
}
}

void AddOscillator(Wave& to, Shape shape, const Curve& frequency, double start, double width, double gain)
{
    double turns = start;
    for (size_t i = 0; i < to.size(); i++)
    {
        double step = frequency[i] / RATE, value;
        // Adding up steps, rather than multiplying frequency by time, keeps the wave unbroken when
        // the frequency moves.
        turns += step;
        double phase = turns - std::floor(turns);
        if (shape == Shape::Sine)
            value = std::sin(PI_2 * phase);
        else if (shape == Shape::Triangle)
            value = 4 * std::abs(phase - 0.5) - 1;
        else
        {
            value = 2 * phase - 1 - Corner(phase, step);
            if (shape == Shape::Pulse)
            {
                // A pulse is the difference of two sawtooths, so it averages zero at any width:
                // 0.25 gives -0.5 for three quarters of a turn and 1.5 for the rest.
                double other = phase + width - std::floor(phase + width);
                value -= 2 * other - 1 - Corner(other, step);
            }
        }
        to[i] += gain * value;
    }
}

void AddRinging(Wave& to, const std::vector<Mode>& modes, const Curve& frequency, double decay, double gain)
{
    double highest = frequency.Highest();
    for (auto& mode : modes)
    {
        // Judged by the highest frequency of the whole curve, so that a mode isn't cut off midway
        // when the pitch rises.
        if (mode.ratio * highest >= 0.42 * RATE)
            continue;
        size_t count = std::min(to.size(), size_t(decay * mode.share * RATE) + 1);
        // exp(-6.9) is about 0.001, so a mode has faded to a thousandth when its samples run out.
        double fall = 6.9 / (decay * mode.share) / RATE;
        if (frequency.moving.empty())
        {
            // One complex multiplication per sample both turns and shrinks the value, which saves
            // a sine each time.
            auto turn = std::exp(std::complex(-fall, PI_2 * mode.ratio * frequency.constant / RATE));
            std::complex<double> now = mode.gain * gain;
            for (size_t i = 0; i < count; i++, now *= turn)
                to[i] += now.imag();
            continue;
        }
        double phase = 0, level = mode.gain * gain, factor = std::exp(-fall);
        for (size_t i = 0; i < count; i++, level *= factor)
        {
            phase += PI_2 * mode.ratio * frequency[i] / RATE;
            to[i] += level * std::sin(phase);
        }
    }
}

// A filter with two poles. A moving corner frequency is updated every 32 samples.
void Filter(Wave& wave, Pass pass, const Curve& cut, double q)
{
    double k = 1 / q, g = 0, a = 0, s1 = 0, s2 = 0;
    for (size_t i = 0; i < wave.size(); i++)
    {
        if (i == 0 || (i % 32 == 0 && !cut.moving.empty()))
        {
            // The limit keeps the tangent finite; it would grow without bound towards half of
            // RATE.
            g = std::tan(std::numbers::pi * std::clamp(cut[i], 15.0, 0.45 * RATE) / RATE);
            a = 1 / (1 + g * (g + k));
        }
        double x = wave[i], v = a * (s1 + g * (x - s2)), w = s2 + g * v;
        s1 = 2 * v - s1;
        s2 = 2 * w - s2;
        // The factor k brings the peak of the band to 1 whatever q is.
        wave[i] = pass == Pass::Low ? w : pass == Pass::Band ? k * v : x - k * v - w;
    }
}

// Eight crossed delay lines: each takes in its input and a share of all others; even ones sound left, odd ones right.
Stereo Room(Wave left, Wave right, double seconds)
{
    constexpr int LINES = 8;
    constexpr std::array<size_t, LINES> SIZES{1129, 1301, 1447, 1609, 1777, 1931, 2099, 2273};
    constexpr std::array<double, LINES> SIGNS{1, 1, 1, -1, -1, 1, -1, -1};
    constexpr size_t PAST = 4096;  // samples in the ring buffer, more than the longest line needs

    Stereo in{std::move(left), std::move(right)};
    for (int side : {0, 1})
        for (size_t size : {347, 599})
            Smear(in[side], size);

    std::array<double, LINES> gain, heard;
    // Longer lines lose more per round, so that all of them fall to a thousandth after `seconds`.
    for (int i = 0; i < LINES; i++)
        gain[i] = std::pow(10, -3.0 * double(SIZES[i]) / RATE / seconds);
    std::vector<std::array<double, LINES>> past(PAST);
    for (size_t t = 0; t < in.left.size(); t++)
    {
        double sum = 0;
        for (int i = 0; i < LINES; i++)
        {
            // Before a line has filled, the index wraps below zero and finds a slot that is still
            // silent; this needs PAST to be a power of two. Mixing two neighbours makes high tones
            // fade sooner.
            heard[i] = 0.6 * past[(t - SIZES[i]) % PAST][i] + 0.4 * past[(t - SIZES[i] - 1) % PAST][i];
            sum += heard[i];
        }
        auto& now = past[t % PAST];
        // Taking off sum / 4, which is 2 / LINES, keeps the energy: a lone 1 becomes 0.75 and
        // seven times -0.25, whose squares add up to 1. Another number of lines needs another
        // divisor.
        for (int i = 0; i < LINES; i++)
            now[i] = SIGNS[i] * in[i % 2][t] + gain[i] * (heard[i] - sum / 4);
        // Overwrites the input, which the loop above has already used. The result holds just the
        // echoes and ends with the input, so a tail needs silence appended beforehand.
        in.left[t] = 0.48 * (heard[0] + heard[2] + heard[4] + heard[6]);
        in.right[t] = 0.48 * (heard[1] + heard[3] + heard[5] + heard[7]);
    }
    for (int side : {0, 1})
    {
        Filter(in[side], Pass::High, 220, 0.6);
        Filter(in[side], Pass::Low, 5500, 0.6);
    }
    return in;
}

double Loudness(Wave wave, double window)
{
    Filter(wave, Pass::High, 150, 0.6);  // ears are more sensitive to high tones than to low ones
    Wave highs = wave;
    Filter(highs, Pass::High, 1600, 0.6);
    size_t size = window > 0 ? size_t(window * RATE) : wave.size();
    double sum = 0, most = 0;
    for (size_t i = 0; i < wave.size(); i++)
    {
        double x = wave[i] + 0.6 * highs[i];
        wave[i] = x * x;
        // The value leaving the window was squared when it entered, so it can be subtracted as it
        // is.
        sum += wave[i] - (i >= size ? wave[i - size] : 0);
        most = std::max(most, sum);
    }
    // A sound shorter than the window is still divided by the full window. The small addend makes
    // silence -120 instead of minus infinity.
    return 10 * std::log10(most / double(size) + 1e-12);
}

void Tame(Wave& wave)
{
    for (float& x : wave)
        if (double size = std::abs(x); size >= 0.6)
            x = std::copysign(0.6 + 0.35 * std::tanh((size - 0.6) / 0.35), x);
}
