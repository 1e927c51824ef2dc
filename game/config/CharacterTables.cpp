/*
 * Turns a boss level's two comma-separated texts into skill pairs, and instantiates the table
 * readers for characters and objects.
 */
#include "game/config/CharacterTables.h"

#include "game/config/TableReaders.h"

std::vector<SkillIdentity> BossLevelConfigItem::SkillIdentities() const
{
    std::vector<SkillIdentity> identities;
    if (skillTypes.empty() || skillDataIds.empty())
        return identities;
    auto types = Split(skillTypes, ',');
    auto ids = Split(skillDataIds, ',');
    for (size_t i = 0; i < types.size(); i++)
    {
        auto type = ParseEnum<SkillType>(types[i]);
        // Pairs go by position: "RushAttack,Swing" with "1,1" gives two. A type without an id gets
        // nullopt here and so throws below.
        auto id = i < ids.size() ? ParseNumber<int32_t>(ids[i]) : std::nullopt;
        if (!type || !id)
            throw FieldError("the skills \"" + skillTypes + "\" and their rows \"" + skillDataIds +
                             "\" don't make pairs");
        identities.push_back({*type, *id});
    }
    return identities;
}

template std::vector<TableReader> ReadersOf<CharacterTables>();
template std::vector<TableReader> ReadersOf<ObjectTables>();
