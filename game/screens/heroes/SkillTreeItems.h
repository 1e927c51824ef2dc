#pragma once

#include "game/config/PlayerTables.h"
#include "game/player/SkillTreeConstant.h"

// The skill tree as a list of rows: how far the player has come in its two branches, and what comes next.

// One step of either branch.
struct SkillTreeBranchItemData
{
    SkillTreeBranchType branchType = SkillTreeBranchType::FirstBranch;
    RowRef<SkillTreeFirstBranchConfigItem> data;                 // empty in a row where the branch has no step
    SkillTreeSystemType systemType = SkillTreeSystemType::None;  // what a step of the second branch opens
    bool isUnlocked = false;
    bool canUpgraded = false;  // the step is next in its branch, and the player has the level for it
};
using SkillTreeFirstBranchItemData = SkillTreeBranchItemData;
struct SkillTreeSecondBranchItemData : SkillTreeBranchItemData
{
    bool hideLine = false;
};

struct SkillTreeItemUIData
{
    SkillTreeFirstBranchItemData firstBranchItem;
    SkillTreeSecondBranchItemData secondBranchItem;
    int32_t heroLevel = 0;              // the player's level
    bool displayLevelRequired = false;  // only in the upper row of each level
    bool startStat = false;             // only in the row of the first step

    // Of a row that was pressed
    SkillTreeBranchItemData selectedData;
    Vec2 positionPreview;  // the step's place on the canvas
};

// The player's progress: the highest step learnt in each branch; -1 for none.
struct SkillTreeProgress
{
    int32_t firstHighestUnlocked = -1, secondHighestUnlocked = -1, playerLevel = 1;
};

class SkillTreeItems
{
public:
    SkillTreeItems(Asset<SkillTreeConfig> config, SkillTreeProgress progress);

    // From the last step to the first. A step of the second branch lies on the upper row of its level.
    const std::vector<SkillTreeItemUIData>& Rows() const { return _rows; }

    // Which row to scroll to, so that the branch's next step is in view.
    int32_t CalculateFirstHighestScrollIndex() const;
    int32_t CalculateSecondHighestScrollIndex() const;

private:
    SkillTreeSecondBranchItemData SecondCell(int32_t position, bool isSameLevel) const;
    int32_t FindRowOfNextSecond() const;
    int32_t Before(int32_t row) const;

    Asset<SkillTreeConfig> _config;
    SkillTreeProgress _progress;
    int32_t _rowOfNextSecond;  // the second branch's next step, as an index into the first branch
    std::vector<SkillTreeItemUIData> _rows;
};
