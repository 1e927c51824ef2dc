/*
 * Builds text keys from enumeration values: the value's name in snake case plus a fixed prefix or
 * suffix, so KillEnemy gives quest_kill_enemy. Renaming an enumerator changes the key too, and the
 * text files have to follow.
 */
#include "game/core/LocalizeKeys.h"

#include "game/core/GameActionType.h"
#include "game/core/SkillTreeSystemType.h"
#include "game/core/StatType.h"

std::string LocalizeKeys::GetQuestKey(GameActionType quest)
{
    return "quest_" + StringExtensions::ToSnakeCase(quest);
}

std::string LocalizeKeys::GetEntityStatKey(StatType stat)
{
    return "stat_" + StringExtensions::ToSnakeCase(stat);
}

std::string LocalizeKeys::GetSkillTreeNameKey(SkillTreeSystemType type)
{
    return "skill_name_" + StringExtensions::ToSnakeCase(type);
}

std::string LocalizeKeys::GetSkillTreeDesKey(SkillTreeSystemType type)
{
    return "skill_des_" + StringExtensions::ToSnakeCase(type);
}

std::string LocalizeKeys::GetResourceNameKey(ResourceType type, int32_t)
{
    return StringExtensions::ToSnakeCase(type);
}

std::string LocalizeKeys::GetResourceDescriptionKey(ResourceType type, int32_t)
{
    // The empty key makes ToLocalized return an empty text without a lookup.
    return type == ResourceType::HeroFragment ? "" : StringExtensions::ToSnakeCase(type) + "_desc";
}
