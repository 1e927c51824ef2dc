#include "engine/base/Json.h"

Json ParseJson(std::string_view text)
{
    constexpr int DEEPEST = 100;
    bool isTooDeep = false;
    auto keep = [&](int depth, auto, auto&) { return !(isTooDeep |= depth > DEEPEST); };
    Json json = Json::parse(text, keep, false);
    return isTooDeep ? Json(Json::value_t::discarded) : json;
}
