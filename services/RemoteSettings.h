#pragma once

#include "engine/tasks/Task.h"

#include <map>
#include <string>

// Settings that the game's makers change without a new version. A fetched value counts once it was activated; until
// then the last one, or the game's own, does.
class RemoteSettings
{
public:
    using Values = std::map<std::string, std::string>;

    virtual ~RemoteSettings() = default;

    void SetDefaults(Values values) { _defaults = std::move(values); }
    Task<> Fetch();  // fails when nobody answers
    void Activate() { _active = _fetched; }

    std::string GetText(const std::string& key) const;
    int64_t GetNumber(const std::string& key) const;  // 0 when it is none
    bool GetFlag(const std::string& key) const;

protected:
    virtual Task<Values> Ask() = 0;

private:
    Values _defaults, _fetched, _active;
};
