#pragma once

#include <cstdint>

// An enemy's or boss's id is a number whose first digit tells the kind.
namespace Constant
{
constexpr int32_t ENEMY_FIRST_NUMBER = 2;  // ids 2000 to 2999
constexpr int32_t BOSS_FIRST_NUMBER = 3;   // ids 3000 to 3999
constexpr int32_t ENEMY_DIVIDE = 1000;     // an id divided by this is its first digit
}
