#pragma once

union SDL_Event;

// The window's events: pointer and keys go on to the input, and closing it ends the game.
class WindowEvents
{
public:
    void Hear();  // all that came since the last call
    bool IsMinimised() const { return _isMinimised; }

    // The player is elsewhere now, and whatever he held down would stay so.
    void LetGo();

private:
    void Take(const SDL_Event& event);

    // A button that is let go outside of the window still counts as held, and the next press as no change: the window
    // never hears of it. Until it hears of a release again, this looks at the button itself.
    class LostRelease
    {
    public:
        void Expect();
        void Follow();
        void HearRelease();

    private:
        bool IsUp() const { return _seenUp > 1; }  // after the first look the window may still hear of it
        void PushPress();

        bool _isLost = false;
        int _seenUp = 0;
    };

    LostRelease _lostRelease;
    bool _isMinimised = false;
};
