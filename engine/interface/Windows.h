#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/PointerEvents.h"

#include <memory>

class Window;
class WindowContainer;

// An opener hands this to a window; games derive their own records.
struct WindowData
{
    virtual ~WindowData() = default;
};

struct WindowOpenOptions
{
    std::string key;  // of its template
    bool playAnimation = true;
    std::function<void(Window&)> onLoaded;
    bool loadAsync = true;
};

// A full view or a pop-up in the stack of its container. It lives and hears messages also while others cover it.
class Window : public CanvasGroup
{
public:
    bool closesByBackdrop = true;
    bool hidesOthers = false;  // those below are not seen while it is there

    float Opacity() const override;
    WindowContainer* Container() const { return _container.Get(); }
    bool IsGrowing() const { return _isGrowing; }  // seen, but not yet all there: who presses it is heard then

    // Begins its work, switched on and laid out but not yet seen. It enters when the task has ended.
    virtual Task<> InitializeInternal(std::shared_ptr<WindowData> /*data*/) { return {}; }
    // Runs exactly once for each window that began to initialise, whichever way it ends; only quitting skips it.
    virtual Task<> CleanupInternal() { return {}; }

    virtual void OnEntered() {}   // after its entering animation
    virtual void OnTopAgain() {}  // the window above has gone

    FIELDS_OF(CanvasGroup, closesByBackdrop, hidesOthers)

protected:
    void KindDestroyed() final;

private:
    friend class WindowContainer;
    Task<> CleanUpOnce();

    Ref<WindowContainer> _container;
    Ref<SceneObject> _backdrop;
    bool _hasBegun = false, _isCleaned = false, _isFromScene = false, _isGrowing = false;
};

// Lies behind a window, fades with it and catches what misses it. A tap closes the window unless that says otherwise.
class Backdrop : public Element, public TapHandler
{
public:
    Window* Owner() const { return _owner.Get(); }

    void OnTap(PointerEvent&) override;
    bool BeginPaint(Painter& painter, Appearance& appearance) override;

protected:
    virtual void PopModal();  // closes the owner

private:
    friend class WindowContainer;
    Ref<Window> _owner;
    double _openedAt = 0;  // unscaled
};

// A stack of windows, found by the name of its object. It runs what it is told to at once: who opens and closes windows
// from several places lets them wait for each other.
class WindowContainer : public Component
{
public:
    static WindowContainer* Find(std::string_view name);  // among the active ones

    // Opens a window above the others; ends when it has entered. One that fails is cleaned up and gone when the
    // error comes.
    Task<> Push(WindowOpenOptions options, std::shared_ptr<WindowData> data);
    // Closes the top window; ends when it has left and cleaned up.
    Task<> Pop(bool playAnimation);
    // Initialises the windows that stand in the scene below this object where they are, as the bottom of the stack.
    Task<> Preload(std::shared_ptr<WindowData> data);
    // Ends all windows inside the call, the top one first.
    void Cleanup();

    std::vector<Window*> Windows() const;  // from the bottom to the top
    Window* Top() const;
    float ShareSeen(const Window& window) const;  // of one that others may hide
    size_t Count() const { return Windows().size(); }

    FIELDS_OF(Component, _backdrop)

protected:
    void KindDestroyed() final;

private:
    Task<> Open(Ref<Window> window, std::shared_ptr<WindowData> data);
    Task<> BringPictures(Ref<Window> window, CancelToken token);
    Task<> Move(Ref<Window> window, bool enters, bool isAnimated, CancelToken token);
    void Remove(const Ref<Window>& window);

    std::string _backdrop;  // a template; empty: none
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
    virtual Task<> Cleanup() { return {}; }  // exactly once, when it goes with its window; quitting skips it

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
    // Loads and initialises a sheet, which stays hidden, and answers its number.
    Task<int32_t> Register(std::string key, TabSheet::Arguments args);
    void Show(int32_t id);

    int32_t ActiveSheet() const { return _active; }  // -1: none
    TabSheet* Sheet(int32_t id) const;

private:
    std::vector<Ref<TabSheet>> _sheets;
    int32_t _active = -1;
};
