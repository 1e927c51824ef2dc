#pragma once

#include "engine/base/Log.h"

#include <utility>

// Calls something when its scope ends, however that happens: for what a task must put back.
//
//     AtEnd release{[this] { _isBusy = false; }};
template<class F> struct AtEnd
{
    F call;

    explicit AtEnd(F f) : call(std::move(f)) {}
    AtEnd(const AtEnd&) = delete;
    ~AtEnd()
    {
        try
        {
            call();
        }
        catch (const std::exception& error)  // must not escape: the scope may end because of another error
        {
            Log::Error("Something can't be put back: {}", error.what());
        }
    }
};
