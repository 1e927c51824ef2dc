#pragma once

#include "engine/base/Fields.h"
#include "game/core/Singleton.h"

// The game's JSON texts: records with the member names of saved games.
class JsonService
{
public:
    // Leaves out members without a value.
    template<class T> std::string Serialize(const T& value) const
    {
        std::string text;
        WriteFields(text, value, Fields::For::Save);
        Json json = Json::parse(text);
        DropAbsent(json);
        return json.dump();
    }

    // Missing and null members keep their constructed values. Throws a std::exception when the text does not fit.
    template<class T> T Deserialize(std::string_view text) const
    {
        T value{};
        ReadFields(ParseJson(text), value, Fields::For::Save);
        return value;
    }

private:
    static void DropAbsent(Json& json)
    {
        if (json.is_object())
            for (auto member = json.begin(); member != json.end();)
                member = member->is_null() ? json.erase(member) : std::next(member);
        if (json.is_structured())
            for (auto& part : json)
                DropAbsent(part);
    }
};
