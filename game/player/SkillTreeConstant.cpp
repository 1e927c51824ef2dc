/*
 * Builds the names of skill tree icons from the branch's number and the text of a stat or a system
 * in snake case.
 */
#include "game/player/SkillTreeConstant.h"

#include "game/config/PlayerTables.h"
#include "game/core/StringExtensions.h"

namespace
{
// SecondBranch has the number 2, so its icons start with "skill_tree_2_".
std::string SkillTreeIcon(SkillTreeBranchType branchType, const std::string& name)
{
    return fmt::format("skill_tree_{}_{}", int32_t(branchType), StringExtensions::ToSnakeCase(name));
}
}

std::string Constant::GetSkillTreeBuffStatIcon(SkillTreeBranchType branchType, StatType statType)
{
    return SkillTreeIcon(branchType, ToText(statType));
}

std::string Constant::GetSkillTreeSecondBranchIcon(SkillTreeBranchType branchType, SkillTreeSystemType systemType)
{
    return SkillTreeIcon(branchType, ToText(systemType));
}
