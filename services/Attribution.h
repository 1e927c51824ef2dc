#pragma once

#include <string>
#include <utility>
#include <vector>

// Finds out which advertisement has brought a player to the game.
class Attribution
{
public:
    using Values = std::vector<std::pair<std::string, std::string>>;

    virtual ~Attribution() = default;

    virtual void Start(const std::string& developerKey, const std::string& appId) = 0;
    virtual std::string InstallationId() = 0;
    virtual void SetCustomerUserId(const std::string& id) = 0;
    virtual void SetUninstallToken(const std::string& token) = 0;
    virtual void TrackEvent(const std::string& name, const Values& values) = 0;
};
