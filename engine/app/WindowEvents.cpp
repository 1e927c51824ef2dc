/*
 * Translates SDL's events into the game's input. Hear empties SDL's queue through Take, which
 * pushes pointer, wheel, keys and text to Input and notes whether the window is minimised. When
 * the window loses focus, LetGo releases the pointer by hand, and LostRelease then watches the
 * real button for a press that the window doesn't report. LostRelease counts calls of Hear, so
 * Hear has to run regularly.
 */
#include "engine/app/WindowEvents.h"

#include "engine/app/Application.h"
#include "engine/app/Input.h"
#include "engine/drawing/Graphics.h"

#include <SDL.h>

namespace
{
std::optional<Key> KeyOf(const SDL_KeyboardEvent& event)
{
    switch (event.keysym.sym)
    {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return Key::Enter;
    case SDLK_BACKSPACE:
        return Key::Backspace;
    case SDLK_DELETE:
        return Key::Delete;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_HOME:
        return Key::Home;
    case SDLK_END:
        return Key::End;
    case SDLK_TAB:
        return Key::Tab;
    case SDLK_v:
        // A plain v is no key here, as its letter arrives through SDL_TEXTINPUT.
        return event.keysym.mod & KMOD_CTRL ? std::optional(Key::Paste) : std::nullopt;
    default:
        return std::nullopt;
    }
}

// Whether a key that is held down repeats. Escape and Enter don't, so that they can't close one window after the other.
bool Repeats(Key key)
{
    return key != Key::Escape && key != Key::Enter;
}

void PushPointer(Input::Event::Type type, int x, int y)
{
    Input::Push({type, Graphics::WindowToCanvas({float(x), float(y)})});
}
}

void WindowEvents::Hear()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        Take(event);
    // Comes after the queue is empty, so that a release still waiting there ends the watch first.
    _lostRelease.Follow();
}

void WindowEvents::LetGo()
{
    Input::Push({Input::Event::Type::Up, {-1, -1}});  // outside of everything, so that this release presses nothing
    _lostRelease.Expect();
}

void WindowEvents::Take(const SDL_Event& event)
{
    using Type = Input::Event::Type;
    switch (event.type)
    {
    case SDL_QUIT:
        Application::Quit();
        break;
    case SDL_MOUSEMOTION:
        PushPointer(Type::Move, event.motion.x, event.motion.y);
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT)
            break;
        // Must come before the push below: HearRelease may add a press that was missed, and Input
        // needs that Down ahead of this Up.
        if (event.type == SDL_MOUSEBUTTONUP)
            _lostRelease.HearRelease();
        PushPointer(event.type == SDL_MOUSEBUTTONDOWN ? Type::Down : Type::Up, event.button.x, event.button.y);
        break;
    case SDL_MOUSEWHEEL:
        // The position goes along because Input::BeginFrame moves the pointer on wheel events,
        // too. preciseY keeps parts of a notch, which touchpads send.
        Input::Push({Type::Wheel, Graphics::WindowToCanvas({float(event.wheel.mouseX), float(event.wheel.mouseY)}),
                     event.wheel.preciseY});
        break;
    case SDL_KEYDOWN:
        if (auto key = KeyOf(event.key); key && (!event.key.repeat || Repeats(*key)))
            Input::Push({.type = Type::KeyDown, .key = *key});
        break;
    case SDL_TEXTINPUT:
        Input::Push({.type = Type::Text, .text = event.text.text});
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED)
            _isMinimised = true;
        else if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_MAXIMIZED)
            _isMinimised = false;
        else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            LetGo();
        // Stands behind the whole chain, so it runs for every window event, not only for a lost
        // focus.
        Graphics::ShowAnew();
        break;
    }
}

void WindowEvents::LostRelease::Expect()
{
    // This state comes from the events SDL has received. Only a button that is held by that
    // account can have its release go unheard.
    _isLost = SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
    _seenUp = 0;
}

void WindowEvents::LostRelease::Follow()
{
    if (!_isLost)
        return;
    // Asks the system for the button, independent of the window's events. Two looks in a row must
    // find it up before a press counts: up, up, down pushes a press, while up, down doesn't. The
    // mouse must also be over the window, or a click in another program would count.
    bool isDown = SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
    if (isDown && IsUp() && SDL_GetMouseFocus())
        PushPress();
    _seenUp = isDown ? 0 : _seenUp + 1;
}

void WindowEvents::LostRelease::HearRelease()
{
    if (_isLost && IsUp())  // the press was too short for Follow to notice
        PushPress();
    // SDL's own state is right again once the window hears a release, so the watch ends whether or
    // not a press was added.
    _isLost = false;
}

void WindowEvents::LostRelease::PushPress()
{
    int x = 0, y = 0;
    // These coordinates are relative to the window, as PushPointer needs them; the global state
    // counts from the desktop's corner.
    SDL_GetMouseState(&x, &y);
    PushPointer(Input::Event::Type::Down, x, y);
    // Otherwise the same press could be pushed again when its release is heard.
    _isLost = false;
}
