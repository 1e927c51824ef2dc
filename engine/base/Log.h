#pragma once

#include <fmt/format.h>

#include <functional>
#include <string_view>

// One line each to the terminal. Warnings and errors are also counted, so that tests can expect silence.
namespace Log
{
enum class Level { Info, Warning, Error };

void Write(Level level, std::string_view text);

// Every line also goes here when set (tests, the crash log).
void SetListener(std::function<void(Level, std::string_view)> listener);

template<class... A> void Info(fmt::format_string<A...> text, A&&... args)
{
    Write(Level::Info, fmt::format(text, std::forward<A>(args)...));
}
template<class... A> void Warning(fmt::format_string<A...> text, A&&... args)
{
    Write(Level::Warning, fmt::format(text, std::forward<A>(args)...));
}
template<class... A> void Error(fmt::format_string<A...> text, A&&... args)
{
    Write(Level::Error, fmt::format(text, std::forward<A>(args)...));
}

// How many errors were logged since the last call.
int TakeErrorCount();
}
