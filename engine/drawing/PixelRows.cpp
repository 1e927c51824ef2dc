/*
 * Turns texels into finished pixels, a row at a time, with the compiler's vector types. Stretch,
 * Shift or Slant first mix neighbouring texels into a row of 16-bit numbers, Tint may multiply
 * that row by changing colours, and Lay mixes two such rows, applies one tint and blends the
 * result with the 8-bit pixels already there. Shares count in 256ths throughout, and adding 128
 * before the shift by 8 rounds to the nearest number.
 */
#include "engine/drawing/PixelRows.h"

#include <cstring>

// Functions marked like this are also compiled for newer processors, which handle twice as many pixels at once.
#if __has_feature(thread_sanitizer)  // the thread sanitizer isn't ready yet when the version is chosen
#define TWICE_AS_WIDE
#else
#define TWICE_AS_WIDE __attribute__((target_clones("avx2", "default")))
#endif

namespace
{
using Two = uint8_t __attribute__((vector_size(8)));  // pixels
using TwoNumbers = uint16_t __attribute__((vector_size(16)));
using Four = uint8_t __attribute__((vector_size(16)));
using FourNumbers = uint16_t __attribute__((vector_size(32)));

// How much the left and the right texel count, by the share of the right one.
const auto WEIGHTS = []
{
    // A share of 64 gives four times 192 for the left texel, then four times 64 for the right one.
    // Both add up to 256, so a mix is at most 255 * 256 + 128 = 65408 and fits into 16 bits.
    std::array<TwoNumbers, 256> all;
    for (uint16_t right = 0; right < 256; right++)
        for (int i = 0; i < 8; i++)
            all[right][i] = i < 4 ? uint16_t(256 - right) : right;
    return all;
}();

// Inlined by force, so that it is compiled for the same processor as the version of Lay that it
// ends up in.
template<Blend blend>
[[gnu::always_inline]] inline void LayAs(const PixelRows::Between& rows, uint64_t tint, int count, uint32_t* to)
{
    using Longs = uint64_t __attribute__((vector_size(32)));
    // With a share of 0 the lower row isn't read and may be null.
    auto upper = uint16_t(256 - rows.share), lower = uint16_t(rows.share);
    bool isPlain = tint == PixelRows::PLAIN;
    // Stretches 0 to 255 into 0 to 256, so that a full tint changes nothing: 255 becomes 256, 127
    // stays 127.
    auto share = reinterpret_cast<FourNumbers>(Longs{tint, tint, tint, tint});
    share += share >> 7;
    auto layFour = [=](int i, uint32_t* at) __attribute__((always_inline))
    {
        FourNumbers over, left;
        std::memcpy(&over, rows.upper + i * 4, sizeof over);
        if (lower > 0)
        {
            std::memcpy(&left, rows.lower + i * 4, sizeof left);
            over = (over * upper + left * lower + 128) >> 8;
        }
        if (!isPlain)
            over = (over * share + 128) >> 8;
        if (blend != Blend::Cover)
        {
            Four below;
            std::memcpy(&below, at, sizeof below);
            // Copies the alpha of each pixel to its four numbers. `left` is now how much of the
            // picture below remains: 256 under alpha 0, 0 under alpha 255.
            left = 255 - __builtin_shufflevector(over, over, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
            left += left >> 7;
            // The factor for what is below: opaque white gives 0 + 255 + 1 = 256 and changes
            // nothing, opaque black gives 0.
            if (blend == Blend::Multiply)
                left = __builtin_elementwise_min(left + over + (over >> 7), FourNumbers{} + 256);
            left = (__builtin_convertvector(below, FourNumbers) * left + 128) >> 8;
            // Capped, because a sum above 255 would wrap round when it is narrowed to 8 bits.
            over = blend == Blend::Multiply ? left : __builtin_elementwise_min(left + over, FourNumbers{} + 255);
        }
        Four now = __builtin_convertvector(over, Four);
        std::memcpy(at, &now, sizeof now);
    };
    int i = 0;
    for (; i + 4 <= count; i += 4)
        layFour(i, to + i);
    if (i == count)
        return;
    // The last one to three pixels go through a copy, so nothing past `count` is written. The rows
    // are still read four pixels at a time.
    uint32_t rest[4]{};
    std::copy(to + i, to + count, rest);
    layFour(i, rest);
    std::copy(rest, rest + (count - i), to + i);
}
}

uint64_t PixelRows::Widen(std::array<uint8_t, 4> rgba)
{
    // Blue goes lowest, as in the pixels. Opaque white gives PLAIN.
    return uint64_t(rgba[2]) | uint64_t(rgba[1]) << 16 | uint64_t(rgba[0]) << 32 | uint64_t(rgba[3]) << 48;
}

TWICE_AS_WIDE void PixelRows::Stretch(const uint32_t* texels, const Place* places, int count, uint16_t* to)
{
    auto weigh = [&](const Place& place)
    {
        Two two;
        // Reads the right neighbour too, even for the last texel of a row, where its share is 0.
        std::memcpy(&two, texels + place.texel, 8);
        return __builtin_convertvector(two, TwoNumbers) * WEIGHTS[size_t(place.share)];
    };
    // Also reads places in pairs, so an odd count needs one more valid place at the end.
    for (int i = 0; i < count; i += 2)  // may write one too many
    {
        TwoNumbers a = weigh(places[i]), b = weigh(places[i + 1]);
        // Adds the weighted left texels of both pixels to their weighted right ones.
        a = (__builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11) +
             __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15) + 128) >>
            8;
        std::memcpy(to + i * 4, &a, 16);
    }
}

