#pragma once

#include <utility>

// Calls something when its scope ends, however that happens: for what a task must put back.
//
//     AtEnd release{[this] { _isBusy = false; }};
template<class F> struct AtEnd
{
    F call;

    explicit AtEnd(F f) : call(std::move(f)) {}
    AtEnd(const AtEnd&) = delete;
    ~AtEnd() { call(); }
};
