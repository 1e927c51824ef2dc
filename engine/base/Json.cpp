#include "engine/base/Json.h"

#include "engine/base/Files.h"

Json ParseJson(std::string_view text)
{
    constexpr int DEEPEST = 100;
    bool isTooDeep = false;
    auto keep = [&](int depth, auto, auto&) { return !(isTooDeep |= depth > DEEPEST); };
    Json json = Json::parse(text, keep, false);
    return isTooDeep ? Json(Json::value_t::discarded) : json;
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
