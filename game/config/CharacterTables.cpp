#include "game/config/CharacterTables.h"

#include <charconv>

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
        std::string_view number = i < ids.size() ? ids[i] : "";
        const char* end = number.data() + number.size();
        int32_t id = 0;
        auto [read, error] = std::from_chars(number.data(), end, id);
        if (!type || error != std::errc() || read != end)
            throw FieldError("the skills \"" + skillTypes + "\" and their rows \"" + skillDataIds +
                             "\" don't make pairs");
        identities.push_back({*type, id});
    }
    return identities;
}
