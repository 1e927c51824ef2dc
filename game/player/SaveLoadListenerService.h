#pragma once

#include "game/core/Singleton.h"
#include "services/Documents.h"

// Notices, once it was started, when another device plays with this account.
class SaveLoadListenerService : public PersistentSingleton<SaveLoadListenerService>
{
public:
    Task<> InitAsync();

private:
    static void OnSnapshotListen(const DocumentSnapshot& snapshot);

    Listening _onChanged;
};
