#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/ui/InitializerLoadingPanel.h"
#include "game/ui/LevelUpActivity.h"
#include "game/ui/NumberCounter.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/PinchZoom.h"
#include "game/ui/ResourceVisualDisplayer.h"
#include "game/ui/ReturnResourcesObj.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/TimeRemainElement.h"
#include "game/ui/Toast.h"

void RegisterUi()
{
    Components::Register<InfoBoxController>("InfoBoxController");
    Components::Register<InfoBoxElement>("InfoBoxElement");
    Components::Register<InitializerLoadingPanel>("InitializerLoadingPanel");
    Components::Register<LevelUpActivity>("LevelUpActivity");
    Components::Register<NumberCounter>("NumberCounter");
    Components::Register<PerfectButton>("PerfectButton");
    Components::Register<PinchInputDetector>("PinchInputDetector");
    Components::Register<PinchableScrollRect>("PinchableScrollRect");
    Components::Register<PointResourceSign>("PointResourceSign");
    Components::Register<ResourceVisualDisplayer>("ResourceVisualDisplayer");
    Components::Register<ReturnResourcesConfigObj>("ReturnResourcesConfigObj");
    Components::Register<ReturnResourcesObj>("ReturnResourcesObj");
    Components::Register<RewardVisualCollectItem>("RewardVisualCollectItem");
    Components::Register<SpriteRendererButton>("SpriteRendererButton");
    Components::Register<TimeRemainElement>("TimeRemainElement");
    Components::Register<Toast>("Toast");
    Components::Register<ToastManager>("ToastManager");
}
