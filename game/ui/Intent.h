#pragma once

// Tells by their times alone, in seconds, which presses on something that costs are meant. Who comes for it is heard at
// once. Who was already tapping in that place is heard as soon as he can have seen what it does now. A double click
// counts once; who taps on means it.
class Intent
{
public:
    static constexpr double READING = 0.9;  // seconds; a hand that taps on needs them to see something new and to stop

    void Change(double now);                   // it does something else from now on, also for a press under way
    void Press(double now, double before);     // `before` as in PointerEvent
    bool IsMeant() const { return _isMeant; }  // the last press

private:
    bool _isMeant = false;
    double _pressedAt = 0, _heardFrom = 0, _pause = 0;  // the pause before the last press
};
