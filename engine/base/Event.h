#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

// Stands for a listener of an event. Stop() ends the listening; destroying the handle does not.
class EventHandle
{
public:
    struct Entry
    {
        bool stopped = false;
        virtual ~Entry() = default;
    };

    EventHandle() = default;
    explicit EventHandle(std::weak_ptr<Entry> entry) : _entry(std::move(entry)) {}

    void Stop()
    {
        if (auto entry = _entry.lock())
            entry->stopped = true;
        _entry.reset();
    }

private:
    std::weak_ptr<Entry> _entry;
};

// Ends the listening when it is destroyed: for listeners that may end before the event does.
class Listening
{
public:
    Listening() = default;
    Listening(EventHandle handle) : _handle(std::move(handle)) {}
    Listening(Listening&& other) noexcept { std::swap(_handle, other._handle); }
    Listening& operator=(Listening&& other) noexcept
    {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Listening() { _handle.Stop(); }

    void Stop() { _handle.Stop(); }

private:
    EventHandle _handle;
};

// An ordered list of listeners, called one after the other inside Raise. Listeners may add and remove listeners,
// raise the event again, or destroy the event's owner while they are called.
template<class... A> class Event
{
public:
    using Handler = std::function<void(A...)>;

    EventHandle Add(Handler handler)
    {
        if (!_state)
            _state.reset(new State);
        auto entry = std::make_shared<Entry>();
        entry->handler = std::move(handler);
        entry->listener = entry;
        // Removes listeners that have left. An event that is seldom raised would gather them.
        if (auto& entries = _state->entries; _state->raising == 0 && entries.size() == entries.capacity())
            std::erase_if(entries, [](auto& other) { return other->stopped || other->listener.expired(); });
        _state->entries.push_back(entry);
        return EventHandle(entry);
    }

    // For components: the listening ends when the component is destroyed, even if a task still holds it.
    template<class Listener>
        requires requires(const Listener& listener) { listener.HasLeft(); }
    EventHandle Add(const Listener& listener, Handler handler)
    {
        auto handle = Add(
            [&listener, life = listener.weak_from_this(), handler = std::move(handler)](A... arguments)
            {
                if (auto alive = life.lock(); alive && !listener.HasLeft())
                    handler(arguments...);
            });
        _state->entries.back()->listener = listener.weak_from_this();
        return handle;
    }

    void Clear()
    {
        if (_state)
            for (auto& entry : _state->entries)
                entry->stopped = true;
    }

    bool IsEmpty() const
    {
        if (_state)
            for (auto& entry : _state->entries)
                if (!entry->stopped)
                    return false;
        return true;
    }

    // Skips listeners that stop during the call. New ones are called from the next time on.
    void Raise(A... arguments) const
    {
        if (!_state)
            return;
        Raising now{*_state};
        for (size_t i = 0, count = now.state.entries.size(); i < count; i++)
            if (Entry* entry = now.state.entries[i].get(); !entry->stopped)  // no entry is removed during the call
                entry->handler(arguments...);
            else
                now.state.isUntidy = true;
    }

    // Calls all listeners that it had at the beginning, even those that another listener removes during the call.
    void RaiseToAll(A... arguments) const
    {
        if (!_state)
            return;
        Raising now{*_state};
        std::vector<std::shared_ptr<Entry>> listening;
        for (auto& entry : now.state.entries)
            if (!entry->stopped)
                listening.push_back(entry);
        for (auto& entry : listening)
            entry->handler(arguments...);
    }

private:
    struct Entry : EventHandle::Entry
    {
        Handler handler;
        std::weak_ptr<const void> listener;  // the listening component; this entry itself for other listeners
    };
    struct State
    {
        std::vector<std::shared_ptr<Entry>> entries;
        int raising = 0;
        bool isUntidy = false;  // some entries have stopped
        bool isLeft = false;    // the event was destroyed during a call
    };
    // Counts the calls that are under way. The outermost one clears up, also after an error.
    struct Raising
    {
        State& state;
        explicit Raising(State& s) : state(s) { state.raising++; }
        ~Raising()
        {
            if (--state.raising > 0)
                return;
            if (state.isLeft)
                delete &state;
            else if (std::exchange(state.isUntidy, false))
                std::erase_if(state.entries, [](auto& entry) { return entry->stopped; });
        }
    };
    struct Leave
    {
        void operator()(State* state) const { state->raising > 0 ? void(state->isLeft = true) : delete state; }
    };

    std::unique_ptr<State, Leave> _state;
};
