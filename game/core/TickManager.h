#pragma once

#include "game/core/Singleton.h"

// Waits some seconds of game time, then calls back once.
class TickTimer
{
public:
    TickTimer(int32_t id, float rate, std::function<void()> tickCompletedCallbackAction)
        : _id(id), _rate(std::max(rate, 0.0f)), _tickCompletedCallbackAction(std::move(tickCompletedCallbackAction))
    {
    }

    int32_t Id() const { return _id; }
    float GetCurrentPercent() const { return _rate > 0 ? _currentRate / _rate : 1; }  // 0 to 1, 0 again once it is over
    bool IsOver() const { return _isOver; }

    void Tick(float seconds);
    void InstantlyDone();  // calls back now, unless it is over
    void Cancel();         // never calls back
    // Calls back in so many seconds at the latest.
    void Hasten(float seconds) { _rate = std::min(_rate, _currentRate + seconds); }

private:
    int32_t _id;
    float _rate, _currentRate = 0;
    bool _isOver = false;
    std::function<void()> _tickCompletedCallbackAction;
};

// The timers of a scene: respawning, chests. They stand still with the game's flow and go with the scene. Owned timers
// bear the number of the entity they belong to, from 0 on; the others' are negative, so that 0 can stand for none.
class TickManager : public SceneSingleton<TickManager>
{
public:
    std::shared_ptr<TickTimer> AddOwnedTimer(uint32_t ownedTickId, float rate, std::function<void()> completed);
    int32_t AddUnownedTimer(float rate, std::function<void()> completed);

    // From the next frame on; in this one it may still call back.
    void RemoveOwnedTimer(uint32_t ownedTickId) { RemoveTimer(int32_t(ownedTickId)); }
    void RemoveUnownedTimer(int32_t unownedTickId)
    {
        if (unownedTickId < 0)
            RemoveTimer(unownedTickId);
    }

    // The oldest timer of that number that still runs.
    void InstantlyDone(uint32_t tickId);
    void Hasten(uint32_t tickId, float seconds);
    void Cancel(uint32_t tickId);

protected:
    void OnUpdate() override;

private:
    void RemoveTimer(int32_t id);
    std::shared_ptr<TickTimer> Find(int32_t id) const;

    std::vector<std::shared_ptr<TickTimer>> _tickTimers;  // in the order in which they were added
    std::vector<std::shared_ptr<TickTimer>> _removalPending;
    int32_t _unownedTickIdCount = -1;
};
