#pragma once

#include "engine/interface/Canvas.h"
#include "engine/tasks/Task.h"

// While a Solo exists, one event has the stage to itself: interface parts with `LeavesForSolo` hide, MusicPlaces play
// nothing, and rewards wait.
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
    static Task<> Over(CancelToken token);  // waits until there is no Solo

private:
    static inline int s_count = 0;
};

// A part of the interface that is neither seen nor pressed during a solo.
class LeavesForSolo : public CanvasGroup
{
protected:
    void OnUpdate() override;
};
