#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/screens/heroes/EquipmentItemInfoModal.h"
#include "game/screens/heroes/EquipmentManagerModal.h"
#include "game/screens/heroes/SkillTreeModal.h"

void RegisterHeroScreens()
{
    Components::Register<EquipmentElementItem>("EquipmentElementItem");
    Components::Register<EquipmentElementItemsContainer>("EquipmentElementItemsContainer");
    Components::Register<EquipmentElementItemsRow>("EquipmentElementItemsRow");
    Components::Register<EquipmentElementSlot>("EquipmentElementSlot");
    Components::Register<EquipmentItemInfoModal>("EquipmentItemInfoModal");
    Components::Register<EquipmentManagerModal>("EquipmentManagerModal");
    Components::Register<FirstBranchSkillTreeItemUI>("FirstBranchSkillTreeItemUI");
    Components::Register<SecondBranchSkillTreeItemUI>("SecondBranchSkillTreeItemUI");
    Components::Register<SkillTreeItemElement>("SkillTreeItemElement");
    Components::Register<SkillTreeItemsContainer>("SkillTreeItemsContainer");
    Components::Register<SkillTreeItemsRow>("SkillTreeItemsRow");
    Components::Register<SkillTreeModal>("SkillTreeModal");
    Components::Register<StatEquipmentObj>("StatEquipmentObj");
}
