/*
 * Gets the present time from several servers at once. FetchAsync loads the server table, and Ask
 * starts one SendRequest for each row and then waits frame by frame. The requests share a Fetch
 * record, where they leave the first sane answer, count themselves as finished and note impossible
 * times. From that record Ask decides between an answer, the device's time and none.
 */
#include "game/player/LocationHostedSync.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "engine/net/Http.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/ServiceTables.h"
#include "game/core/HashService.h"
#include "game/core/JsonService.h"
#include "services/OnlineServices.h"

using namespace std::chrono;

namespace
{
constexpr const char* LOCATION_GET_ROUTE = "location/get";
constexpr DateTime EARLIEST = sys_days{January / 1 / 2020}, LATEST = sys_days{January / 1 / 2100};
}

LocationInbound::LocationInbound() : CurrentTimeInMillisecond(TimeInMilliseconds(DeviceNow())) {}

void LocationInbound::Describe(Fields& f)
{
    f.Add(Code, {.save = "code"});
    f.Add(SenderAddress, {.save = "0"});
    f.Add(ContinentCode, {.save = "1"});
    f.Add(ContinentName, {.save = "2"});
    f.Add(CountryCode, {.save = "3"});
    f.Add(CountryName, {.save = "4"});
    f.Add(CityCode, {.save = "5"});
    f.Add(CityName, {.save = "6"});
    f.Add(CurrentTimeInMillisecond, {.save = "7"});
}

bool LocationInbound::IsTimeSane() const
{
    // The lower bound is included and the upper one isn't: the first moment of 2100 is already
    // refused.
    return CurrentTimeInMillisecond >= TimeInMilliseconds(EARLIEST) &&
           CurrentTimeInMillisecond < TimeInMilliseconds(LATEST);
}

Task<std::optional<LocationInbound>> LocationHostedSync::FetchAsync(float timeout, CancelToken token)
{
    // Loading the table isn't part of `timeout`, because Ask starts its own clock.
    auto table = co_await ConfigDataManager::Instance().Load<ApiUtilsConfig>(token);
    co_return co_await Ask(table->items, timeout, token);
}

Task<std::optional<LocationInbound>> LocationHostedSync::Ask(std::vector<ApiUtilsConfigItem> servers, float timeout,
                                                             CancelToken token)
{
    auto fetch = std::make_shared<Fetch>();  // a late answer belongs to its own fetch, so it can't disturb the next one
    // The requests run on unawaited, so a slow server can't hold up the others.
    for (auto& server : servers)
        SendRequest(server, fetch).Forget();
    double start = Time::RealNow();
    // With an empty server list 0 < 0 is false, so the answer is none at once.
    while (!fetch->locationInbound && fetch->numberCompletedRequests < servers.size() &&
           Time::RealNow() - start <= timeout)
        co_await NextFrame(token);
    // One impossible time is enough for this, even if the other servers failed or the time ran
    // out. A new LocationInbound carries the device's time.
    if (!fetch->locationInbound && fetch->hasImpossibleTime)
        co_return LocationInbound();
    co_return fetch->locationInbound;
}

Task<> LocationHostedSync::SendRequest(ApiUtilsConfigItem server, std::shared_ptr<Fetch> fetch)
{
    // Counts on each way out, early returns included. A request that ended uncounted would make
    // Ask wait for the whole timeout.
    AtEnd ended{[&] { fetch->numberCompletedRequests++; }};
    int64_t createdTime = TimeInMilliseconds(DeviceNow()) / 1000;
    Http::Options options;
    // The version is added as a number before the key is appended as text: 1000 and version 3
    // begin the hashed text with 1003. The header must send the same createdTime.
    std::string hash =
        Singleton::Of<HashService>().Hash(std::to_string(createdTime + server.apiVersion) + server.apiSecretKey);
    options.headers = {fmt::format("api_version: {}", server.apiVersion), fmt::format("created_time: {}", createdTime),
                       "hash: " + hash};
    auto answer = co_await Http::Get(fmt::format("http://{}:{}/{}", server.apiHost,
                                                 OnlineServices::Instance().PortOf(server.apiPort), LOCATION_GET_ROUTE),
                                     std::move(options));
    // Dividing by 100 accepts any 2xx status: 204 gives 2, 301 gives 3. Once an answer is stored,
    // later ones are dropped.
    if (answer.outcome != HttpAnswer::Outcome::Done || answer.status / 100 != 2 || fetch->locationInbound)
        co_return;
    LocationInbound inbound;
    try
    {
        inbound = Singleton::Of<JsonService>().Deserialize<LocationInbound>(answer.body);
    }
    catch (const std::exception&)
    {
        // An unreadable body counts as a failed server and not as an impossible time.
        co_return;
    }
    if (inbound.IsTimeSane())
        fetch->locationInbound = inbound;
    else
        fetch->hasImpossibleTime = true;
}