TWICE_AS_WIDE void PixelRows::Shift(const uint32_t* texels, int share, int count, uint16_t* to)
{
    // The same colour of the next texel lies four bytes further on. With a share of 0 that texel
    // isn't touched.
    auto* from = reinterpret_cast<const uint8_t*>(texels);
    if (share == 0)
        for (int i = 0; i < count * 4; i++)
            to[i] = from[i];
    else
        for (int i = 0; i < count * 4; i++)
            to[i] = uint16_t((from[i] * (256 - share) + from[i + 4] * share + 128) >> 8);
}

TWICE_AS_WIDE void PixelRows::Slant(const PixelTexture& texture, Slope u, Slope v, int x, int count, uint16_t* to)
{
    using Floats = float __attribute__((vector_size(32)));
    using Ints = int __attribute__((vector_size(32)));
    const uint32_t* texels = texture.Row(0);
    int width = texture.Width(), lastColumn = width - 1, lastRow = texture.Height() - 1;
    // As InSteps, for eight places. Vectors are passed as references, since older processors can't pass such large
    // ones.
    auto toSteps = [](Floats& place, int last, Ints& steps) __attribute__((always_inline))
    {
        // Limited before the conversion, since a float too large for an int has no defined result.
        // NaN fails the first comparison and so becomes the last texel.
        Floats most = Floats{} + float(last * 256), none{};
        place = place * 256 + 0.5f;
        place = place < most ? place : most;
        steps = __builtin_convertvector(place > none ? place : none, Ints);
    };
    auto load = [](const uint32_t* a, const uint32_t* b, FourNumbers& to) __attribute__((always_inline))
    {
        Two left, right;
        std::memcpy(&left, a, 8);
        std::memcpy(&right, b, 8);
        to = __builtin_convertvector(
            __builtin_shufflevector(left, right, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15), FourNumbers);
    };
    auto join = [](TwoNumbers a, TwoNumbers b, FourNumbers& to) __attribute__((always_inline))
    { to = __builtin_shufflevector(a, b, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15); };
    for (int from = 0; from < count; from += 8)
    {
        Floats at = Floats{0, 1, 2, 3, 4, 5, 6, 7} + float(x + from);
        Floats across = u.start + at * u.across, down = v.start + at * v.across;
        Ints column, row;
        toSteps(across, lastColumn, column);
        toSteps(down, lastRow, row);
        alignas(32) std::array<int, 8> texel, right, lower;  // read one by one
        // In the last row the lower share is 0, but the row below it is loaded all the same;
        // PixelTexture keeps a spare row for this.
        Ints places = (row >> 8) * width + (column >> 8), shares = column & 255, lowerShares = row & 255;
        std::memcpy(texel.data(), &places, sizeof places);
        std::memcpy(right.data(), &shares, sizeof shares);
        std::memcpy(lower.data(), &lowerShares, sizeof lowerShares);
        for (size_t i = 0; i < size_t(std::min(count - from, 8)); i += 2)  // may write one too many
        {
            const uint32_t *a = texels + texel[i], *b = texels + texel[i + 1];
            FourNumbers above, below, share, weights;
            load(a, b, above);
            load(a + width, b + width, below);
            join(TwoNumbers{} + uint16_t(lower[i]), TwoNumbers{} + uint16_t(lower[i + 1]), share);
            join(WEIGHTS[size_t(right[i])], WEIGHTS[size_t(right[i + 1])], weights);
            // Mixes upper and lower texels first, then weighs left and right. After the shift the
            // numbers are at most 255 again, so the next product fits as well.
            FourNumbers pair = ((above * (256 - share) + below * share + 128) >> 8) * weights;
            TwoNumbers sum = __builtin_shufflevector(pair, pair, 0, 1, 2, 3, 8, 9, 10, 11) +
                             __builtin_shufflevector(pair, pair, 4, 5, 6, 7, 12, 13, 14, 15);
            sum = (sum + 128) >> 8;
            std::memcpy(to + (size_t(from) + i) * 4, &sum, 16);
        }
    }
}

void PixelRows::Tint(const std::array<Slope, 4>& rgba, int x, int count, uint16_t* pixels)
{
    constexpr size_t ORDER[] = {2, 1, 0, 3};
    for (int i = 0; i < count; i++)
        for (size_t k = 0; k < 4; k++)
        {
            // Limited because the middle of a pixel at the edge can lie a little outside of the
            // corners' values. 255 becomes a share of 256.
            auto share = uint16_t(std::max(std::min(255.0f, rgba[ORDER[k]].At(x + i)), 0.0f) * (256 / 255.0f) + 0.5f);
            uint16_t& part = pixels[size_t(i) * 4 + k];
            part = uint16_t((part * share + 128) >> 8);
        }
}

TWICE_AS_WIDE void PixelRows::Lay(Blend blend, const Between& rows, uint64_t tint, int count, uint32_t* to)
{
    // The blend is chosen once for the row, so the loop over its pixels needn't test it.
    if (blend == Blend::Multiply)
        LayAs<Blend::Multiply>(rows, tint, count, to);
    else if (blend == Blend::Cover)
        LayAs<Blend::Cover>(rows, tint, count, to);
    else
        LayAs<Blend::Normal>(rows, tint, count, to);
}
