/*
 * Draws numbers from one shared generator, which starts at random until Seed makes the sequence
 * repeatable. BitsAt and ShareAt leave it alone and compute their result from the place and the
 * salt.
 */
#include "engine/base/Random.h"

#include <random>

namespace
{
std::mt19937 s_generator{std::random_device{}()};
}

void Random::Seed(uint64_t seed)
{
    std::seed_seq parts{uint32_t(seed), uint32_t(seed >> 32)};
    s_generator.seed(parts);
}

uint32_t Random::Bits()
{
    return uint32_t(s_generator());
}

float Random::Range(float min, float max)
{
    return min + (max - min) * float(double(Bits()) / 4294967295.0);
}

int32_t Random::Range(int32_t min, int32_t max)
{
    if (min == max)
        return min;
    if (min > max)
        std::swap(min, max);
    uint64_t span = uint64_t(int64_t(max) - int64_t(min));
    // Scales 32 random bits to the span without a division: for 0 to 6, the bits 0x80000000 give
    // 3. The upper end can't be reached.
    return int32_t(int64_t(min) + int64_t((uint64_t(Bits()) * span) >> 32));
}

float Random::Share()
{
    // A float holds 24 bits exactly; with all 32, rounding could give 1.
    return float(Bits() >> 8) / float(1 << 24);
}

int32_t Random::Weighted(std::span<const float> weights)
{
    float sum = 0;
    for (float weight : weights)
        sum += std::max(weight, 0.0f);
    // Written this way round, it also catches a sum that is NaN.
    if (!(sum > 0))
        return -1;
    // With weights 1, 0, 3 and a share of 0.5 the draw is 2: index 0 takes 1 off, index 1 is
    // skipped, and index 2 is the result.
    float draw = Share() * sum;
    int32_t last = -1;
    for (size_t i = 0; i < weights.size(); i++)
        if (weights[i] > 0)
        {
            last = int32_t(i);
            if (draw < weights[i])
                break;
            draw -= weights[i];
        }
    return last;  // rounding may leave a rest of the draw, which belongs to the last index
}

uint32_t Random::BitsAt(int x, int y, uint32_t salt)
{
    uint32_t bits = uint32_t(x) * 73856093u ^ uint32_t(y) * 19349663u ^ salt * 83492791u;
    return (bits ^ bits >> 13) * 0x5bd1e995u;
}

float Random::ShareAt(int x, int y, uint32_t salt)
{
    uint32_t bits = BitsAt(x, y, salt);
    return float((bits ^ bits >> 15) & 0xffff) / 65535;
}
