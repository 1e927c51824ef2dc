#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

// The one generator of the game. Tests seed it.
namespace Random
{
void Seed(uint64_t seed);

// Both ends included.
float Range(float min, float max);

// The upper end is excluded. If both ends are equal, the result is that number.
int32_t Range(int32_t min, int32_t max);

// In [0, 1): for draws against weights.
float Share();

// An index drawn by weight; -1 when no weight is positive.
int32_t Weighted(std::span<const float> weights);

uint32_t Bits();

// Random bits for a place: always the same there, without a visible pattern.
uint32_t BitsAt(int x, int y, uint32_t salt = 0);
float ShareAt(int x, int y, uint32_t salt);  // 0 to 1

// A random element of a list, which must not be empty.
template<class List> auto Pick(const List& list)
{
    return list[size_t(Range(0, int32_t(list.size())))];
}

template<class List> void Shuffle(List& list)
{
    for (size_t i = list.size(); i > 1; i--)
        std::swap(list[i - 1], list[size_t(Range(0, int32_t(i)))]);
}
}
