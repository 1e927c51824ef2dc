/*
 * Subscribes to the player's account document and logs a message for snapshots that come from the
 * server with no local write pending. The player's id is read once, so the subscription stays with
 * the player known when InitAsync runs.
 */
#include "game/player/SaveLoadListenerService.h"

#include "game/player/FirebaseManager.h"

Task<> SaveLoadListenerService::InitAsync()
{
    Log::Info("[REMOTE] Listening to the account");
    auto& online = FirebaseManager::Instance();
    _onChanged = online.Document("player_auth", online.GetPlayerId())->Changed.Add(OnSnapshotListen);
    co_await NextFrame(Life());
}

// Ignores this device's own changes, which come as pending writes.
void SaveLoadListenerService::OnSnapshotListen(const DocumentSnapshot& snapshot)
{
    if (snapshot.exists && !snapshot.hasPendingWrites && !snapshot.isFromCache)
        Log::Error("[REMOTE] Data has changed from other accounts");
}
