#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/screens/heroes/CardHeroGacha.h"
#include "game/screens/heroes/GachaModal.h"
#include "game/screens/heroes/RefreshGachaModal.h"

void RegisterHeroScreens()
{
    Components::Register<CardHeroGacha>("CardHeroGacha");
    Components::Register<GachaModal>("GachaModal");
    Components::Register<RefreshGachaModal>("RefreshGachaModal");
}
