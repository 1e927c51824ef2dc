#pragma once

#include <cstdint>
#include <string>

// Tells whether this version may still be played. A limit that can't be read blocks nobody.
// Singleton::Of<VersionService>().
class VersionService
{
public:
    // Checks the limit in the remote settings, and stores it on the device if this version meets it.
    bool IsCanUpdateLater();
    // Checks the stored limit, for starts without a network.
    bool IsCanUpdateLaterLocal();

    // 1 when `version` is at least `other`, else -1. Only the parts that both have are compared. Throws
    // std::invalid_argument when a part is no number.
    static int32_t Compare(const std::string& version, const std::string& other);
    static int32_t CompareWithAppVersion(const std::string& versionToCompare);
};
