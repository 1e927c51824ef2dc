/*
 * Makes the components of the shop, battle pass, sale and quest windows known to the registry,
 * each under the name of its class. The one function here must run before any of them is looked up
 * by that name.
 */
#include "engine/objects/Registry.h"
#include "game/screens/shop/BattlePassActivePremiumModal.h"
#include "game/screens/shop/BattlePassModal.h"
#include "game/screens/shop/FlashSaleButton.h"
#include "game/screens/shop/FlashSaleModal.h"
#include "game/screens/shop/GrowPackModal.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/screens/shop/OfferHero.h"
#include "game/screens/shop/QuestModal.h"
#include "game/screens/shop/QuestSheet.h"
#include "game/screens/shop/SaleByNPCModal.h"
#include "game/screens/shop/ShopModal.h"

void RegisterShopScreens()
{
    // The compiler doesn't compare the text with the type, so a misspelt or outdated name would
    // show up only when the program runs.
    Components::Register<InsufficientGemsModal>("InsufficientGemsModal");
    Components::Register<InsufficientResourceUpgradeModal>("InsufficientResourceUpgradeModal");
    Components::Register<BattlePassActivePremiumModal>("BattlePassActivePremiumModal");
    Components::Register<BattlePassModal>("BattlePassModal");
    Components::Register<BattlePassPack>("BattlePassPack");
    Components::Register<BattlePassRowElement>("BattlePassRowElement");
    // The base QuestSheet has no entry, because its constructor is protected and needs a Period.
    // The daily and the weekly sheet supply one and can be created without arguments.
    Components::Register<DailyQuestSheet>("DailyQuestSheet");
    Components::Register<FlashSaleButton>("FlashSaleButton");
    Components::Register<FlashSaleModal>("FlashSaleModal");
    Components::Register<OfferHero>("OfferHero");
    Components::Register<QuestElement>("QuestElement");
    Components::Register<QuestMilestoneElement>("QuestMilestoneElement");
    Components::Register<QuestModal>("QuestModal");
    Components::Register<GrowPackElementUI>("GrowPackElementUI");
    Components::Register<GrowPackModal>("GrowPackModal");
    Components::Register<MiniRemoveAdsPack>("MiniRemoveAdsPack");
    Components::Register<SaleByNPCModal>("SaleByNPCModal");
    Components::Register<ShopGemItemObj>("ShopGemItemObj");
    Components::Register<ShopGoldItemObj>("ShopGoldItemObj");
    Components::Register<ShopModal>("ShopModal");
    Components::Register<ShopModalGotoButton>("ShopModalGotoButton");
    Components::Register<ShopPackageItemObj>("ShopPackageItemObj");
    // This class is an item in its own right as well as the base of ShopGoldItemObj, so both have
    // an entry.
    Components::Register<ShopResourcesItemObj>("ShopResourcesItemObj");
    Components::Register<WeeklyQuestSheet>("WeeklyQuestSheet");
}
