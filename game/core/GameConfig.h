#pragma once

#include "game/core/Singleton.h"

// The names under which outside services know the game, and its store page. The first scene sets them.
class GameConfig : public PersistentSingleton<GameConfig>
{
public:
    std::string attributionDevKey;
    std::string adSdkKey;
    std::string rewardedAdUnitAndroid;
    std::string rewardedAdUnitIos;
    std::string googleWebClientId;
    std::string appleAppId;
    std::string storePage;  // a web address, to which the game's identifier is added

    FIELDS_OF(PersistentSingleton, attributionDevKey, adSdkKey, rewardedAdUnitAndroid, rewardedAdUnitIos,
              googleWebClientId, appleAppId, storePage)
};
