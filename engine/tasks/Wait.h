#pragma once

#include "engine/tasks/Task.h"

#include <vector>

// The waits of a task. Each wait is checked once a frame, beginning with the frame after its start, in the order in
// which they began. So even a wait of 0 ms, or for a condition that already holds, lets a frame pass. A fired token is
// checked before the condition and ends the task there.
namespace WaitDetail
{
struct Waiter
{
    enum class Kind : uint8_t { Frame, Scaled, Unscaled, Condition, Load };

    std::coroutine_handle<> task;
    CancelToken token;
    std::exception_ptr error;  // thrown by the condition; rethrown in the task
    bool (*holds)(Waiter&) = nullptr;
    double due = 0;
    Kind kind = Kind::Frame;

    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> handle);
    void await_resume() const
    {
        token.ThrowIfCancelled();
        if (error)
            std::rethrow_exception(error);
    }
};

template<class F> struct ConditionWaiter : Waiter
{
    F condition;
    ConditionWaiter(F f, CancelToken t) : condition(std::move(f))
    {
        token = std::move(t);
        kind = Kind::Condition;
        holds = [](Waiter& self) { return bool(static_cast<ConditionWaiter&>(self).condition()); };
    }
};
Waiter ForTime(double seconds, bool scaled, CancelToken token);
}

inline WaitDetail::Waiter NextFrame(CancelToken token = {})
{
    WaitDetail::Waiter waiter;
    waiter.token = std::move(token);
    return waiter;
}

// Milliseconds of game time: they stand still while the game flow is stopped. Never early.
inline WaitDetail::Waiter Delay(int64_t milliseconds, CancelToken token = {})
{
    return WaitDetail::ForTime(double(milliseconds) / 1000, true, std::move(token));
}

// Milliseconds of real time.
inline WaitDetail::Waiter DelayUnscaled(int64_t milliseconds, CancelToken token = {})
{
    return WaitDetail::ForTime(double(milliseconds) / 1000, false, std::move(token));
}

// Until the condition holds. Its captures live in the waiting task, so references to locals are fine.
template<class F> WaitDetail::ConditionWaiter<F> Until(F condition, CancelToken token = {})
{
    return {std::move(condition), std::move(token)};
}

// Ends in the loading part of this frame, or of a later one when the frame has no time left.
WaitDetail::Waiter NextLoadStep(CancelToken token = {});

// A value that is set once, from anywhere. Tasks that wait for it go on at their next check, not inside Set.
template<class T> class CompletionSource
{
public:
    void Set(T value)
    {
        if (!_state->value && !_state->error)
            _state->value = std::move(value);
    }
    void Fail(std::exception_ptr error)
    {
        if (!_state->value && !_state->error)
            _state->error = std::move(error);
    }

    Task<T> Wait(CancelToken token = {}) const { return WaitFor(_state, std::move(token)); }

private:
    struct State
    {
        std::optional<T> value;
        std::exception_ptr error;
    };
    static Task<T> WaitFor(std::shared_ptr<State> state, CancelToken token)
    {
        if (!state->value && !state->error)
            co_await Until([&] { return state->value || state->error; }, token);
        if (state->error)
            std::rethrow_exception(state->error);
        co_return *state->value;
    }
    std::shared_ptr<State> _state = std::make_shared<State>();
};

// Ends when all have ended, or with the first error; the others then run on.
Task<> WhenAll(std::vector<Task<>> tasks);

// Lets in one task at a time, in the order in which they came.
//     auto turn = co_await _lock.Enter(token);
class AsyncLock
{
public:
    class Turn
    {
    public:
        Turn() = default;
        explicit Turn(std::shared_ptr<AsyncLock*> lock) : _lock(std::move(lock)) {}
        Turn(Turn&&) = default;
        Turn& operator=(Turn&& other) noexcept
        {
            std::swap(_lock, other._lock);  // `other` then ends the turn that this one held
            return *this;
        }
        ~Turn() { Leave(); }
        void Leave();

    private:
        std::shared_ptr<AsyncLock*> _lock;
    };

    AsyncLock() = default;
    AsyncLock(const AsyncLock&) = delete;
    ~AsyncLock() { *_self = nullptr; }

    Task<Turn> Enter(CancelToken token = {});
    bool IsBusy() const { return _serving != _next; }

private:
    static Task<Turn> Enter(std::shared_ptr<AsyncLock*> lock, CancelToken token);
    void Done(uint64_t ticket);

    std::shared_ptr<AsyncLock*> _self = std::make_shared<AsyncLock*>(this);
    uint64_t _next = 0, _serving = 0;
    std::vector<uint64_t> _givenUp;
};

// For the application.
namespace Tasks
{
// Tests every wait that began before this frame, then finishes loads while the frame has time.
void RunWaiting();

// Ends the waits whose token fired, while the objects they belong to can still be read.
void UnwindCancelled();

// Ends every task there is: for the end of the program.
void UnwindAll();

size_t WaitingCount();
}
