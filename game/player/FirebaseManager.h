#pragma once

#include "game/core/Singleton.h"
#include "game/player/AnalyticsEvents.h"

// The game's one door to its online services.
class FirebaseManager : public PersistentSingleton<FirebaseManager>, public AnalyticsEvents
{
public:
    bool IsInitialized() const { return _isInitialized; }

private:
    bool _isInitialized = false;
};
