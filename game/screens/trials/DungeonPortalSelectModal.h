#pragma once

#include "game/config/ModeTables.h"
#include "game/modes/GuidedHint.h"
#include "game/ui/ListCellView.h"
#include "game/ui/Modal.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/ReturnResourcesObj.h"

enum class DungeonScrollCombatPowerDifficultyType : int32_t;

// A scroll that the player owns, and the dungeon it opens. Each difficulty of a dungeon needs a different scroll.
struct DungeonScrollData
{
    std::string dungeonScrollId, dungeonScrollName;
    ResourceData requiredResourceData;
    int64_t resourceNumber = 0;  // how many the player has
    DungeonScrollDifficultyType dungeonScrollDifficultyType = DungeonScrollDifficultyType::Normal;

    // How hard the dungeon is for the player's team.
    int64_t heroesTeamTotalCombatPowerValue = 0, recommendedCombatPowerValue = 0;
    DungeonScrollCombatPowerDifficultyType dungeonScrollCombatPowerDifficultyType{};
    std::string combatPowerDifficultyHint;
    Color combatPowerDifficultyHintColor;

    std::string DungeonId() const
    {
        return fmt::format("{}.{}", dungeonScrollId, int32_t(dungeonScrollDifficultyType));
    }

    static std::vector<DungeonScrollData> GetOwned(int64_t heroesTeamTotalCombatPower = 0);  // in the table's order
};

struct DungeonPortalSelectModalData : ModalData
{
    std::function<void(const DungeonScrollData&)> selectDungeonScrollItemCallbackAction;
    bool isFirstChoice = false;  // a newcomer is shown how to choose

    DungeonPortalSelectModalData(std::function<void(const DungeonScrollData&)> choose, bool isFirst)
        : selectDungeonScrollItemCallbackAction(std::move(choose)), isFirstChoice(isFirst)
    {
    }
};

class DungeonScrollElementItem : public ListCellView<DungeonScrollData>
{
public:
    void Init(const DungeonScrollData& scroll, OnClick onClick) override;
    void SetVisibility(bool isVisible) override { _containerPanel->SetActive(isVisible); }

    Button& SelectButton() const { return *_selectButton; }

    FIELDS_OF(ListCellView, _selectButton, _containerPanel, _resource, _nameText, _difficultyHintText,
              _entryDescriptionText)

private:
    Ref<PerfectButton> _selectButton;
    Ref<SceneObject> _containerPanel;
    Ref<ReturnResourcesObj> _resource;
    Ref<Label> _nameText, _difficultyHintText, _entryDescriptionText;
};

using DungeonScrollElementItemsRow = ListCellViewsRow<DungeonScrollData>;
using DungeonScrollElementItemsContainer = ListCellViewsContainer<DungeonScrollData>;

// The choice of a scroll. The window closes before it hands over the chosen one.
class DungeonPortalSelectModal : public Modal<DungeonPortalSelectModalData>
{
public:
    Task<> Initialize(std::shared_ptr<DungeonPortalSelectModalData> modalData) override;
    void OnEntered() override { RunTutorial(); }

    FIELDS_OF(Modal, _dungeonScrollElementItemsContainer, _combatPowerDifficultyHintColors)

private:
    void OnSelectDungeonScrollItem(const DungeonScrollData& scroll);
    void RunTutorial();

    GuidedHint _hint{*this};
    Ref<DungeonScrollElementItemsContainer> _dungeonScrollElementItemsContainer;
    std::vector<Color> _combatPowerDifficultyHintColors;  // from easy to very hard
};
