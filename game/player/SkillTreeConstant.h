/*
 * Declares the skill tree's branches and the functions that name their icons.
 */
#pragma once

#include <string>

enum class SkillTreeSystemType : int32_t;
enum class StatType : int32_t;

/* The numbers become part of the icon names, so they must match the icons. */
ENUM(SkillTreeBranchType, FirstBranch = 1, SecondBranch)

namespace Constant
{
constexpr int32_t LIMIT_LEVEL_UP_SKILL_TREE_BY_ADS = 3;

std::string GetSkillTreeBuffStatIcon(SkillTreeBranchType branchType, StatType statType);
std::string GetSkillTreeSecondBranchIcon(SkillTreeBranchType branchType, SkillTreeSystemType systemType);
}
