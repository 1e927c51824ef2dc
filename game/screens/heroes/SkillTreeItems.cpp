/*
 * Turns the skill tree's config and the player's progress into a list of rows, and works out where
 * to scroll. The rows are built once in the constructor, so the object is a snapshot, and a change
 * of progress needs a new one. Rows follow the first branch from its last step down: of count
 * steps, step i lies in row count - 1 - i. Steps of the second branch are matched to them by
 * unlock level.
 */
#include "game/screens/heroes/SkillTreeItems.h"

namespace
{
constexpr int32_t ROWS_AT_THE_ENDS = 4, ROWS_ABOVE = 2;

// Index of the last step with that level; -1 when there is none.
int32_t FindLastOfLevel(const auto& steps, int32_t unlockLevel)
{
    for (auto i = int32_t(steps.size()) - 1; i >= 0; i--)
        if (steps[size_t(i)].unlockLevel == unlockLevel)
            return i;
    return -1;
}
}

// FindRowOfNextSecond reads _config and _progress, so both must stay declared before
// _rowOfNextSecond.
SkillTreeItems::SkillTreeItems(Asset<SkillTreeConfig> config, SkillTreeProgress progress)
    : _config(std::move(config)), _progress(progress), _rowOfNextSecond(FindRowOfNextSecond())
{
    auto& steps = _config->firstBranchItems;
    for (auto i = int32_t(steps.size()) - 1; i >= 0; i--)
    {
        auto& step = steps[size_t(i)];
        // The row added just before lies above this one, so an equal level makes this a lower row
        // of that level.
        bool isSameLevel = !_rows.empty() && _rows.back().firstBranchItem.data->unlockLevel == step.unlockLevel;
        SkillTreeFirstBranchItemData first{.data = {_config, &step}};
        first.isUnlocked = i <= progress.firstHighestUnlocked;
        first.canUpgraded = i == progress.firstHighestUnlocked + 1 && step.unlockLevel <= progress.playerLevel;
        _rows.push_back({first, SecondCell(i, isSameLevel), progress.playerLevel, !isSameLevel, i == 0});
    }
}

int32_t SkillTreeItems::FindRowOfNextSecond() const
{
    auto& steps = _config->secondBranchItems;
    if (steps.empty())
        return -1;
    // With nothing learnt, -1 + 1 gives step 0; with everything learnt, the clamp stays on the
    // last step.
    auto next = std::clamp(size_t(_progress.secondHighestUnlocked + 1), size_t(0), steps.size() - 1);
    return FindLastOfLevel(_config->firstBranchItems, steps[next].unlockLevel);
}

SkillTreeSecondBranchItemData SkillTreeItems::SecondCell(int32_t position, bool isSameLevel) const
{
    SkillTreeSecondBranchItemData cell;
    cell.branchType = SkillTreeBranchType::SecondBranch;
    // The line goes on through rows without a step, but not below the first one.
    cell.hideLine = isSameLevel && position <= 1;
    // Without a step of its own, the row counts as unlocked up to the row of the branch's next
    // step.
    cell.isUnlocked = !cell.hideLine && position <= _rowOfNextSecond;
    int32_t own = isSameLevel ? -1
                              : FindLastOfLevel(_config->secondBranchItems,
                                                _config->firstBranchItems[size_t(position)].unlockLevel);
    if (own < 0)
        return cell;
    auto& step = _config->secondBranchItems[size_t(own)];
    cell.data = {_config, &step};
    cell.systemType = step.skillTreeSystemData.skillTreeSystemType;
    cell.isUnlocked = own <= _progress.secondHighestUnlocked;
    cell.canUpgraded = own == _progress.secondHighestUnlocked + 1 && step.unlockLevel <= _progress.playerLevel;
    cell.hideLine = own == 0;
    return cell;
}

int32_t SkillTreeItems::CalculateFirstHighestScrollIndex() const
{
    auto count = int32_t(_rows.size());
    // The next step is highest + 1, so its row is count - highest - 2. Of 20 steps with step 4
    // learnt, that is row 14, and Before makes it 12. When all are learnt, min keeps the result at
    // 0.
    return Before(count - std::min(count, _progress.firstHighestUnlocked + 2));
}

int32_t SkillTreeItems::CalculateSecondHighestScrollIndex() const
{
    return Before(int32_t(_rows.size()) - 1 - _rowOfNextSecond);
}

// Leaves some rows above, so that the following steps are in view.
int32_t SkillTreeItems::Before(int32_t row) const
{
    bool isInTheMiddle = ROWS_AT_THE_ENDS < row && row < int32_t(_rows.size()) - ROWS_AT_THE_ENDS;
    return isInTheMiddle ? row - ROWS_ABOVE : row;
}
