#include "game/config/SkillTables.h"

SkillTargetType SkillDataConfigItem::TargetType() const
{
    auto all = SkillTargetType::None;
    for (auto type : targetTypes)
        all = all | type;
    return all;
}
