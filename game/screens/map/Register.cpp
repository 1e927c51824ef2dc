/*
 * Registers the component types of the map's screens, and of the cheat windows, under text names.
 * RegisterMapScreens does nothing else: each line pairs a class with a string of the same
 * spelling. The string is not derived from the class, so renaming a class in code leaves its
 * registered name as it was.
 */
#include "engine/objects/Registry.h"
#include "game/screens/CheatModal.h"
#include "game/screens/CheatSheets.h"
#include "game/screens/NotificationIcon.h"
#include "game/screens/map/FightMenu.h"
#include "game/screens/map/HeroSelectionScreen.h"
#include "game/screens/map/MinimapScreen.h"
#include "game/screens/map/NavigationImage.h"
#include "game/screens/map/RegionSheet.h"
#include "game/screens/map/ReviveModal.h"
#include "game/screens/map/StoryQuestPanel.h"
#include "game/screens/map/TeleportationPortalModal.h"
#include "game/screens/map/TreasureChestModal.h"
#include "game/screens/map/TutorialMapScreen.h"
#include "game/screens/map/UnlockFeaturesAwaitableModal.h"
#include "game/screens/map/WorldMapScreen.h"
#include "game/screens/map/WorldResultModal.h"
#include "game/screens/map/WorldWindowNavigator.h"

void RegisterMapScreens()
{
    Components::Register<NotificationIcon>("NotificationIcon");
    Components::Register<CampButton>("CampButton");
    // The three arrows are registered one by one. Their base NavigationImage has no entry: its
    // Target is pure virtual, so no object of it can be made.
    Components::Register<ChestNavigationImage>("ChestNavigationImage");
    Components::Register<Conversation>("Conversation");
    Components::Register<EnemyWarningNavigationImage>("EnemyWarningNavigationImage");
    Components::Register<FightMenu>("FightMenu");
    Components::Register<HeroFoothold>("HeroFoothold");
    Components::Register<HeroFragmentItemElement>("HeroFragmentItemElement");
    Components::Register<HeroFragmentItemElementsRow>("HeroFragmentItemElementsRow");
    Components::Register<HeroFragmentItemsContainer>("HeroFragmentItemsContainer");
    Components::Register<HeroSelectionScreen>("HeroSelectionScreen");
    // HeroTeamPick and its base HeroUI both have entries, for HeroUI is a complete component that
    // can also be used alone.
    Components::Register<HeroTeamPick>("HeroTeamPick");
    Components::Register<HeroUI>("HeroUI");
    // Its header isn't included above by name; it comes in through RegionSheet.h, which holds
    // references to pins.
    Components::Register<MinimapPointerElement>("MinimapPointerElement");
    Components::Register<MinimapScreen>("MinimapScreen");
    Components::Register<PortalButton>("PortalButton");
    Components::Register<ReviveModal>("ReviveModal");
    Components::Register<RegionSheet>("RegionSheet");
    Components::Register<StoryQuestNavigation>("StoryQuestNavigation");
    Components::Register<StoryQuestPanel>("StoryQuestPanel");
    Components::Register<TeamFormation>("TeamFormation");
    Components::Register<TutorialMapScreen>("TutorialMapScreen");
    Components::Register<UnlockFeaturesAwaitableModal>("UnlockFeaturesAwaitableModal");
    Components::Register<WorldMapOffers>("WorldMapOffers");
    Components::Register<WorldMapScreen>("WorldMapScreen");
    // WorldSheet is an alias of the plain Sheet<>, not a class of its own, so this name stands for
    // the general sheet without added behaviour.
    Components::Register<WorldSheet>("WorldSheet");
    Components::Register<TeleportationItemElement>("TeleportationItemElement");
    Components::Register<TeleportationItemsContainer>("TeleportationItemsContainer");
    Components::Register<TeleportationItemsRow>("TeleportationItemsRow");
    Components::Register<TeleportationPortalModal>("TeleportationPortalModal");
    Components::Register<TreasureChestModal>("TreasureChestModal");
    Components::Register<WorldResultModal>("WorldResultModal");
    Components::Register<WorldWindowNavigator>("WorldWindowNavigator");
    // The cheat components are registered without any condition, in the same call as the rest.
    Components::Register<CheatHeroFragmentSheet>("CheatHeroFragmentSheet");
    Components::Register<CheatHeroSlotSheet>("CheatHeroSlotSheet");
    Components::Register<CheatModal>("CheatModal");
    Components::Register<CheatObject>("CheatObject");
    Components::Register<CheatQuest>("CheatQuest");
    Components::Register<CheatResetDataSheet>("CheatResetDataSheet");
    Components::Register<CheatResourceSheet>("CheatResourceSheet");
}
