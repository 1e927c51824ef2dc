#pragma once

#include "engine/base/Enum.h"

#include <algorithm>
#include <array>

// One more than the highest number of an enumeration's members.
template<NamedEnum E> consteval size_t PlacesFor()
{
    size_t next = 0, places = 0;
    for (std::string_view rest = DeclarationOf(E{}); !rest.empty();)
    {
        std::string_view member = rest.substr(0, rest.find(','));
        rest.remove_prefix(std::min(member.size() + 1, rest.size()));
        if (size_t equals = member.find('='); equals != std::string_view::npos)
        {
            next = 0;
            for (char digit : member.substr(equals + 1))
                if (digit >= '0' && digit <= '9')
                    next = 10 * next + size_t(digit - '0');
                else if (digit != ' ')
                    throw "only members with plain numbers can have places";
        }
        places = std::max(places, ++next);
    }
    return places;
}

// A value for each member of an enumeration. It grows with the enumeration.
template<NamedEnum E, class T> class EnumArray
{
public:
    T& operator[](E member) { return _values[size_t(member)]; }
    const T& operator[](E member) const { return _values[size_t(member)]; }

private:
    std::array<T, PlacesFor<E>()> _values{};
};
