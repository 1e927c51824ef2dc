#pragma once

#include "game/core/ResourceData.h"
#include "services/GiftCodeService.h"

// What a gift code holds.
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
class GiftCodeManager
{
public:
    // Before the first code; finds out where the service is.
    Task<> InitAsync();

    // The answer comes later, as a toast.
    void ClaimGiftCode(AuthProvider authProvider, std::string authToken, std::string code);

private:
    Task<> RunClaim(GiftCodeOutbound outbound);
    static void OnClaimGiftCode(const GiftCodeInbound& answer);
    static void AddGiftCodeReward(const GiftCodeData& data);

    std::optional<GiftCodeService> _giftCodeService;
};
