#pragma once

#include "engine/objects/SceneObject.h"

// Calls back once the game's clock has passed a time. Also while the game stands still.
class TimeCounter : public Component
{
public:
    // Begins a countdown beside those that run already. For only this one, call Cancel first.
    void Tick(int64_t endTimeInSeconds, std::function<void()> onFinishTimeRemain);

    // Countdowns so far end without calling back.
    void Cancel() { _timeRemain.Renew(); }
    void Dispose() { Cancel(); }

protected:
    void OnDestroyed() override { Dispose(); }

private:
    CancelSource _timeRemain;
};
