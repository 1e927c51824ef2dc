#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Small helpers on texts. All texts are UTF-8.

std::vector<std::string_view> Split(std::string_view text, char at);
std::string_view Trim(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);  // ASCII letters

// Nothing when the text is anything but one number that T can hold.
template<class T> std::optional<T> ParseNumber(std::string_view text)
{
    T value{};
    const char* end = text.data() + text.size();
    auto [read, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && read == end ? std::optional(value) : std::nullopt;
}

// "{0}" to "{9}" become the arguments; unused arguments and unknown marks are left alone.
std::string FillPlaceholders(std::string_view format, const std::vector<std::string>& arguments);

// Returns the character at `at` and moves `at` behind it. Broken bytes read as U+FFFD, one at a time.
char32_t NextCharacter(std::string_view text, size_t& at);

bool IsValidUtf8(std::string_view text);
