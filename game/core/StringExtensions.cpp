/*
 * Turns names into snake case in one pass; only ASCII letters and digits are treated specially.
 */
#include "game/core/StringExtensions.h"

std::string StringExtensions::ToSnakeCase(std::string_view text)
{
    auto isUpper = [](char c) { return c >= 'A' && c <= 'Z'; };
    auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    std::string snake;
    for (size_t i = 0; i < text.size(); i++)
    {
        char c = text[i];
        // A digit in second place stays attached: "V2Boss" becomes "v2_boss".
        if ((i > 0 && isUpper(c)) || (i > 1 && isDigit(c) && !isDigit(text[i - 1])))
            snake += '_';
        snake += isUpper(c) ? char(c - 'A' + 'a') : c;
    }
    return snake;
}
