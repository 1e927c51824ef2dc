#pragma once

#include <fmt/format.h>

#include <functional>
#include <string_view>

// Writes one line each to the terminal. Errors are also counted, so that tests can expect silence.
//
// An error in an update comes again in each frame and for each object. Of equal warnings and errors that follow one
// another within a second, only the first, the tenth, the hundredth and so on are written.
namespace Log
{
enum class Level { Info, Warning, Error };

void Write(Level level, std::string_view text);

// A listener gets every line that is written: for tests and the crash log.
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

// The number of errors since the last call, written or not.
int TakeErrorCount();
}
