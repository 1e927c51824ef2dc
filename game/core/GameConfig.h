#pragma once

#include "game/core/Singleton.h"

// Under which names outside services know the game. The first scene sets them.
class GameConfig : public PersistentSingleton<GameConfig>
{
public:
    std::string attributionDevKey;
    std::string adSdkKey;
    std::string rewardedAdUnitAndroid;
    std::string rewardedAdUnitIos;
    std::string googleWebClientId;
    std::string appleAppId;

    FIELDS_OF(PersistentSingleton, attributionDevKey, adSdkKey, rewardedAdUnitAndroid, rewardedAdUnitIos,
              googleWebClientId, appleAppId)
};
