/*
 * Counts allocations by replacing the program's global new and delete with versions built on
 * malloc and free.
 */
#include "tests/Allocations.h"

#include <cstdlib>
#include <new>

static int64_t s_count = 0;

int64_t AllocationCount()
{
    return s_count;
}

#if !__has_feature(address_sanitizer)
void* operator new(size_t size)
{
    s_count++;
    // malloc may return null for 0 bytes, but new must not.
    void* memory = std::malloc(size ? size : 1);
    return memory ? memory : throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}
#endif
