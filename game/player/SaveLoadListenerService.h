#pragma once

#include "game/core/Singleton.h"
#include "services/Documents.h"

// Once started, it notices that another device plays with this account.
class SaveLoadListenerService : public PersistentSingleton<SaveLoadListenerService>
{
public:
    Task<> InitAsync();

private:
    static void OnSnapshotListen(const DocumentSnapshot& snapshot);

    Listening _onChanged;
};
