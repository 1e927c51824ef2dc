#pragma once

#include "engine/tasks/Wait.h"
#include "game/core/DateTime.h"

struct ApiUtilsConfigItem;

// A time server's answer. Only its time is used.
struct LocationInbound
{
    int32_t Code = 1;
    std::string SenderAddress, ContinentCode, ContinentName, CountryCode, CountryName;
    int32_t CityCode = 0;
    std::string CityName;
    int64_t CurrentTimeInMillisecond;  // since 1970-01-01; the device's own when the server does not tell

    LocationInbound();
    void Describe(Fields& f);

    // A time far from every possible day would be kept as the day of the last login and end all new days.
    bool IsTimeSane() const;
};

// Asks all the game's time servers at once; the first proper answer counts. Singleton::Of<LocationHostedSync>().
class LocationHostedSync
{
public:
    // None when all have failed or the time is up, in seconds.
    Task<std::optional<LocationInbound>> FetchAsync(float timeout, CancelToken token);
    static Task<std::optional<LocationInbound>> Ask(std::vector<ApiUtilsConfigItem> servers, float timeout,
                                                    CancelToken token);

private:
    struct Fetch
    {
        std::optional<LocationInbound> locationInbound;
        size_t numberCompletedRequests = 0;
    };
    static Task<> SendRequest(ApiUtilsConfigItem server, std::shared_ptr<Fetch> fetch);
};
