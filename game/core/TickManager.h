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
    void InstantlyDone();  // calls back now, unless the timer is over
    void Cancel();         // never calls back

private:
    int32_t _id;
    float _rate, _currentRate = 0;
    bool _isOver = false;
    std::function<void()> _tickCompletedCallbackAction;
};

// The timers of a scene, for respawning and chests. They stand still while the game is paused, and go with the scene.
// An owned timer bears its entity's number, from 0 on. Other timers have negative numbers, never 0, so that 0 can mean
// "no timer".
class TickManager : public SceneSingleton<TickManager>
{
public:
    std::shared_ptr<TickTimer> AddOwnedTimer(uint32_t ownedTickId, float rate, std::function<void()> completed);
    int32_t AddUnownedTimer(float rate, std::function<void()> completed);

    // Takes effect in the next frame; in this one the timer may still call back.
    void RemoveOwnedTimer(uint32_t ownedTickId) { RemoveTimer(int32_t(ownedTickId)); }
    void RemoveUnownedTimer(int32_t unownedTickId)
    {
        if (unownedTickId < 0)
            RemoveTimer(unownedTickId);
    }

    // These find the oldest running timer of that number.
    void InstantlyDone(uint32_t tickId);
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
