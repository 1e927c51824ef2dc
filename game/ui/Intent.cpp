#include "game/ui/Intent.h"

#include "engine/interface/PointerEvents.h"

void Intent::Change(double now)
{
    _isMeant = false;
    _heardFrom = now + READING;
}

void Intent::Press(double now, double before)
{
    double pause = now - before;
    if (before == PointerEvent::NEVER)
        _heardFrom = now;
    else if (before != _pressedAt)  // something else lay here
        _heardFrom = std::max(_heardFrom, before + READING);
    else if (_isMeant && 2 * pause < _pause)  // out of step, like the second press of a double click
        _heardFrom = before + Pointer::DOUBLE_CLICK;
    _isMeant = now >= _heardFrom;
    _pressedAt = now;
    _pause = pause;
}
