/*
 * Runs stacks of windows and sets of tab sheets as tasks. Push builds a window, puts it on the
 * stack, and passes it through Open for its own work and Move for its entrance; Pop moves it out,
 * takes it off the stack and cleans it up. The order of the stack also decides how much of a
 * covered window is painted. Windows may vanish during a wait, so the tasks hold them by Ref and
 * test that again.
 */
#include "engine/interface/Windows.h"

#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "engine/content/Assets.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Tween.h"
#include "engine/objects/Hooks.h"

namespace
{
constexpr float ENTER_TIME = 0.2f, LEAVE_TIME = 0.12f;  // seconds, unscaled
constexpr float SMALL_SIZE = 0.85f;                     // the share of its size at which a window begins to grow
constexpr double PICTURES_TIME = 0.15;                  // seconds that a window waits for its pictures at most
constexpr float BARELY_SEEN = 0.01f;
}

// Windows

// A window is solid while it grows. If it were half transparent, its text would mix with the one behind it.
float Window::Opacity() const
{
    // While the window waits for its pictures, alpha equals BARELY_SEEN, which is not above the
    // limit, so it stays at 0.01. Once it grows, an alpha of 0.1 already counts as 1.
    float solid = alpha > BARELY_SEEN ? 1 : alpha;
    return _container ? solid * _container->ShareSeen(*this) : alpha;
}

Task<> Window::CleanUpOnce()
{
    // The order matters: a window that never began is not marked as cleaned, and the mark is set
    // before the cleanup starts, so a second call during it does nothing.
    if (!_hasBegun || std::exchange(_isCleaned, true) || Application::IsQuitting())
        return {};
    return CleanupInternal();
}

// For windows that were not closed by their container.
void Window::KindDestroyed()
{
    CleanUpOnce().Forget();
}

// Ignores the second press of a double click, which was meant for the button that opened the window.
void Backdrop::OnTap(PointerEvent&)
{
    if (_owner && _owner->closesByBackdrop && _owner->interactable &&
        Time::UnscaledNow() >= _owner->ShownSince() + Pointer::DOUBLE_CLICK)
        PopModal();
}

void Backdrop::PopModal()
{
    // Pop takes whatever window is on top, so a tap on the backdrop of a covered window must not
    // reach it.
    if (auto* container = _owner->Container(); container && container->Top() == _owner.Get())
        container->Pop(true).Forget();
}

bool Backdrop::BeginPaint(Painter&, Appearance& appearance)
{
    auto* container = _owner ? _owner->Container() : nullptr;
    appearance.tint.a *= container ? _owner->alpha * container->ShareSeen(*_owner) : 0;
    return appearance.tint.a > 0;
}

// Their stack

WindowContainer* WindowContainer::Find(std::string_view name)
{
    for (auto* container : World::FindAll<WindowContainer>())
        if (container->Object().Name() == name)
            return container;
    return nullptr;
}

std::vector<Window*> WindowContainer::Windows() const
{
    std::vector<Window*> all;
    for (auto& window : _windows)
        if (window)
            all.push_back(window.Get());
    return all;
}

Window* WindowContainer::Top() const
{
    auto all = Windows();
    return all.empty() ? nullptr : all.back();
}

float WindowContainer::ShareSeen(const Window& window) const
{
    float share = 1;
    // Goes from the top down to the window. One hiding window above it at alpha 0.5 lets 0.75
    // through; a second at alpha 1 brings the product to 0.
    for (auto& above : _windows | std::views::reverse)
    {
        if (above == &window)
            break;
        if (above && above->hidesOthers)
            share *= 1 - above->alpha * above->alpha;  // with a plain 1 - alpha the world would shine through both
    }
    return share;
}

