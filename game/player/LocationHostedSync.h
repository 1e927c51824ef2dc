#pragma once

#include "engine/tasks/Wait.h"
#include "game/core/DateTime.h"

struct ApiUtilsConfigItem;

// A time server's answer. The game only uses the time.
struct LocationInbound
{
    int32_t Code = 1;
    std::string SenderAddress, ContinentCode, ContinentName, CountryCode, CountryName;
    int32_t CityCode = 0;
    std::string CityName;
    int64_t CurrentTimeInMillisecond;  // since 1970-01-01; the device's own time when the server sends none

    LocationInbound();
    void Describe(Fields& f);

    // An impossible time doesn't count: it would be saved as the day of the last login, and no new day would begin.
    bool IsTimeSane() const;
};

// Asks all of the game's time servers at once; the first sane answer counts. If all tell impossible times, the device's
// clock does: the game's own server has no other. Singleton::Of<LocationHostedSync>().
class LocationHostedSync
{
public:
    // `timeout` in seconds. None when all servers have failed or the time is up.
    Task<std::optional<LocationInbound>> FetchAsync(float timeout, CancelToken token);
    static Task<std::optional<LocationInbound>> Ask(std::vector<ApiUtilsConfigItem> servers, float timeout,
                                                    CancelToken token);

private:
    struct Fetch
    {
        std::optional<LocationInbound> locationInbound;
        size_t numberCompletedRequests = 0;
        bool hasImpossibleTime = false;
    };
    static Task<> SendRequest(ApiUtilsConfigItem server, std::shared_ptr<Fetch> fetch);
};
