#pragma once

// Notices when the player has nothing else to do or to look at: the team rests, its last fight is over, and no window
// is open.
class CalmMoment
{
public:
    bool IsNow();  // to be asked in each frame

private:
    double _calmFrom = 0;  // game time in seconds; 0: nobody has asked yet
};
