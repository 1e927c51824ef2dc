#pragma once

#include "game/core/Singleton.h"

// Knows whether the game's servers can be reached, and sets the game's clock by them. It stands in the first
// scene and lives for the whole run.
class NetworkChecker : public PersistentSingleton<NetworkChecker>
{
public:
    // Ends only when a server has answered.
    Task<> WaitForConnectionAsync(CancelToken token);

    // Each asks anew, but all who ask at the same time share one answer.
    Task<bool> RunCheckConnectionAsync(CancelToken token)
    {
        return WaitForUpdateDeltaTimeFromServerAsync(std::move(token));
    }
    Task<bool> WaitForUpdateDeltaTimeFromServerAsync(CancelToken token);

    // Meanwhile the player can't press anything; without a connection a toast tells him.
    Task<> RunCheckConnectionWithCallbackAsync(std::function<void()> callback, CancelToken token);

    FIELDS_OF(PersistentSingleton, connectionTimeout, delayToReconnectMillisecond)

private:
    float connectionTimeout = 5;  // seconds
    int32_t delayToReconnectMillisecond = 3000;

    bool _hasStartedFetching = false;
    bool _connectionFetchedResult = false;
};
