#include "engine/base/Log.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

namespace
{
std::function<void(Log::Level, std::string_view)> s_listener;
int s_errors = 0;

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
    constexpr spdlog::level::level_enum LEVELS[] = {spdlog::level::info, spdlog::level::warn, spdlog::level::err};
    Terminal().log(LEVELS[int(level)], text);
    s_errors += level == Level::Error;
    if (s_listener)
        s_listener(level, text);
}

void Log::SetListener(std::function<void(Level, std::string_view)> listener)
{
    s_listener = std::move(listener);
}

int Log::TakeErrorCount()
{
    return std::exchange(s_errors, 0);
}
