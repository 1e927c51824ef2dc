#pragma once

#include "game/core/ResourceData.h"
#include "game/player/AccountData.h"
#include "services/GiftCodeService.h"

// The gifts of a code.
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

// Redeems gift codes and says how that went. Singleton::Of<GiftCodeManager>().
//
// A code is used up as soon as the service hears of it, but its answer may get lost, or the game may end before the
// gift is saved. So the device notes each claim and asks again, in the very same words, until it has an answer; the
// note goes in the same save in which the gift comes. The game's own service knows such a request and gives the same
// gift again.
class GiftCodeManager
{
public:
    // Before the first code; finds out where the service is.
    Task<> InitAsync();

    // The answer comes later, as a toast.
    void ClaimGiftCode(AuthProvider authProvider, std::string authToken, std::string code);

    // For what is still without an answer. Only gifts are told.
    Task<> ClaimAgain();

private:
    Task<> RunClaim(GiftCodeClaim claim, bool isAgain);
    static void OnClaimGiftCode(const GiftCodeClaim& claim, const GiftCodeInbound& answer, bool isAgain);
    static void AddGiftCodeReward(const GiftCodeData& data);

    std::optional<GiftCodeService> _giftCodeService;
};
