#pragma once

#include "engine/base/Enum.h"

#include <string>
#include <string_view>

namespace StringExtensions
{
// "KillEnemy" becomes "kill_enemy", "Gold10" "gold_10", "HP" "h_p". Text keys, sprites and analytics use this form.
std::string ToSnakeCase(std::string_view text);
template<NamedEnum E> std::string ToSnakeCase(E value)
{
    return ToSnakeCase(ToText(value));
}
}