Task<> WindowContainer::Push(WindowOpenOptions options, std::shared_ptr<WindowData> data)
{
    CancelToken token = CancelToken::Either(Life(), _work.Token());
    if (options.loadAsync)
        co_await NextLoadStep(token);

    SceneObject* backdrop = _backdrop.empty() ? nullptr : &Templates::Instantiate(_backdrop, &Object());
    // Destroys the backdrop if the window's template fails to load or holds no window. Once the
    // window has taken it over, the pointer is null and this does nothing.
    AtEnd dropBackdrop{[&]
                       {
                           if (backdrop)
                               backdrop->Destroy();
                       }};
    SceneObject& object = Templates::Instantiate(options.key, &Object());
    auto* window = object.Get<Window>();
    if (!window)
    {
        object.Destroy();
        throw AssetError("the template \"" + options.key + "\" is no window");
    }
    window->_container = this;
    window->_backdrop = std::exchange(backdrop, nullptr);
    if (auto* veil = window->_backdrop ? window->_backdrop->Get<Backdrop>() : nullptr)
        veil->_owner = window;
    _windows.push_back(window);
    if (options.onLoaded)
        options.onLoaded(*window);

    Ref<Window> opened = window;
    window->alpha = 0;
    window->interactable = false;
    co_await Open(opened, std::move(data));
    // The window's own work may end normally despite a cancellation, or destroy the window. Both
    // reach the opener as an error instead of as an opened window.
    token.ThrowIfCancelled();
    if (!opened)
        throw Cancelled();
    co_await Move(opened, true, options.playAnimation, token);
    if (opened)
        opened->OnEntered();
}

// Starts a window's work. If that fails or is cancelled, the window is cleaned up and removed before its opener gets
// the error.
Task<> WindowContainer::Open(Ref<Window> window, std::shared_ptr<WindowData> data)
{
    std::exception_ptr error;
    try
    {
        window->_hasBegun = true;
        window->Rect().LayOutNow();
        co_await window->InitializeInternal(std::move(data));
    }
    catch (...)
    {
        // A handler cannot contain co_await, so the error is kept until the cleanup below has
        // ended.
        error = std::current_exception();
    }
    if (!error)
        co_return;
    if (window)
    {
        co_await window->CleanUpOnce();
        Remove(window);
    }
    std::rethrow_exception(error);
}

// Draws the window almost invisibly, so that it requests its pictures, and waits for them. Otherwise they would pop up
// later in the open window.
Task<> WindowContainer::BringPictures(Ref<Window> window, CancelToken token)
{
    window->alpha = BARELY_SEEN;
    double latest = Time::UnscaledNow() + PICTURES_TIME;
    // At least one frame must pass before the question makes sense, since drawing is what requests
    // the pictures.
    do
        co_await NextFrame(token);
    while (window && !Atlases::AreComplete() && Time::UnscaledNow() < latest);
}

Task<> WindowContainer::Move(Ref<Window> window, bool enters, bool isAnimated, CancelToken token)
{
    window->interactable = false;
    if (enters && isAnimated)
        co_await BringPictures(window, token);
    if (!window)
        co_return;
    window->_isGrowing = enters;
    // Counted from here and not from Push, so that loading time does not use up the wait that
    // Backdrop::OnTap demands.
    if (enters)
        window->_shownSince = Time::UnscaledNow();
    // Entering counts the current frame as spent, so its first step is not at alpha 0: with 0.02
    // of 0.2 seconds the share is 0.1. Leaving starts at share 1, as the window stood. Without
    // animation the loop is skipped and the end state below is set at once.
    for (float spent = enters ? Time::UnscaledDelta() : 0, time = enters ? ENTER_TIME : LEAVE_TIME;
         isAnimated && spent < time;)
    {
        float share = enters ? spent / time : 1 - spent / time;
        window->alpha = share;
        float size = Lerp(SMALL_SIZE, 1, ApplyEase(enters ? Ease::OutBack : Ease::OutQuad, share));
        window->Object().SetLocalScale({size, size});
        co_await NextFrame(token);
        if (!window)
            co_return;
        spent += Time::UnscaledDelta();
    }
    window->alpha = enters ? 1 : 0;
    window->Object().SetLocalScale({1, 1});
    window->interactable = enters;
    window->_isGrowing = false;
}

void WindowContainer::Remove(const Ref<Window>& window)
{
    std::erase_if(_windows, [&](auto& other) { return !other || other == window; });
    // A window from the scene only leaves the stack; its object stays.
    if (!window || window->_isFromScene)
        return;
    if (window->_backdrop)
        window->_backdrop->Destroy();
    window->Object().Destroy();
}

