/*
 * Reads an enumeration's declaration as text and finds names and numbers in it. The constructor
 * counts as the language does, so its numbers match the real members. Searches go through the
 * members in order of declaration, so if two share a number, NameOf gives the first name.
 */
#include "engine/base/Enum.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <map>
#include <stdexcept>

EnumNames::EnumNames(std::string_view declaration)
{
    int64_t next = 0;  // 64 bits, as a member may have the largest 32-bit number
    for (std::string_view part : Split(declaration, ','))
    {
        auto equals = part.find('=');
        std::string_view name = Trim(part.substr(0, equals));
        // A comma at the end of the declaration leaves an empty part.
        if (name.empty())
            continue;
        if (equals != std::string_view::npos)
        {
            std::string_view number = Trim(part.substr(equals + 1));
            // A value may name an earlier member: "A = 3, B, C = A" gives 3, 4 and 3.
            if (auto known = Find(number))
                next = *known;
            else if (auto value = ParseNumber<int64_t>(number))
                next = *value;
            else
                throw std::logic_error("an enumeration's value must be a plain number: " + std::string(part));
        }
        _members.push_back({std::string(name), int32_t(next++)});
    }
}

const std::string& EnumNames::NameOf(int32_t value) const
{
    for (auto& member : _members)
        if (member.value == value)
            return member.name;
    // Entries are never removed and a map doesn't move them, so the references stay valid.
    static std::map<int32_t, std::string> strangers;  // NameOf returns references into this map
    return strangers.try_emplace(value, std::to_string(value)).first->second;
}

std::optional<int32_t> EnumNames::Find(std::string_view name) const
{
    for (auto& member : _members)
        if (EqualsIgnoringCase(member.name, name))
            return member.value;
    auto number = ParseNumber<int32_t>(name);
    // Text that is no number leaves number empty, which equals no member's value.
    bool isMember = std::ranges::any_of(_members, [&](auto& member) { return member.value == number; });
    return isMember ? number : std::nullopt;
}
