/*
 * Runs a scene's timers. Each frame OnUpdate first cancels those whose removal was requested, then
 * drops the finished ones, then ticks the rest; a timer that ends during the ticks stays listed
 * until the next frame, but Find passes over it.
 */
#include "game/core/TickManager.h"

#include "engine/app/Time.h"

void TickTimer::Tick(float seconds)
{
    if (_isOver)
        return;
    _currentRate += seconds;
    if (_rate <= _currentRate)
        InstantlyDone();
}

void TickTimer::InstantlyDone()
{
    if (_isOver)
        return;
    // The callback is taken out and the timer marked as over before the call, so a callback that
    // ends or cancels its own timer can't fire it twice.
    auto completed = std::exchange(_tickCompletedCallbackAction, nullptr);
    Cancel();
    if (completed)
        completed();
}

void TickTimer::Cancel()
{
    _isOver = true;
    _currentRate = 0;
}

std::shared_ptr<TickTimer> TickManager::AddOwnedTimer(uint32_t ownedTickId, float rate, std::function<void()> completed)
{
    return _tickTimers.emplace_back(std::make_shared<TickTimer>(int32_t(ownedTickId), rate, std::move(completed)));
}

int32_t TickManager::AddUnownedTimer(float rate, std::function<void()> completed)
{
    // The count starts at -1 and is lowered first, so the first number given is -2.
    _tickTimers.push_back(std::make_shared<TickTimer>(--_unownedTickIdCount, rate, std::move(completed)));
    return _unownedTickIdCount;
}

std::shared_ptr<TickTimer> TickManager::Find(int32_t id) const
{
    for (auto& timer : _tickTimers)
        if (timer->Id() == id && !timer->IsOver())
            return timer;
    return nullptr;
}

void TickManager::RemoveTimer(int32_t id)
{
    if (auto timer = Find(id))
        _removalPending.push_back(timer);
}

void TickManager::InstantlyDone(uint32_t tickId)
{
    if (auto timer = Find(int32_t(tickId)))
        timer->InstantlyDone();
}

void TickManager::Cancel(uint32_t tickId)
{
    if (auto timer = Find(int32_t(tickId)))
        timer->Cancel();
}

void TickManager::OnUpdate()
{
    for (auto& timer : _removalPending)
        timer->Cancel();
    _removalPending.clear();
    std::erase_if(_tickTimers, [](auto& timer) { return timer->IsOver(); });

    // This loop also reaches timers that are added while it runs.
    for (size_t i = 0; i < _tickTimers.size(); i++)
    {
        // A copy, not a reference: the callback may add timers, which can move the vector's
        // elements.
        auto timer = _tickTimers[i];
        timer->Tick(Time::Delta());
    }
}
