#pragma once

#include "game/core/GameTypes.h"

#include <string>

namespace Constant
{
constexpr int32_t LIMIT_LEVEL_UP_SKILL_TREE_BY_ADS = 3;

std::string GetSkillTreeBuffStatIcon(SkillTreeBranchType branchType, StatType statType);
std::string GetSkillTreeSecondBranchIcon(SkillTreeBranchType branchType, SkillTreeSystemType systemType);
}
