/*
 * Asks the server for its time, which tells both whether it can be reached and how far the device
 * clock is off. WaitForUpdateDeltaTimeFromServerAsync does the work; the other two methods build
 * on it, one by trying until it succeeds, the other by trying once and telling the player. Calls
 * that overlap share one fetch through _hasStartedFetching and _connectionFetchedResult.
 */
#include "game/ui/NetworkChecker.h"

#include "engine/base/AtEnd.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/TimeManager.h"
#include "game/player/LocationHostedSync.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/ToastManager.h"

Task<bool> NetworkChecker::WaitForUpdateDeltaTimeFromServerAsync(CancelToken token)
{
    // A later caller joins the running fetch and reads its result once the flag falls. No co_await
    // stands between this check and setting the flag, so a second fetch can't slip in.
    if (_hasStartedFetching)
    {
        co_await Until([this] { return !_hasStartedFetching; }, CancelToken::Either(Life(), token));
        co_return _connectionFetchedResult;
    }
    _hasStartedFetching = true;
    // Cleared first, so that those who joined read false if the fetch doesn't succeed.
    _connectionFetchedResult = false;
    // Runs even when the caller is gone: others may wait for the result.
    AtEnd ended{[self = Ref(this)]
                {
                    if (self)
                        self->_hasStartedFetching = false;
                }};
    auto inbound =
        co_await Singleton::Of<LocationHostedSync>().FetchAsync(connectionTimeout, CancelToken::Either(Life(), token));
    if (!inbound)
        co_return false;
    // Server minus device time, turned from milliseconds into seconds: 8000 against 5000 gives 3.
    TimeManager::Instance().TakeServerTime((inbound->CurrentTimeInMillisecond - TimeInMilliseconds(DeviceNow())) /
                                           1000);
    _connectionFetchedResult = true;
    co_return true;
}

Task<> NetworkChecker::WaitForConnectionAsync(CancelToken token)
{
    token = CancelToken::Either(Life(), token);
    for (;;)
    {
        bool isConnected = co_await WaitForUpdateDeltaTimeFromServerAsync(token);
        if (isConnected)
            co_return;
        // Pauses only after a failed try; a server that answers at once costs no delay.
        co_await DelayUnscaled(delayToReconnectMillisecond, token);
    }
}

Task<> NetworkChecker::RunCheckConnectionWithCallbackAsync(std::function<void()> callback, CancelToken token)
{
    // Held until the coroutine ends, so the callback also runs under the block.
    auto fingersOff = ScreenInteractionBlocker::Instance().Block();
    bool isConnected = co_await WaitForUpdateDeltaTimeFromServerAsync(token);
    if (!isConnected)
        ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::NO_INTERNET));
    else if (callback)
        callback();
}
