#pragma once

#include <cstddef>

// For small things of the main thread that come and go all the time: the memory of one that went serves the next.
namespace SpareMemory
{
void* Take(size_t size);
void Return(void* memory, size_t size);

// For the standard library's containers and shared pointers.
template<class T> struct Allocator
{
    using value_type = T;

    Allocator() = default;
    template<class U> Allocator(const Allocator<U>&) {}
    T* allocate(size_t count) { return static_cast<T*>(Take(count * sizeof(T))); }
    void deallocate(T* memory, size_t count) { Return(memory, count * sizeof(T)); }
    bool operator==(const Allocator&) const = default;
};
}
