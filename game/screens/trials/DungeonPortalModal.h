/*
 * Declares the window before a dungeon, which has two states: no scroll chosen, and one chosen
 * with its details shown. Both hang on _selected, and the handlers change it first and then
 * redraw.
 */
#pragma once

#include "game/modes/GuidedHint.h"
#include "game/screens/trials/DungeonPortalSelectModal.h"

// The entrance to the dungeons. The player chooses one of his scrolls, sees the rewards and how hard it will be for his
// team, and goes in.
class DungeonPortalModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnEntered() override { RunTutorial(); }

    FIELDS_OF(Modal, _selectButton, _reselectButton, _enterEnabledButton, _enterDisabledButton,
              _showCombatPowerInfoButton, _dungeonScrollNameText, _combatPowerDifficultyHintText,
              _recommendedCombatPowerText, _currentCombatPowerText, _dungeonScrollIcon, _combatPowerButtonIcon,
              _requiredResource, _scrollInfoPanel, _combatPowerInfoPanel, _rewardsPanel, _returnResourcesObjs)

private:
    void OnClickSelectDungeonScrollButton();
    // Called back by the select window. A later choice replaces the earlier one.
    void OnSelectDungeonScrollItem(const DungeonScrollData& scroll);
    void OnClickEnterDungeonScrollEnabledButton();
    // Reads _selected unchecked, so call it only after a choice.
    void ShowRewards();
    // Also closes the combat power info, whatever was chosen.
    void ShowState();
    void RunTutorial();

    GuidedHint _hint{*this};
    // Empty until the first choice. There is no way back to empty while the window exists.
    std::optional<DungeonScrollData> _selected;

    Ref<Button> _selectButton, _reselectButton, _enterEnabledButton, _enterDisabledButton, _showCombatPowerInfoButton;
    Ref<Label> _dungeonScrollNameText, _combatPowerDifficultyHintText, _recommendedCombatPowerText,
        _currentCombatPowerText;
    Ref<Image> _dungeonScrollIcon, _combatPowerButtonIcon;
    Ref<ReturnResourcesObj> _requiredResource;
    Ref<SceneObject> _scrollInfoPanel, _combatPowerInfoPanel, _rewardsPanel;
    std::vector<Ref<ReturnResourcesObj>> _returnResourcesObjs;
};
