/*
 * Sends log lines to stderr and to one optional listener, and thins out repeated warnings and
 * errors. Write counts the error first, then asks Count how often the text has come, and drops the
 * line unless that number is a power of ten. The listener therefore gets the same thinned lines as
 * the terminal.
 */
#include "engine/base/Log.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

namespace
{
std::function<void(Log::Level, std::string_view)> s_listener;
int s_errors = 0;

struct Repeated
{
    int count = 0;
    std::chrono::steady_clock::time_point last;
};
std::map<std::string, Repeated, std::less<>> s_repeated;  // texts of the last second

// How often this text has come in a row.
int Count(std::string_view text)
{
    auto now = std::chrono::steady_clock::now();
    // Each repeat renews the time, so a text that comes 60 times a second keeps its count: after
    // two seconds it stands at 120, with lines written at 1, 10 and 100.
    std::erase_if(s_repeated, [&](auto& said) { return now - said.second.last > std::chrono::seconds(1); });
    auto said = s_repeated.find(text);
    if (said == s_repeated.end())
        said = s_repeated.emplace(text, Repeated{}).first;
    said->second.last = now;
    return ++said->second.count;
}

bool IsPowerOfTen(int count)
{
    while (count > 1 && count % 10 == 0)
        count /= 10;
    return count == 1;
}

spdlog::logger& Terminal()
{
    static auto logger = []
    {
        auto made = spdlog::stderr_color_mt("game");
        made->set_pattern("%H:%M:%S %^%l%$ %v");
        return made;
    }();
    return *logger;
}
}

void Log::Write(Level level, std::string_view text)
{
    // Indexed by Level, so the order must match that enum.
    constexpr spdlog::level::level_enum LEVELS[] = {spdlog::level::info, spdlog::level::warn, spdlog::level::err};
    s_errors += level == Level::Error;
    int count = level == Level::Info ? 1 : Count(text);
    if (!IsPowerOfTen(count))
        return;
    std::string line = count == 1 ? std::string(text) : fmt::format("{} ({} times)", text, count);
    Terminal().log(LEVELS[int(level)], line);
    if (s_listener)
        s_listener(level, line);
}

void Log::SetListener(std::function<void(Level, std::string_view)> listener)
{
    s_listener = std::move(listener);
    s_repeated.clear();  // a new listener gets every text at least once
}

int Log::TakeErrorCount()
{
    return std::exchange(s_errors, 0);
}
