#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/screens/shop/InsufficientResource.h"

void RegisterShopScreens()
{
    Components::Register<InsufficientGemsModal>("InsufficientGemsModal");
    Components::Register<InsufficientResourceUpgradeModal>("InsufficientResourceUpgradeModal");
}
