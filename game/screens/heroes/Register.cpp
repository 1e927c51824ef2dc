/*
 * Registers the component classes of the hero screens, each under a text name. One call to
 * RegisterHeroScreens enters them all, so it has to run before one of them is looked up by name.
 * The names are plain string literals: renaming a class leaves its text here as it was.
 */
#include "engine/objects/Registry.h"
#include "game/screens/heroes/CardHeroGacha.h"
#include "game/screens/heroes/EquipmentItemInfoModal.h"
#include "game/screens/heroes/EquipmentManagerModal.h"
#include "game/screens/heroes/GachaModal.h"
#include "game/screens/heroes/HeroInfoModal.h"
#include "game/screens/heroes/ManageHeroesModal.h"
#include "game/screens/heroes/MiningManagerModal.h"
#include "game/screens/heroes/PowerElement.h"
#include "game/screens/heroes/RefreshGachaModal.h"
#include "game/screens/heroes/SkillTreeModal.h"

// A new component class of these screens needs its own line. The base SkillTreeItemUI is left out;
// just its two branch views are entered.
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
    // Comes with the header of MiningManagerModal, so it has no include of its own.
    Components::Register<UpgradeMiningElement>("UpgradeMiningElement");
    Components::Register<EquipmentElementItem>("EquipmentElementItem");
    Components::Register<EquipmentElementItemsContainer>("EquipmentElementItemsContainer");
    Components::Register<EquipmentElementItemsRow>("EquipmentElementItemsRow");
    Components::Register<EquipmentElementSlot>("EquipmentElementSlot");
    Components::Register<EquipmentItemInfoModal>("EquipmentItemInfoModal");
    Components::Register<EquipmentManagerModal>("EquipmentManagerModal");
    Components::Register<FirstBranchSkillTreeItemUI>("FirstBranchSkillTreeItemUI");
    Components::Register<SecondBranchSkillTreeItemUI>("SecondBranchSkillTreeItemUI");
    Components::Register<SkillTreeItemElement>("SkillTreeItemElement");
    // This and SkillTreeItemsRow are aliases of list templates filled with SkillTreeItemUIData.
    // The text follows the alias, which keeps them apart from other lists made from the same
    // templates.
    Components::Register<SkillTreeItemsContainer>("SkillTreeItemsContainer");
    Components::Register<SkillTreeItemsRow>("SkillTreeItemsRow");
    Components::Register<SkillTreeModal>("SkillTreeModal");
    Components::Register<StatEquipmentObj>("StatEquipmentObj");
    Components::Register<PowerElement>("PowerElement");
}
