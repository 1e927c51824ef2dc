#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/screens/shop/BattlePassActivePremiumModal.h"
#include "game/screens/shop/BattlePassModal.h"
#include "game/screens/shop/FlashSaleButton.h"
#include "game/screens/shop/FlashSaleModal.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/screens/shop/OfferHero.h"
#include "game/screens/shop/QuestModal.h"
#include "game/screens/shop/QuestSheet.h"

void RegisterShopScreens()
{
    Components::Register<InsufficientGemsModal>("InsufficientGemsModal");
    Components::Register<InsufficientResourceUpgradeModal>("InsufficientResourceUpgradeModal");
    Components::Register<BattlePassActivePremiumModal>("BattlePassActivePremiumModal");
    Components::Register<BattlePassModal>("BattlePassModal");
    Components::Register<BattlePassPack>("BattlePassPack");
    Components::Register<BattlePassRowElement>("BattlePassRowElement");
    Components::Register<DailyQuestSheet>("DailyQuestSheet");
    Components::Register<FlashSaleButton>("FlashSaleButton");
    Components::Register<FlashSaleModal>("FlashSaleModal");
    Components::Register<OfferHero>("OfferHero");
    Components::Register<QuestElement>("QuestElement");
    Components::Register<QuestMilestoneElement>("QuestMilestoneElement");
    Components::Register<QuestModal>("QuestModal");
    Components::Register<WeeklyQuestSheet>("WeeklyQuestSheet");
}
