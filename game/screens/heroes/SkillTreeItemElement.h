/*
 * Declares a row of the skill tree and the views of its steps. The base view turns four flags into
 * a look; the two branch views work out those flags from their own data and hide the base Init
 * with one of their own. The row fills both views, and a caller can test it with Holds and then
 * reach the step's view with ViewOf.
 */
#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "game/screens/heroes/SkillTreeItems.h"
#include "game/ui/ListCellView.h"
#include "game/ui/PerfectButton.h"

// The stated underlying type lets the enum be passed by value here without its list of values.
enum class SkillTreeBranchType : int32_t;

// How a step looks: learnt, next, or still grey.
class SkillTreeItemUI : public Component
{
public:
    // The branch views fill this by position and all four are bool, so a new order here would
    // still compile and swap their meanings.
    struct State
    {
        bool isUnlocked = false;
        bool canUpgradeNow = false;  // the step is next, and the player can pay for it
        bool isEndOfLine = false;
        bool isNext = false;
    };
    void Init(State state, std::function<void()> onSelect);

    SceneObject& ItemContainer() const { return *_itemContainer; }
    Button& SelectButton() const { return *_selectButton; }

    FIELDS_OF(Component, _itemContainer, _icon, _notification, _grayCover, _selectButton, _disableEffect, _line,
              _lineLit, _lineDull)

protected:
    // Open to the branch views: both set the icon, and the second hides the container when it has
    // no step.
    Ref<SceneObject> _itemContainer;
    Ref<Image> _icon;

private:
    Ref<SceneObject> _notification, _grayCover;
    Ref<PerfectButton> _selectButton;
    Ref<GreyOut> _disableEffect;
    Ref<SceneObject> _line, _lineLit, _lineDull;  // the line that leads to the step, and its two looks
};

class FirstBranchSkillTreeItemUI : public SkillTreeItemUI
{
public:
    // Not an override: a call through SkillTreeItemUI& reaches just the base Init.
    void Init(const SkillTreeFirstBranchItemData& item, bool isEndOfLine, bool isNext, std::function<void()> onSelect);

    FIELDS_OF(SkillTreeItemUI, _bonusText)

private:
    Ref<Label> _bonusText;
};

class SecondBranchSkillTreeItemUI : public SkillTreeItemUI
{
public:
    void Init(const SkillTreeSecondBranchItemData& item, bool isNext, std::function<void()> onSelect);
};

// A row of the skill tree.
class SkillTreeItemElement : public ListCellView<SkillTreeItemUIData>
{
public:
    void Init(const SkillTreeItemUIData& item, OnClick onClick) override;
    void SetVisibility(bool isVisible) override { Object().SetActive(isVisible); }

    bool Holds(SkillTreeBranchType branchType, int32_t id) const;
    // A value other than FirstBranch is taken as the second branch.
    SkillTreeItemUI& ViewOf(SkillTreeBranchType branchType) const;

    FIELDS_OF(ListCellView, _bgItemObject, _levelContainer, _levelText, _levelHorizontalImage, _levelHorizontalSprite,
              _levelCurrentHorizontalSprite, _firstBranchSkillTreeItemUI, _secondBranchSkillTreeItemUI)

private:
    std::function<void()> Selecting(const SkillTreeBranchItemData& step, SkillTreeItemUI& view, OnClick onClick);

    Ref<SceneObject> _bgItemObject, _levelContainer;
    Ref<Label> _levelText;
    Ref<Image> _levelHorizontalImage;
    SpriteRef _levelHorizontalSprite, _levelCurrentHorizontalSprite;  // the second one marks the player's own level
    Ref<FirstBranchSkillTreeItemUI> _firstBranchSkillTreeItemUI;
    Ref<SecondBranchSkillTreeItemUI> _secondBranchSkillTreeItemUI;
};

using SkillTreeItemsRow = ListCellViewsRow<SkillTreeItemUIData>;
using SkillTreeItemsContainer = ListCellViewsContainer<SkillTreeItemUIData>;
