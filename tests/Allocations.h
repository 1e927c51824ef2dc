#pragma once

#include <cstdint>

// How often memory was asked for since the program began; always 0 in checked builds, whose own allocator must stay.
int64_t AllocationCount();
