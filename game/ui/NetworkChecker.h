#pragma once

#include "game/core/Singleton.h"

// Knows whether the game's servers can be reached, and sets the game's clock by their time. It stands in the first
// scene and lives for the whole run.
class NetworkChecker : public PersistentSingleton<NetworkChecker>
{
public:
    // Ends only when a server has answered.
    Task<> WaitForConnectionAsync(CancelToken token);

    // Each call asks the servers, but calls at the same time share one answer.
    Task<bool> RunCheckConnectionAsync(CancelToken token)
    {
        return WaitForUpdateDeltaTimeFromServerAsync(std::move(token));
    }
    Task<bool> WaitForUpdateDeltaTimeFromServerAsync(CancelToken token);

    // Calls back if the servers can be reached; otherwise a toast says that they can't. The player can't press anything
    // meanwhile.
    Task<> RunCheckConnectionWithCallbackAsync(std::function<void()> callback, CancelToken token);

    FIELDS_OF(PersistentSingleton, connectionTimeout, delayToReconnectMillisecond)

private:
    float connectionTimeout = 5;  // seconds
    int32_t delayToReconnectMillisecond = 3000;

    bool _hasStartedFetching = false;
    bool _connectionFetchedResult = false;
};
