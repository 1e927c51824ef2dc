/*
 * Ties the UI component types to the text names under which content can use them, as in the
 * ResourceElement line of the ui_counter example in ResourceElement.h. RegisterUi is one flat list
 * of such pairs, and the calls do not depend on each other's results. The names are plain strings
 * that the compiler cannot compare with content, so renaming a class leaves its name here as it
 * was, while changing a string also means changing the content that uses it.
 */
#include "engine/objects/Registry.h"
#include "game/ui/AdvertisementSign.h"
#include "game/ui/AnyKeyPress.h"
#include "game/ui/CustomModalBackdrop.h"
#include "game/ui/CustomToggle.h"
#include "game/ui/GeneralPopups.h"
#include "game/ui/GiftCodeModal.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/Initializer.h"
#include "game/ui/InitializerLoadingPanel.h"
#include "game/ui/InputManager.h"
#include "game/ui/LevelUpActivity.h"
#include "game/ui/NetworkChecker.h"
#include "game/ui/NumberCounter.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/PictureStage.h"
#include "game/ui/PinchZoom.h"
#include "game/ui/PlayerExpResourceElement.h"
#include "game/ui/PlayerLevelElement.h"
#include "game/ui/PopupNotificationModal.h"
#include "game/ui/QuitModal.h"
#include "game/ui/RateUsModal.h"
#include "game/ui/ResourceVisualDisplayer.h"
#include "game/ui/ReturnResourcesObj.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/SelectLanguageModal.h"
#include "game/ui/SettingModal.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/TimeRemainElement.h"
#include "game/ui/Toast.h"
#include "game/ui/WindowButton.h"
#include "game/ui/WindowNavigator.h"

// A new UI component needs its own line here before content can name it. PriceWarning does without
// one, as ShowPrice adds it from code.
void RegisterUi()
{
    Components::Register<AdvertisementSign>("AdvertisementSign");
    Components::Register<AnyKeyPress>("AnyKeyPress");
    // Each counter class has its own entry, since registering ResourceElement does not cover the
    // classes derived from it: UnlimitResourceElement and this one are listed by themselves.
    Components::Register<BarResourceElement>("BarResourceElement");
    Components::Register<BigDialog>("BigDialog");
    Components::Register<CustomModalBackdrop>("CustomModalBackdrop");
    Components::Register<CustomToggle>("CustomToggle");
    Components::Register<GiftCodeModal>("GiftCodeModal");
    Components::Register<HardTutorialPanel>("HardTutorialPanel");
    Components::Register<InfoBoxController>("InfoBoxController");
    Components::Register<InfoBoxElement>("InfoBoxElement");
    Components::Register<Initializer>("Initializer");
    Components::Register<InitializerLoadingPanel>("InitializerLoadingPanel");
    Components::Register<InputManager>("InputManager");
    // SelectLanguageModal makes its rows from a template and fetches this component from each of
    // them.
    Components::Register<LanguageElement>("LanguageElement");
    Components::Register<LevelUpActivity>("LevelUpActivity");
    Components::Register<NetworkChecker>("NetworkChecker");
    Components::Register<NotEnoughResourceModal>("NotEnoughResourceModal");
    Components::Register<NumberCounter>("NumberCounter");
    Components::Register<PerfectButton>("PerfectButton");
    Components::Register<PictureStage>("PictureStage");
    // The modal without data of its own, for dialogues that need no class. Its name differs from
    // the type, as does that of Screen below.
    Components::Register<Modal<>>("PlainModal");
    Components::Register<PinchInputDetector>("PinchInputDetector");
    Components::Register<PinchableScrollRect>("PinchableScrollRect");
    Components::Register<PlayerExpResourceElement>("PlayerExpResourceElement");
    Components::Register<PlayerLevelElement>("PlayerLevelElement");
    Components::Register<PointResourceSign>("PointResourceSign");
    Components::Register<PopupNotificationModal>("PopupNotificationModal");
    Components::Register<PopupUpdateVersion>("PopupUpdateVersion");
    Components::Register<PremiumCampInfoModal>("PremiumCampInfoModal");
    Components::Register<QuitModal>("QuitModal");
    Components::Register<RateUsModal>("RateUsModal");
    Components::Register<ResourceElement>("ResourceElement");
    Components::Register<ResourceVisualDisplayer>("ResourceVisualDisplayer");
    Components::Register<ReturnResourcesConfigObj>("ReturnResourcesConfigObj");
    Components::Register<ReturnResourcesObj>("ReturnResourcesObj");
    Components::Register<RewardModal>("RewardModal");
    // ResourceVisualDisplayer expects this component on every icon it makes from its prefab.
    Components::Register<RewardVisualCollectItem>("RewardVisualCollectItem");
    Components::Register<Screen<>>("Screen");
    Components::Register<ScreenInteractionBlocker>("ScreenInteractionBlocker");
    Components::Register<SelectLanguageModal>("SelectLanguageModal");
    Components::Register<SettingModal>("SettingModal");
    Components::Register<SpriteRendererButton>("SpriteRendererButton");
    Components::Register<TimeRemainElement>("TimeRemainElement");
    Components::Register<Toast>("Toast");
    Components::Register<ToastManager>("ToastManager");
    Components::Register<ToastPlace>("ToastPlace");
    Components::Register<UnlimitResourceElement>("UnlimitResourceElement");
    Components::Register<WindowButton>("WindowButton");
    Components::Register<WindowNavigator>("WindowNavigator");
}
