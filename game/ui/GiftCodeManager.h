#pragma once

#include "game/core/ResourceData.h"
#include "game/player/AccountData.h"
#include "services/GiftCodeService.h"

// What a code gives.
struct GiftCodeData
{
    std::vector<ResourceData> Items;
    int32_t debug = 0;

    void Describe(Fields& f)
    {
        f.Add(Items, {.save = "items"});
        f.Add(debug, {.save = "debug"});
    }
};

// Redeems gift codes and tells the player the result. Singleton::Of<GiftCodeManager>().
//
// A code is used up as soon as the service hears of it. But the answer may get lost, or the game may end before the
// gift is saved. So the device notes each claim and repeats the very same request until it has an answer. The same save
// removes the note and adds the gift. The game's own service recognises a repeated request and gives the same gift
// again. Progress from the cloud that lacks the gift gets it in the same way.
class GiftCodeManager
{
public:
    // Finds out where the service is. To be called before the first code.
    Task<> InitAsync();

    // A toast tells the result later.
    void ClaimGiftCode(AuthProvider authProvider, std::string authToken, std::string code);

    // Repeats all requests that have no answer yet. Only gifts are announced.
    Task<> ClaimAgain();

private:
    Task<> RunClaim(GiftCodeClaim claim, bool isAgain);
    static void OnClaimGiftCode(const GiftCodeClaim& claim, const GiftCodeInbound& answer, bool isAgain);
    static void AddGiftCodeReward(const GiftCodeData& data);

    std::optional<GiftCodeService> _giftCodeService;
};