Task<> WindowContainer::Pop(bool playAnimation)
{
    CancelToken token = CancelToken::Either(Life(), _work.Token());
    Ref<Window> window = Top();
    if (!window)
        co_return;
    co_await Move(window, false, playAnimation, token);
    if (!window)
        co_return;
    // Off the stack before its cleanup, so that Top already names the window below while the
    // cleanup is still waiting.
    std::erase(_windows, window);
    // Runs even if the cleanup throws, so the object is not left behind. RunHook logs an error of
    // OnTopAgain instead of letting it escape here, and after a cancellation the window below
    // hears nothing.
    AtEnd leave{[&]
                {
                    Remove(window);
                    if (Window* top = Top(); top && !token.IsCancelled())
                        RunHook("OnTopAgain", *top, [&] { top->OnTopAgain(); });
                }};
    co_await window->CleanUpOnce();
}

Task<> WindowContainer::Preload(std::shared_ptr<WindowData> data)
{
    size_t place = 0;
    for (auto& child : std::vector(Object().Children().begin(), Object().Children().end()))
    {
        Ref<Window> window = child->IsActive() ? child->Get<Window>() : nullptr;
        if (!window || window->_hasBegun)
            continue;
        window->_container = this;
        window->_isFromScene = true;
        // Children go below windows that are already open, in their own order: A and B before an
        // open P give A, B, P. The limit matters when the stack has shrunk during a wait.
        _windows.insert(_windows.begin() + long(std::min(place++, _windows.size())), window);
        co_await Open(window, data);
    }
}

void WindowContainer::Cleanup()
{
    _work.Renew();
    while (!_windows.empty())
    {
        auto window = _windows.back();
        _windows.pop_back();
        if (!window)
            continue;
        window->CleanUpOnce().Forget();
        Remove(window);
    }
}

void WindowContainer::KindDestroyed()
{
    Cleanup();
}

// Sheets

void TabSheet::KindDestroyed()
{
    if (std::exchange(_hasBegun, false) && !Application::IsQuitting())
        Cleanup().Forget();
}

TabSheet* SheetContainer::Sheet(int32_t id) const
{
    return id >= 0 && size_t(id) < _sheets.size() ? _sheets[size_t(id)].Get() : nullptr;
}

Task<int32_t> SheetContainer::Register(std::string key, TabSheet::Arguments args)
{
    co_await NextLoadStep(Life());
    SceneObject& object = Templates::Instantiate(key, &Object());
    Ref<TabSheet> sheet = object.Get<TabSheet>();
    if (!sheet)
    {
        object.Destroy();
        throw std::runtime_error("the template \"" + key + "\" is no sheet");
    }
    bool isReady = false;
    // Covers errors and cancellation during Initialize; destroying the sheet also starts its
    // cleanup.
    AtEnd drop{[&]
               {
                   if (!isReady && sheet)
                       sheet->Object().Destroy();
               }};
    sheet->alpha = 0;
    sheet->_hasBegun = true;
    sheet->Rect().LayOutNow();
    co_await sheet->Initialize(std::move(args));
    if (!sheet)
        throw Cancelled();
    isReady = true;
    sheet->Object().SetActive(false);
    sheet->alpha = 1;
    // Numbers follow the order in which sheets finish: of two overlapping calls, the one that ends
    // first gets the lower number.
    _sheets.push_back(sheet);
    co_return int32_t(_sheets.size()) - 1;
}

void SheetContainer::Show(int32_t id)
{
    TabSheet *before = Sheet(_active), *next = Sheet(id);
    if (!next || before == next)
        return;
    // Set before the hooks, so ActiveSheet names the new sheet from WillExit on.
    _active = id;
    if (before)
        before->WillExit();
    next->WillEnter();
    if (before)
    {
        before->Object().SetActive(false);
        before->DidExit();
    }
    next->Object().SetActive(true);
    next->Rect().LayOutNow();
    next->DidEnter();
}
