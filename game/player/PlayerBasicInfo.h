#pragma once

#include "game/core/ResourceData.h"
#include "game/player/PlayerData.h"

// Behind WalletData, which half of the game asks; few look in here.
class PlayerBasicInfo : public BasePlayerComponent
{
public:
    int32_t playerLevel = 0;
    OrderedMap<int32_t, int64_t> resourcesDictionary;  // the wallet: type * 100 + id
    int32_t RatUsState = 0;

    void ResetDaily(DateTime time) override;
    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};
