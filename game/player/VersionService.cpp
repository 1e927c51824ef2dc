/*
 * Compares the app's version with the lowest one allowed, taken from the remote settings or from
 * the copy on the device. The online check writes that copy, and the local check reads it.
 */
#include "game/player/VersionService.h"

#include "engine/app/Application.h"
#include "engine/base/Preferences.h"
#include "engine/base/Text.h"
#include "game/player/FirebaseManager.h"

using namespace FirebaseRemoteConfigKey;

namespace
{
int32_t ReadPart(std::string_view part)
{
    std::string_view digits = Trim(part);
    // Without the second test, "+-5" would lose its plus and be read as -5.
    if (digits.starts_with('+') && !digits.starts_with("+-"))
        digits.remove_prefix(1);
    if (auto number = ParseNumber<int32_t>(digits))
        return *number;
    throw std::invalid_argument("\"" + std::string(part) + "\" is no part of a version");
}
}

bool VersionService::IsCanUpdateLater()
{
    std::string lowest = FirebaseManager::Instance().GetValueAsString(KEY_LOWEST_VERSION);
    try
    {
        // Example: version 1.4.0 against a limit of 1.5 gives -1, as 4 is below 5. The limit is
        // then not stored.
        if (CompareWithAppVersion(lowest) < 0)
            return false;
    }
    catch (const std::invalid_argument&)
    {
        // Leaves the stored limit as it was.
        return true;
    }
    Preferences::SetText(KEY_LOWEST_VERSION, lowest);
    Preferences::Save();
    return true;
}

bool VersionService::IsCanUpdateLaterLocal()
{
    std::string lowest = Preferences::GetText(KEY_LOWEST_VERSION);
    try
    {
        // Empty means that no limit has been stored yet.
        return lowest.empty() || CompareWithAppVersion(lowest) >= 0;
    }
    catch (const std::invalid_argument&)
    {
        return true;
    }
}

int32_t VersionService::Compare(const std::string& version, const std::string& other)
{
    auto own = Split(version, '.'), theirs = Split(other, '.');
    // Parts are compared as numbers, so 1.10 is above 1.9.
    for (size_t i = 0; i < std::min(own.size(), theirs.size()); i++)
        if (int32_t a = ReadPart(own[i]), b = ReadPart(theirs[i]); a != b)
            return a > b ? 1 : -1;
    // No common part differs, so 1.2 meets a limit of 1.2.5.
    return 1;
}

int32_t VersionService::CompareWithAppVersion(const std::string& versionToCompare)
{
    return Compare(Application::Version(), versionToCompare);
}
