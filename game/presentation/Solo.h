#pragma once

#include "engine/interface/Canvas.h"
#include "engine/tasks/Task.h"

// While one exists, somebody has the stage alone: whatever `LeavesForSolo` leaves, places play no music, and rewards
// wait until it is over.
//
//     Solo solo;
//     co_await Speak(lastWords);
class Solo
{
public:
    Solo() { s_count++; }
    ~Solo() { s_count--; }
    Solo(const Solo&) = delete;

    static bool IsPlaying() { return s_count > 0; }
    static Task<> Over(CancelToken token);  // at once when there is none

private:
    static inline int s_count = 0;
};

// A part of the interface that is neither seen nor pressed during a solo.
class LeavesForSolo : public CanvasGroup
{
protected:
    void OnUpdate() override;
};
