#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/screens/map/HeroSelectionScreen.h"

void RegisterMapScreens()
{
    Components::Register<HeroFoothold>("HeroFoothold");
    Components::Register<HeroFragmentItemElement>("HeroFragmentItemElement");
    Components::Register<HeroFragmentItemElementsRow>("HeroFragmentItemElementsRow");
    Components::Register<HeroFragmentItemsContainer>("HeroFragmentItemsContainer");
    Components::Register<HeroSelectionScreen>("HeroSelectionScreen");
    Components::Register<HeroTeamPick>("HeroTeamPick");
    Components::Register<HeroUI>("HeroUI");
    Components::Register<TeamFormation>("TeamFormation");
}
