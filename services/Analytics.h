#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

// Hears what players do: events with their parameters in order, and properties that describe the player.
class Analytics
{
public:
    using Value = std::variant<std::string, int64_t, double>;
    using Parameters = std::vector<std::pair<std::string, Value>>;

    virtual ~Analytics() = default;

    virtual void SetCollectionEnabled(bool enabled) = 0;
    virtual void SetSessionTimeout(int32_t minutes) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;
};
