#pragma once

#include "game/core/Singleton.h"
#include "services/Documents.h"

// Notices that another device plays with this account. Whoever wants to know starts it.
class SaveLoadListenerService : public PersistentSingleton<SaveLoadListenerService>
{
public:
    Task<> InitAsync();

private:
    static void OnSnapshotListen(const DocumentSnapshot& snapshot);

    Listening _onChanged;
};
