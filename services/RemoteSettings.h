#pragma once

#include "engine/tasks/Task.h"

#include <map>
#include <string>

// Settings that the game's makers can change without a new version. Fetched values apply from Activate on; until then
// the last ones do, or the game's defaults.
class RemoteSettings
{
public:
    using Values = std::map<std::string, std::string>;

    virtual ~RemoteSettings() = default;

    void SetDefaults(Values values) { _defaults = std::move(values); }
    Task<> Fetch();  // fails without an answer
    void Activate() { _active = _fetched; }

    std::string GetText(const std::string& key) const;
    int64_t GetNumber(const std::string& key) const;  // 0 when the setting is no number
    bool GetFlag(const std::string& key) const;

protected:
    virtual Task<Values> Ask() = 0;

private:
    Values _defaults, _fetched, _active;
};
