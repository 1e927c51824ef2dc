#include "services/RemoteSettings.h"

#include "engine/base/Text.h"

Task<> RemoteSettings::Fetch()
{
    _fetched = co_await Ask();
}

std::string RemoteSettings::GetText(const std::string& key) const
{
    for (auto* values : {&_active, &_defaults})
        if (auto found = values->find(key); found != values->end())
            return found->second;
    return "";
}

int64_t RemoteSettings::GetNumber(const std::string& key) const
{
    return ParseNumber<int64_t>(GetText(key)).value_or(0);
}

bool RemoteSettings::GetFlag(const std::string& key) const
{
    std::string text = GetText(key);
    return text == "1" || EqualsIgnoringCase(text, "true");
}
