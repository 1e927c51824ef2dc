#include "services/RemoteSettings.h"

#include "engine/base/Text.h"

#include <charconv>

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
    std::string text = GetText(key);
    int64_t number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

bool RemoteSettings::GetFlag(const std::string& key) const
{
    std::string text = GetText(key);
    return text == "1" || EqualsIgnoringCase(text, "true");
}
