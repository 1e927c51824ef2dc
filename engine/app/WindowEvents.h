#pragma once

union SDL_Event;

// Handles the window's events: pointer and keys go on to Input, and closing the window ends the game.
class WindowEvents
{
public:
    void Hear();  // handles all events since the last call
    bool IsMinimised() const { return _isMinimised; }

    // Releases the pointer when the player switches to another program, as a held button would stay down.
    void LetGo();

private:
    void Take(const SDL_Event& event);

    // The window hears nothing when a held button is released outside of it, and then ignores the next press. Until the
    // window hears of a release again, this class reads the state of the button itself.
    class LostRelease
    {
    public:
        void Expect();
        void Follow();
        void HearRelease();

    private:
        bool IsUp() const { return _seenUp > 1; }  // the first look may come before the window's own event
        void PushPress();

        bool _isLost = false;
        int _seenUp = 0;
    };

    LostRelease _lostRelease;
    bool _isMinimised = false;
};
