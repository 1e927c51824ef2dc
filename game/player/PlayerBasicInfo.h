#pragma once

#include "game/core/ResourceData.h"
#include "game/player/AccountData.h"

// The data behind WalletData. It has a header of its own, because half of the game includes WalletData.h and hardly
// anybody needs this.
class PlayerBasicInfo : public BasePlayerComponent
{
public:
    int32_t playerLevel = 0;
    OrderedMap<int32_t, int64_t> resourcesDictionary;  // amounts by type * 100 + id
    int32_t RatUsState = 0;
    std::vector<GiftCodeClaim> ReceivedGifts;  // lie with what they brought, as a cloud may have lost single documents

    void ResetDaily(DateTime time) override;
    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};
