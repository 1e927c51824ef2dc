#pragma once

#include "engine/app/Time.h"
#include "engine/tasks/Wait.h"

#include <future>

// Does work that waits for the disk in a thread of its own; the game goes on meanwhile. Headless runs wait for the
// work, so that they can be repeated.
//     co_await Beside([=] { return Files::Write(path, content); });
template<class T> Task<T> WaitFor(std::future<T> result)
{
    if (!Time::IsCountedByFrames())
        co_await Until([&] { return result.wait_for(std::chrono::seconds(0)) != std::future_status::timeout; });
    co_return result.get();  // does the work itself if no thread could be started
}
template<class F> auto Beside(F work)
{
    return WaitFor(std::async(std::launch::async | std::launch::deferred, std::move(work)));
}
