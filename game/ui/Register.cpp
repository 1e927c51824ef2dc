#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/ui/NumberCounter.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/ReturnResourcesObj.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/Toast.h"

void RegisterUi()
{
    Components::Register<InfoBoxController>("InfoBoxController");
    Components::Register<InfoBoxElement>("InfoBoxElement");
    Components::Register<NumberCounter>("NumberCounter");
    Components::Register<PerfectButton>("PerfectButton");
    Components::Register<ReturnResourcesConfigObj>("ReturnResourcesConfigObj");
    Components::Register<ReturnResourcesObj>("ReturnResourcesObj");
    Components::Register<SpriteRendererButton>("SpriteRendererButton");
    Components::Register<Toast>("Toast");
    Components::Register<ToastManager>("ToastManager");
}
