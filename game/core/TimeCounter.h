#pragma once

#include "engine/objects/SceneObject.h"

// Calls back once the game's clock has passed a time, also while the game is paused.
class TimeCounter : public Component
{
public:
    // Starts another countdown; those that run already go on. Call Cancel first to replace them.
    void Tick(int64_t endTimeInSeconds, std::function<void()> onFinishTimeRemain);

    // Ends all countdowns without calling back.
    void Cancel() { _timeRemain.Renew(); }
    void Dispose() { Cancel(); }

protected:
    void OnDestroyed() override { Dispose(); }

private:
    CancelSource _timeRemain;
};
