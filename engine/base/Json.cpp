#include "engine/base/Json.h"

#include "engine/base/Files.h"

namespace
{
constexpr int DEEPEST = 100;

bool IsTooDeep(std::string_view text)
{
    int depth = 0;
    bool isQuoted = false;
    for (size_t i = 0; i < text.size(); i++)
        if (char c = text[i]; c == '"')
            isQuoted = !isQuoted;
        else if (isQuoted)
            i += c == '\\';
        else if (c == '[' || c == '{')
        {
            if (depth++ > DEEPEST)
                return true;
        }
        else if (c == ']' || c == '}')
            depth--;
    return false;
}
}

// The parser could watch the depth itself, but then it would go through the whole list again after each record.
Json ParseJson(std::string_view text)
{
    return IsTooDeep(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

Json LoadJson(const std::string& path)
{
    auto text = Files::Read(path);
    if (!text)
        throw std::runtime_error("there is no file " + path);
    try
    {
        return Json::parse(*text);
    }
    catch (const Json::exception& error)
    {
        std::string reason = error.what();  // without the library's own name for the error
        throw std::runtime_error(path + ": " + reason.substr(reason.find("] ") + 2));
    }
}
