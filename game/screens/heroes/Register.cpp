#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/screens/heroes/CardHeroGacha.h"
#include "game/screens/heroes/GachaModal.h"
#include "game/screens/heroes/HeroInfoModal.h"
#include "game/screens/heroes/ManageHeroesModal.h"
#include "game/screens/heroes/MiningManagerModal.h"
#include "game/screens/heroes/RefreshGachaModal.h"

void RegisterHeroScreens()
{
    Components::Register<CardHeroGacha>("CardHeroGacha");
    Components::Register<GachaModal>("GachaModal");
    Components::Register<RefreshGachaModal>("RefreshGachaModal");
    Components::Register<HeroInfoModal>("HeroInfoModal");
    Components::Register<HeroSkillModal>("HeroSkillModal");
    Components::Register<ItemUnlockUpgradeHeroInfo>("ItemUnlockUpgradeHeroInfo");
    Components::Register<ManageHeroFragmentElement>("ManageHeroFragmentElement");
    Components::Register<ManageHeroesModal>("ManageHeroesModal");
    Components::Register<MiningManagerModal>("MiningManagerModal");
    Components::Register<PanelUnlockSkillContent>("PanelUnlockSkillContent");
    Components::Register<SkillHeroButtonUI>("SkillHeroButtonUI");
    Components::Register<UpgradeMiningElement>("UpgradeMiningElement");
}
