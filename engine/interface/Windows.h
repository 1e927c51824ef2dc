#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/PointerEvents.h"

#include <memory>

class Window;
class WindowContainer;

// What an opener hands to a window. Games derive their own records.
struct WindowData
{
    virtual ~WindowData() = default;
};

struct WindowOpenOptions
{
    std::string key;  // the key of the window's template
    bool playAnimation = true;
    std::function<void(Window&)> onLoaded;
    bool loadAsync = true;
};

// A full view or a pop-up in the stack of its container. A window that is covered by others still runs and hears
// messages.
class Window : public CanvasGroup
{
public:
    bool closesByBackdrop = true;
    bool hidesOthers = false;    // the windows below are not seen while this one is open
    bool comesByItself = false;  // perhaps under a hand that means something else

    float Opacity() const override;
    WindowContainer* Container() const { return _container.Get(); }
    // Already visible, but not at its full size; presses are answered a little later.
    bool IsGrowing() const { return _isGrowing; }
    double ShownSince() const { return _shownSince; }  // in unscaled time

    // Starts the window's work. The window is switched on and laid out by then, but enters only when the task has
    // ended.
    virtual Task<> InitializeInternal(std::shared_ptr<WindowData> /*data*/) { return {}; }
    // Runs exactly once for each window that began to initialise, however the window ends. Only quitting skips it.
    virtual Task<> CleanupInternal() { return {}; }

    virtual void OnEntered() {}   // after the entering animation
    virtual void OnTopAgain() {}  // when the window above has closed

    FIELDS_OF(CanvasGroup, closesByBackdrop, hidesOthers, comesByItself)

protected:
    void KindDestroyed() final;

private:
    friend class WindowContainer;
    Task<> CleanUpOnce();

    Ref<WindowContainer> _container;
    Ref<SceneObject> _backdrop;
    bool _hasBegun = false, _isCleaned = false, _isFromScene = false, _isGrowing = false;
    double _shownSince = PointerEvent::NEVER;
};

// Lies behind a window, fades with it and catches presses beside it. A tap closes the window, if the window allows
// that.
class Backdrop : public Element, public TapHandler
{
public:
    Window* Owner() const { return _owner.Get(); }

    void OnTap(PointerEvent&) override;
    bool BeginPaint(Painter& painter, Appearance& appearance) override;

protected:
    virtual void PopModal();  // closes the window

private:
    friend class WindowContainer;
    Ref<Window> _owner;
};

// A stack of windows, found by the name of its object. Each call acts at once, so callers that open and close windows
// from several places have to wait for each other.
class WindowContainer : public Component
{
public:
    static WindowContainer* Find(std::string_view name);  // only finds active ones

    // Opens a window above the others. The task ends when the window has entered. If the window fails, it is cleaned up
    // and removed before the caller gets the error.
    Task<> Push(WindowOpenOptions options, std::shared_ptr<WindowData> data);
    // Closes the top window. The task ends when the window has left and cleaned up.
    Task<> Pop(bool playAnimation);
    // Makes the windows that stand below this object in the scene the bottom of the stack, and initialises them.
    Task<> Preload(std::shared_ptr<WindowData> data);
    // Ends all windows inside the call, the top one first.
    void Cleanup();

    std::vector<Window*> Windows() const;  // from the bottom to the top
    Window* Top() const;
    float ShareSeen(const Window& window) const;  // how much the windows above let through, 0 to 1
    size_t Count() const { return Windows().size(); }

    FIELDS_OF(Component, _backdrop)

protected:
    void KindDestroyed() final;

private:
    Task<> Open(Ref<Window> window, std::shared_ptr<WindowData> data);
    Task<> BringPictures(Ref<Window> window, CancelToken token);
    Task<> Move(Ref<Window> window, bool enters, bool isAnimated, CancelToken token);
    void Remove(const Ref<Window>& window);

    std::string _backdrop;  // the key of the backdrops' template; empty: no backdrops
    std::vector<Ref<Window>> _windows;
    CancelSource _work;
};

// One page of a window with tabs. It is initialised once, then shown and hidden.
class TabSheet : public CanvasGroup
{
public:
    using Arguments = std::vector<std::shared_ptr<WindowData>>;

    virtual Task<> Initialize(Arguments /*args*/) { return {}; }
    virtual void WillEnter() {}
    virtual void DidEnter() {}
    virtual void WillExit() {}
    virtual void DidExit() {}
    // Called exactly once, when the sheet is destroyed with its window; quitting skips it.
    virtual Task<> Cleanup() { return {}; }

protected:
    void KindDestroyed() final;

private:
    friend class SheetContainer;
    bool _hasBegun = false;
};

// Holds the sheets of a window and shows one of them.
class SheetContainer : public Component
{
public:
    // Loads and initialises a sheet, which stays hidden. Returns its number.
    Task<int32_t> Register(std::string key, TabSheet::Arguments args);
    void Show(int32_t id);

    int32_t ActiveSheet() const { return _active; }  // -1: no sheet
    TabSheet* Sheet(int32_t id) const;

private:
    std::vector<Ref<TabSheet>> _sheets;
    int32_t _active = -1;
};
