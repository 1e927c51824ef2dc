#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/ui/Toast.h"

void RegisterUi()
{
    Components::Register<Toast>("Toast");
    Components::Register<ToastManager>("ToastManager");
}
