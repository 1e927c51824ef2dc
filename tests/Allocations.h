#pragma once

#include <cstdint>

// How many allocations the program has made so far; always 0 in checked builds, which need their own allocator.
int64_t AllocationCount();
