#pragma once

#include "engine/interface/Windows.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/Messenger.h"
#include "game/core/Singleton.h"

struct GameStateChangedMessage;

struct ModalData;
struct ScreenData;

// Opens and closes all windows of a scene by their keys, one after the other in the order of the calls. Callers usually
// don't wait for the result: `WindowNavigator::Instance().LoadModal({ModalId::SETTING}).Forget()`. A window must never
// wait for the navigator while it initialises.
//
// Modals are pop-ups above everything. Screens are full views; the scene's own screen lies at the bottom and never
// closes.
class WindowNavigator : public SceneSingleton<WindowNavigator>
{
public:
    // Does nothing when the top modal already has this key.
    Task<> LoadModal(WindowOpenOptions options, std::shared_ptr<ModalData> modalData = {});
    // Closes this modal, as soon as all modals above it have gone.
    Task<> PopModal(Ref<Window> modal, bool playAnimation);
    void PopTopmostModal();
    void PopAllModals();
    void PopAllAboveModals(Window& modal);
    void PopAllAboveModals(SceneObject& modal);

    // Closes all modals first. Does nothing when the top screen already has this key.
    Task<> LoadScreen(WindowOpenOptions options, std::shared_ptr<ScreenData> screenData = {});
    Task<> PopScreen(bool playAnimation);
    Task<> PopToRootScreen();

    // `name` is the beginning of a key.
    bool IsShowingModal(std::string_view name) const;
    bool IsShowingScreen(std::string_view name) const;
    bool IsShowingOnlyScreen(std::string_view name) const;  // on top, with no modal above it
    bool IsOpenAWindowAbove() const { return IsOpeningMoreThanAScreen() || IsOpeningAModal(); }
    bool IsChanging() const { return _turns.IsBusy(); }  // a window is about to open or to close

    Window* Top() const;            // the only one that can be pressed
    Transform& TopMostTransform();  // the parent for things that lie above all windows

    virtual void OnReviveSucceeded();

    // Each window calls the fitting ...OnInitialized when it begins, and ...OnCleanUp when it has ended.
    virtual void SetUpModalOnInitialized(bool /*isDisplayedFullScreen*/) {}
    virtual void SetUpModalOnCleanUp() {}
    virtual void SetUpScreenOnInitialized(bool /*isDisplayedFullScreen*/) {}
    virtual void SetUpScreenOnCleanUp() {}

    FIELDS_OF(SceneSingleton, _containersHolderTransform, _containersHolderTransformTopMost)

protected:
    static constexpr float FALL = 0.9f;  // seconds in which the player sees how the last hero falls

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

    Ref<Transform> _containersHolderTransform;         // this object, unless content names another one
    Ref<Transform> _containersHolderTransformTopMost;  // lies above every window; may be absent
    Ref<WindowContainer> _modals, _screens;
    AsyncLock _turns;  // lets only one window open or close at a time
    bool _isBackKeyOperated = false;
    bool _isSceneTransitioned = false;  // the scene is still behind the cover of its change
    MessageRegistry _gameStateChangedMessageRegistry;
};
