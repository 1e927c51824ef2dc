#pragma once

#include <cstdint>
#include <memory>

// Thrown by a wait whose token fired. It is not a std::exception: code that catches everything around a wait must
// rethrow it.
struct Cancelled
{
};

// Tells a task when to give up. An empty token never fires. Tokens stay valid when their source is gone or replaced.
class CancelToken
{
public:
    CancelToken() = default;

    bool IsCancelled() const { return _state && _state->IsFired(); }
    void ThrowIfCancelled() const
    {
        if (IsCancelled())
            throw Cancelled();
    }

    // Fires as soon as either does.
    static CancelToken Either(CancelToken a, CancelToken b);

private:
    friend class CancelSource;
    struct State
    {
        bool fired = false;
        std::shared_ptr<const State> first, second;
        bool IsFired() const { return fired || (first && first->IsFired()) || (second && second->IsFired()); }
    };
    std::shared_ptr<const State> _state;
};

// Makes tokens, and fires them. Cancel only sets a flag; the tasks end at their next check, not inside the call.
class CancelSource
{
public:
    void Cancel()
    {
        Shared()->fired = true;
        s_count++;
    }
    bool IsCancelled() const { return _state && _state->fired; }

    // Cancels everything started with the tokens so far. New tokens are fresh.
    void Renew()
    {
        if (_state)
            Cancel();
        _state.reset();
    }

    // Counts how often any source fired. While the number stays the same, a token that was checked needs no other
    // check.
    static uint64_t Count() { return s_count; }

    CancelToken Token() const
    {
        CancelToken token;
        token._state = Shared();
        return token;
    }

private:
    const std::shared_ptr<CancelToken::State>& Shared() const
    {
        if (!_state)
            _state = std::make_shared<CancelToken::State>();
        return _state;
    }
    mutable std::shared_ptr<CancelToken::State> _state;
    static inline uint64_t s_count = 1;
};

inline CancelToken CancelToken::Either(CancelToken a, CancelToken b)
{
    if (!a._state || !b._state)
        return a._state ? a : b;
    auto state = std::make_shared<State>();
    state->first = a._state;
    state->second = b._state;
    CancelToken both;
    both._state = state;
    return both;
}
