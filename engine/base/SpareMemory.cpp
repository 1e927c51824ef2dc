#include "engine/base/SpareMemory.h"

#include <array>
#include <new>
#include <utility>

// It is kept by its size in steps of 64 bytes. Checked builds keep none, to catch who uses what has gone.
namespace
{
constexpr size_t STEP = 64, SIZES = 32;
struct Spare
{
    Spare* next;
};
std::array<Spare*, SIZES> s_spares{};

size_t SizeClass(size_t size)
{
    return __has_feature(address_sanitizer) ? SIZES : (size - 1) / STEP;
}
}

void* SpareMemory::Take(size_t size)
{
    size_t kind = SizeClass(size);
    if (kind >= SIZES)
        return ::operator new(size);
    if (!s_spares[kind])
        return ::operator new((kind + 1) * STEP);
    return std::exchange(s_spares[kind], s_spares[kind]->next);
}

void SpareMemory::Return(void* memory, size_t size)
{
    size_t kind = SizeClass(size);
    if (kind >= SIZES)
        return ::operator delete(memory);
    s_spares[kind] = new (memory) Spare{s_spares[kind]};
}
