#pragma once

#include "engine/interface/Windows.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/Messenger.h"
#include "game/core/Singleton.h"

struct GameStateChangedMessage;

struct ModalData;
struct ScreenData;

// Opens and closes all windows of a scene by their keys, one after the other in the order in which they were asked for.
// Usually nobody waits for it: `WindowNavigator::Instance().LoadModal({ModalId::SETTING}).Forget()`. A window must
// never wait for it while it initialises.
//
// Modals are pop-ups above everything. Screens are full views; the scene's own one lies at the bottom and never closes.
class WindowNavigator : public SceneSingleton<WindowNavigator>
{
public:
    // Nothing happens when the window on top has this key already.
    Task<> LoadModal(WindowOpenOptions options, std::shared_ptr<ModalData> modalData = {});
    // In place of all that are open.
    Task<> LoadSingleModal(WindowOpenOptions options, std::shared_ptr<ModalData> modalData = {});
    // Closes that one; first waits until those above it have gone.
    Task<> PopModal(Ref<Window> modal, bool playAnimation);
    void PopTopmostModal();
    void PopAllModals();
    void PopAllAboveModals(Window& modal);
    void PopAllAboveModals(SceneObject& modal);

    // Closes all modals first, unless the screen on top has this key already.
    Task<> LoadScreen(WindowOpenOptions options, std::shared_ptr<ScreenData> screenData = {});
    Task<> PopScreen(bool playAnimation);
    Task<> PopToRootScreen();

    // By the beginning of their keys.
    bool IsShowingModal(std::string_view name) const;
    bool IsShowingScreen(std::string_view name) const;
    bool IsShowingOnlyScreen(std::string_view name) const;  // on top, with no modal above
    bool IsOpenAWindowAbove() const { return IsOpeningMoreThanAScreen() || IsOpeningAModal(); }

    Window* Top() const;            // the only one that can be pressed
    Transform& TopMostTransform();  // for what lies above all windows

    virtual void OnReviveSucceeded();

    // Each window calls one of the first kind when it begins, and one of the second when it has ended.
    virtual void SetUpModalOnInitialized(bool /*isDisplayedFullScreen*/) {}
    virtual void SetUpModalOnCleanUp() {}
    virtual void SetUpScreenOnInitialized(bool /*isDisplayedFullScreen*/) {}
    virtual void SetUpScreenOnCleanUp() {}

    FIELDS_OF(SceneSingleton, _containersHolderTransform, _containersHolderTransformTopMost)

protected:
    static constexpr float FALL = 0.9f;  // seconds in which one sees the last hero fall, and by whom

    void OnCreated() override;

    virtual void OnGameStateChanged(const GameStateChangedMessage& message);
    virtual Task<> HandleBackKeyOperationAsync();

    bool IsOpeningAModal() const { return _modals && _modals->Count() > 0; }
    bool IsOpeningMoreThanAScreen() const { return _screens && _screens->Count() > 1; }

private:
    Task<> RunPopTopmostModalAsync(bool playAnimation);
    Task<> RunPopAllModalsAsync();
    Task<> RunPopAllAboveModalsAsync(Ref<Window> modal);
    Task<> CloseModals(size_t remaining = 0);
    Task<> CallBackKeyOperationAsync();
    WindowContainer& Modals() const;
    WindowContainer& Screens() const;
    Transform& Holder() { return _containersHolderTransform ? *_containersHolderTransform : Object(); }

    Ref<Transform> _containersHolderTransform;         // its own object unless it is given
    Ref<Transform> _containersHolderTransformTopMost;  // above every window; may be absent
    Ref<WindowContainer> _modals, _screens;
    AsyncLock _turns;  // one push or pop at a time
    bool _isBackKeyOperated = false;
    bool _isSceneTransitioned = false;  // its scene is still behind the cover
    MessageRegistry _gameStateChangedMessageRegistry;
};
