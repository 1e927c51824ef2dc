#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// The members of an enumeration by name, in the order of declaration.
class EnumNames
{
public:
    struct Member
    {
        std::string name;
        int32_t value;
    };

    explicit EnumNames(std::string_view declaration);

    std::span<const Member> Members() const { return _members; }
    const std::string& NameOf(int32_t value) const;            // the number as text when no member has that value
    std::optional<int32_t> Find(std::string_view name) const;  // ignores case, and also takes a member's number

private:
    std::vector<Member> _members;
};

// ENUM(Rarity, Common = 0, Rare, Epic) declares the enumeration and lets its names be read at run time.
#define ENUM(Name, ...)                                                                                                \
    enum class Name : int32_t { __VA_ARGS__ };                                                                         \
    constexpr std::string_view DeclarationOf(Name)                                                                     \
    {                                                                                                                  \
        return #__VA_ARGS__;                                                                                           \
    }                                                                                                                  \
    inline const EnumNames& NamesOf(Name)                                                                              \
    {                                                                                                                  \
        static const EnumNames names(DeclarationOf(Name{}));                                                           \
        return names;                                                                                                  \
    }

template<class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { NamesOf(e); };

template<NamedEnum E> const std::string& ToText(E value)
{
    return NamesOf(value).NameOf(int32_t(value));
}

template<NamedEnum E> std::optional<E> ParseEnum(std::string_view name)
{
    auto value = NamesOf(E{}).Find(name);
    return value ? std::optional(E(*value)) : std::nullopt;
}

template<NamedEnum E> std::vector<E> AllOf()
{
    std::vector<E> all;
    for (auto& member : NamesOf(E{}).Members())
        all.push_back(E(member.value));
    return all;
}
