#pragma once

#include <cstdint>
#include <string>

// Tells whether this version may still be played. A limit that can't be read stops nobody.
// Singleton::Of<VersionService>().
class VersionService
{
public:
    // By the remote setting; a limit that it meets is kept on the device.
    bool IsCanUpdateLater();
    // By the limit kept last: for starts without a network.
    bool IsCanUpdateLaterLocal();

    // 1 when the version is at least the other one, else -1. Only the parts that both have count. Throws
    // std::invalid_argument at a part that is no number.
    static int32_t Compare(const std::string& version, const std::string& other);
    static int32_t CompareWithAppVersion(const std::string& versionToCompare);
};
