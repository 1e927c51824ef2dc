/*
 * Scales amounts of a resource and converts them from and to JSON. Content may use the short text
 * form; writing produces an object with named fields.
 */
#include "game/core/ResourceData.h"

ResourceData ResourceData::Multiply(float multiplier) const
{
    float product = float(resourceNumber) * multiplier;
    constexpr float LIMIT = 9.2e18f;
    // Clamped before the cast, since a float outside the range of int64_t has no defined
    // conversion; NaN would pass through the clamp. Fractions are cut off: 15 times 0.5 gives 7.
    return {resourceType, resourceId, std::isnan(product) ? 0 : int64_t(std::clamp(product, -LIMIT, LIMIT))};
}

void FieldType<ResourceData>::Read(const Json& from, ResourceData& value, Fields& f)
{
    if (!from.is_string() || f.Purpose() != Fields::For::Content)
    {
        if (!from.is_object())
            FieldText::Expected("an amount of a resource", from);
        Fields inner = Fields::Reader(from, f.Purpose(), f.Scope());
        value.Describe(inner);
        return;
    }
    const std::string& text = from.get_ref<const std::string&>();
    size_t colon = text.find(':'), slash = text.find('/');
    auto type = ParseEnum<ResourceType>(text.substr(0, std::min(colon, slash)));
    if (!type || colon == std::string::npos || (slash != std::string::npos && slash > colon))
        FieldText::Expected("an amount like Wood:30 or HeroFragment/1005:6", from);
    ResourceData read{*type, 0, 0};
    // In HeroFragment/1005:6 the slash is at 12 and the colon at 17, so the id is the 4 characters
    // from 13.
    if (slash != std::string::npos)
        FieldType<int32_t>::Read(text.substr(slash + 1, colon - slash - 1), read.resourceId, f);
    FieldType<int64_t>::Read(text.substr(colon + 1), read.resourceNumber, f);
    value = read;
}

void FieldType<ResourceData>::Write(std::string& to, const ResourceData& value, Fields::For purpose)
{
    Fields inner = Fields::Writer(to, purpose);
    to += '{';
    const_cast<ResourceData&>(value).Describe(inner);
    to += '}';
}
