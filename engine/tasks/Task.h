#pragma once

#include "engine/objects/Ref.h"
#include "engine/tasks/Cancel.h"

#include <coroutine>
#include <exception>
#include <optional>

// Longer work on the main loop. A task runs inside the call until its first real wait. Whoever awaits the task goes on
// inside the call that ends it. A running task that is dropped runs on: an error is then logged, a cancellation is
// silent.
//
//   Task<> Greet(CancelToken token)
//   {
//       co_await Delay(500, token);
//       Log::Info("hello");
//   }
//
// Rules that no compiler checks: Take parameters by value. After a wait, check all references again. Use a scope guard
// for everything that must be undone at the end. Write `co_await` only at the start of a statement or after = or
// co_return.
template<class T = void> class Task;

namespace TaskDetail
{
void LogLost(std::exception_ptr error);  // logs an error that nobody awaits, except a cancellation

template<class T>
concept CapturingLambda = !std::is_empty_v<T> && !std::is_copy_assignable_v<T> && requires { &T::operator(); };

struct PromiseBase
{
    std::coroutine_handle<> awaiter;
    std::exception_ptr error;
    std::shared_ptr<const void> owner, object;  // kept in memory: the object whose method runs, and its scene object
    bool held = true;                           // whether a Task still refers to the coroutine

    template<class A> void Accept(A& argument)
    {
        using Type = std::remove_cvref_t<A>;
        static_assert(!CapturingLambda<Type>, "a task's lambda must not capture: its captures die at the first wait");
        if constexpr (std::is_base_of_v<Kept, Type>)
            if (!owner)
            {
                owner = argument.weak_from_this().lock();
                if constexpr (requires { argument.Object(); })
                    object = argument.Object().weak_from_this().lock();
            }
    }

    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() noexcept { error = std::current_exception(); }

    struct Final
    {
        PromiseBase& promise;
        bool await_ready() noexcept
        {
            if (!promise.held && promise.error)
                LogLost(promise.error);
            return !promise.held;  // without a Task the coroutine frees itself
        }
        std::coroutine_handle<> await_suspend(std::coroutine_handle<>) noexcept
        {
            return promise.awaiter ? promise.awaiter : std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {*this}; }
};

template<class T> struct Promise : PromiseBase
{
    std::optional<T> value;

    Promise() = default;
    template<class... A> explicit Promise(A&... arguments) { (Accept(arguments), ...); }
    Task<T> get_return_object();
    template<class U> void return_value(U&& result) { value.emplace(std::forward<U>(result)); }
    T Take() { return std::move(*value); }
};

template<> struct Promise<void> : PromiseBase
{
    Promise() = default;
    template<class... A> explicit Promise(A&... arguments) { (Accept(arguments), ...); }
    Task<void> get_return_object();
    void return_void() {}
    void Take() {}
};
}

template<class T> class Task
{
public:
    using promise_type = TaskDetail::Promise<T>;

    Task() = default;  // already done; only for Task<>
    Task(Task&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Task& operator=(Task&& other) noexcept
    {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Task()
    {
        if (!_handle)
            return;
        auto& promise = _handle.promise();
        if (!_handle.done())
        {
            promise.held = false;
            return;
        }
        if (promise.error)
            TaskDetail::LogLost(promise.error);
        _handle.destroy();
    }

    bool IsDone() const { return !_handle || _handle.done(); }

    // Says at the call that nobody will wait for it.
    void Forget() && { Task dropped = std::move(*this); }

    bool await_ready() const noexcept { return IsDone(); }
    void await_suspend(std::coroutine_handle<> awaiter) noexcept { _handle.promise().awaiter = awaiter; }
    T await_resume()
    {
        if constexpr (std::is_void_v<T>)
            if (!_handle)
                return;
        if (auto error = std::exchange(_handle.promise().error, nullptr))
            std::rethrow_exception(error);
        return _handle.promise().Take();
    }

private:
    friend promise_type;
    explicit Task(std::coroutine_handle<promise_type> handle) : _handle(handle) {}
    std::coroutine_handle<promise_type> _handle;
};

template<class T> Task<T> TaskDetail::Promise<T>::get_return_object()
{
    return Task<T>(std::coroutine_handle<Promise>::from_promise(*this));
}
inline Task<void> TaskDetail::Promise<void>::get_return_object()
{
    return Task<void>(std::coroutine_handle<Promise>::from_promise(*this));
}
