#pragma once

#include <chrono>
#include <cstdint>

// A moment in universal time, as stored documents have it: to a ten-millionth of a second.
using DateTime = std::chrono::sys_time<std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>>;
