#include "engine/tasks/Wait.h"

#include "engine/app/Time.h"
#include "engine/base/Log.h"

using WaitDetail::Waiter;

namespace
{
constexpr double LOAD_BUDGET = 0.008;  // seconds a frame may spend on finishing loads

// Everything that is checked in each frame lies here in a row. The waiter itself lies in its task's coroutine.
struct Entry
{
    Waiter* waiter;
    double due;
    int64_t since;  // the frame in which it began
    Waiter::Kind kind;
    uint64_t cancels = 0;  // CancelSource::Count() when its token was last checked
};

std::vector<Entry> s_waiting;
std::vector<Entry> s_loading;

bool IsCancelled(Entry& entry)
{
    if (entry.cancels == CancelSource::Count())
        return false;
    entry.cancels = CancelSource::Count();
    return entry.waiter->token.IsCancelled();
}

bool Holds(const Entry& entry)
{
    Waiter* waiter = entry.waiter;  // a condition may start tasks, and the list then moves
    switch (entry.kind)
    {
    case Waiter::Kind::Frame:
        return true;
    case Waiter::Kind::Scaled:
        return Time::ScaledNow() >= entry.due;
    case Waiter::Kind::Unscaled:
        return Time::UnscaledNow() >= entry.due;
    case Waiter::Kind::Condition:
        try
        {
            return waiter->holds(*waiter);
        }
        catch (...)
        {
            waiter->error = std::current_exception();
            return true;
        }
    case Waiter::Kind::Load:
        return true;
    }
    return true;
}

// Resumes the waits that `wakes` picks, in order, then removes them. Tasks may add new waits in the meantime.
template<class F> void Walk(std::vector<Entry>& list, F wakes)
{
    bool hasGaps = false;
    for (size_t i = 0, count = list.size(); i < count; i++)
    {
        Waiter* waiter = list[i].waiter;
        if (!waiter || !wakes(list[i]))
            continue;
        list[i].waiter = nullptr;
        hasGaps = true;
        waiter->task.resume();
    }
    if (hasGaps)
        std::erase_if(list, [](auto& entry) { return !entry.waiter; });
}
}

void TaskDetail::LogLost(std::exception_ptr error)
{
    try
    {
        std::rethrow_exception(error);
    }
    catch (const Cancelled&)
    {
    }
    catch (const std::exception& e)
    {
        Log::Error("A task ended with an error: {}", e.what());
    }
    catch (...)
    {
        Log::Error("A task ended with an unknown error");
    }
}

void Waiter::await_suspend(std::coroutine_handle<> handle)
{
    task = handle;
    (kind == Kind::Load ? s_loading : s_waiting).push_back({this, due, Time::Frame(), kind});
}

Waiter WaitDetail::ForTime(double seconds, bool scaled, CancelToken token)
{
    Waiter waiter;
    waiter.token = std::move(token);
    waiter.kind = scaled ? Waiter::Kind::Scaled : Waiter::Kind::Unscaled;
    waiter.due = (scaled ? Time::ScaledNow() : Time::UnscaledNow()) + std::max(seconds, 0.0);
    return waiter;
}

Waiter NextLoadStep(CancelToken token)
{
    Waiter waiter;
    waiter.token = std::move(token);
    waiter.kind = Waiter::Kind::Load;
    return waiter;
}

Task<> WhenAll(std::vector<Task<>> tasks)
{
    // Each task is followed on its own: an error in a later task need not wait for the earlier ones.
    struct Count
    {
        size_t open = 0;
        std::exception_ptr error;
        CancelSource cancelled;  // so that the waiting task is cancelled together with the tasks that it waits for
    };
    auto count = std::make_shared<Count>();
    count->open = tasks.size();
    auto follow = [](Task<> task, std::shared_ptr<Count> count) -> Task<>
    {
        try
        {
            co_await task;
        }
        catch (const Cancelled&)
        {
            if (!count->error)
                count->cancelled.Cancel();
        }
        catch (...)
        {
            if (count->error || count->cancelled.IsCancelled())
                TaskDetail::LogLost(std::current_exception());
            else
                count->error = std::current_exception();
        }
        count->open--;
    };
    for (auto& task : tasks)
        follow(std::move(task), count).Forget();
    CancelToken cancelled = count->cancelled.Token();
    if (count->open > 0 && !count->error && !cancelled.IsCancelled())
        co_await Until([&] { return count->open == 0 || count->error; }, cancelled);
    if (count->error)
        std::rethrow_exception(count->error);
    cancelled.ThrowIfCancelled();
}

Task<AsyncLock::Turn> AsyncLock::Enter(CancelToken token)
{
    return Enter(_self, std::move(token));
}

Task<AsyncLock::Turn> AsyncLock::Enter(std::shared_ptr<AsyncLock*> lock, CancelToken token)
{
    uint64_t ticket = (*lock)->_next++;
    if ((*lock)->_serving != ticket)
    {
        try
        {
            co_await Until([&] { return !*lock || (*lock)->_serving == ticket; }, token);
        }
        catch (...)
        {
            if (*lock)
                (*lock)->Done(ticket);
            throw;
        }
    }
    if (!*lock)
        throw Cancelled();
    co_return Turn(lock);
}

void AsyncLock::Turn::Leave()
{
    if (_lock && *_lock)
        (*_lock)->Done((*_lock)->_serving);
    _lock.reset();
}

void AsyncLock::Done(uint64_t ticket)
{
    if (ticket != _serving)
    {
        _givenUp.push_back(ticket);
        return;
    }
    _serving++;
    while (std::erase(_givenUp, _serving))
        _serving++;
}

void Tasks::RunWaiting()
{
    int64_t frame = Time::Frame();
    Walk(s_waiting, [&](Entry& entry) { return entry.since < frame && (IsCancelled(entry) || Holds(entry)); });

    // A task may ask for its next load step at once, which may then run in the same frame.
    double start = Time::RealNow();
    while (!s_loading.empty() && Time::RealNow() - start < LOAD_BUDGET)
    {
        Entry first = s_loading.front();
        s_loading.erase(s_loading.begin());
        first.waiter->task.resume();
    }
}

void Tasks::UnwindCancelled()
{
    // Tasks that end here may cancel others.
    uint64_t before = 0;
    for (int round = 0; before != CancelSource::Count() && round < 100; round++)
    {
        before = CancelSource::Count();
        Walk(s_waiting, IsCancelled);
        Walk(s_loading, IsCancelled);
    }
}

void Tasks::UnwindAll()
{
    CancelSource end;
    end.Cancel();
    for (int round = 0; WaitingCount() > 0 && round < 100; round++)
        for (auto* list : {&s_waiting, &s_loading})
            Walk(*list,
                 [&](const Entry& entry)
                 {
                     entry.waiter->token = end.Token();
                     return true;
                 });
}

size_t Tasks::WaitingCount()
{
    return s_waiting.size() + s_loading.size();
}
