#include "game/player/SaveLoadListenerService.h"

#include "game/player/FirebaseManager.h"

Task<> SaveLoadListenerService::InitAsync()
{
    Log::Info("[REMOTE] Listening to the account");
    auto& online = FirebaseManager::Instance();
    _onChanged = online.Document("player_auth", online.GetPlayerId())->Changed.Add(OnSnapshotListen);
    co_await NextFrame(Life());
}

// What this device itself changes comes as a pending write.
void SaveLoadListenerService::OnSnapshotListen(const DocumentSnapshot& snapshot)
{
    if (snapshot.exists && !snapshot.hasPendingWrites && !snapshot.isFromCache)
        Log::Error("[REMOTE] Data has changed from other accounts");
}
