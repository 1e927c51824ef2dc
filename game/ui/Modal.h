#pragma once

#include "engine/base/AtEnd.h"
#include "engine/interface/Button.h"
#include "engine/interface/Windows.h"
#include "engine/objects/ObjectFields.h"
#include "engine/tasks/Wait.h"
#include "game/ui/ToastManager.h"

// What an opener hands to a window. Windows derive their own records.
struct ClosableData : WindowData
{
    std::function<void()> OnClosedCallbackAction;  // runs once, when the window has closed

    explicit ClosableData(std::function<void()> onClosedCallbackAction = {})
        : OnClosedCallbackAction(std::move(onClosedCallbackAction))
    {
    }
};

struct ModalData : ClosableData
{
    using ClosableData::ClosableData;
};

struct ScreenData : ClosableData
{
    using ClosableData::ClosableData;
};

// Base of all windows of the game. The game stands still from a window's beginning to its end, and the navigator hears
// of both. A window's own work begins in its Initialize and ends in its Cleanup.
class BaseWindow : public Window
{
public:
    bool isDisplayedFullScreen = true;  // hides the header of the scene's own interface

    virtual void Close(bool playAnimation) = 0;
    void ShowToast(std::string toastMessage, ToastVisualType toastVisualType = ToastVisualType::Text);

    // Called once when the window ends, however that came.
    virtual Task<> Cleanup() { return {}; }
    Task<> CleanupInternal() final;

    FIELDS_OF(Window, isDisplayedFullScreen, _backButton)

protected:
    virtual void OnClose() { Close(true); }  // called by the back button

    void Begin(std::shared_ptr<ClosableData> data, bool stopsGame);
    virtual void Release();  // gives back what Begin took
    virtual void TellNavigator(class WindowNavigator& navigator, bool isOpen) = 0;

    Ref<Button> _backButton;  // may be absent

private:
    std::shared_ptr<ClosableData> _data;
    bool _stopsGame = false;
};

// How a modal sounds when it opens.
ENUM(ModalType, Positive = 0, Negative, Normal, Revive)

class BaseModal : public BaseWindow
{
public:
    ModalType modalType = ModalType::Normal;

    void Close(bool playAnimation) override;

    FIELDS_OF(BaseWindow, modalType)

protected:
    void Begin(std::shared_ptr<ModalData> modalData);
    void TellNavigator(WindowNavigator& navigator, bool isOpen) override;
};

// A pop-up above the other windows.
template<class T = ModalData> class Modal : public BaseModal
{
public:
    // Data of another type counts as none.
    Task<> InitializeInternal(std::shared_ptr<WindowData> data) final
    {
        ownerModalData = std::dynamic_pointer_cast<T>(data);
        Begin(ownerModalData);
        return Initialize(ownerModalData);
    }

    virtual Task<> Initialize(std::shared_ptr<T> /*modalData*/) { return {}; }

protected:
    std::shared_ptr<T> ownerModalData;  // may be empty
};

class IAwaitableModal
{
public:
    virtual ~IAwaitableModal() = default;
    virtual Task<> WaitAsync() = 0;  // ends when the window has closed
};

// A modal whose opener can wait for its end.
template<class T = ModalData> class AwaitableModal : public Modal<T>, public IAwaitableModal
{
public:
    Task<> WaitAsync() override { co_await _closed.Wait(); }

protected:
    void Release() override
    {
        AtEnd closed{[this] { _closed.Set(true); }};  // runs even if the opener's callback fails
        Modal<T>::Release();
    }

private:
    CompletionSource<bool> _closed;
};

class BaseScreen : public BaseWindow
{
public:
    bool isPreloaded = false;  // for screens that belong to the scene, such as the heads-up screen: the game runs on

    // Closes the top screen, whichever that is. The last one stays.
    void Close(bool playAnimation) override;
    // What the player loses by ending the game here; empty: nothing.
    virtual std::string QuitWarning() const { return {}; }

    FIELDS_OF(BaseWindow, isPreloaded)

protected:
    void Begin(std::shared_ptr<ScreenData> screenData) { BaseWindow::Begin(std::move(screenData), !isPreloaded); }
    void TellNavigator(WindowNavigator& navigator, bool isOpen) override;
};

// A full view above the scene's heads-up screen.
template<class T = ScreenData> class Screen : public BaseScreen
{
public:
    Task<> InitializeInternal(std::shared_ptr<WindowData> data) final
    {
        ownerScreenData = std::dynamic_pointer_cast<T>(data);
        Begin(ownerScreenData);
        return Initialize(ownerScreenData);
    }

    virtual Task<> Initialize(std::shared_ptr<T> /*screenData*/) { return {}; }

protected:
    std::shared_ptr<T> ownerScreenData;  // may be empty
};
