/*
 * Carries a gift code from the player's input to the reward. ClaimGiftCode notes the claim in the
 * account data, RunClaim saves the note and sends the request, and OnClaimGiftCode settles the
 * note, adds the gift and shows toasts. ClaimAgain sends the remaining notes through the same
 * path. The creation time ties note, request and answer together, so it must stay unchanged from
 * the first attempt on.
 */
#include "game/ui/GiftCodeManager.h"

#include "game/config/ConfigDataManager.h"
#include "game/config/ServiceTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerService.h"
#include "game/player/ServiceMessages.h"
#include "game/player/WalletData.h"
#include "game/ui/ToastManager.h"
#include "services/OnlineServices.h"

namespace
{
constexpr int32_t OPENS_CHEATS = 6491;

// To be called anew each time, because loading replaces the components.
std::vector<GiftCodeClaim>& Claims()
{
    return DataManager::Local<AccountData>().GiftCodeClaims();
}

// A claim stays open while nobody knows whether the service has heard of it.
bool IsOpen(GiftCodeResult result)
{
    return result == GiftCodeResult::FAIL || result == GiftCodeResult::SERVER_ERROR;
}

// Nothing when the answer holds no gift.
std::optional<GiftCodeData> ReadGift(const GiftCodeInbound& answer)
{
    // Missing data is read as JSON null, so both end as no gift.
    Json payload = ParseJson(answer.Data.value_or("null"));
    if (payload.is_null())
        return std::nullopt;
    GiftCodeData gift;
    ReadFields(payload, gift, Fields::For::Save);
    return gift;
}

std::string ToastOf(GiftCodeResult result)
{
    using LocalizationUtils::GetToastLocalized;
    switch (result)
    {
    case GiftCodeResult::GIFT_CODE_NOT_FOUND:
        return GetToastLocalized(LocalizeKeys::GIFT_CODE_NOT_FOUND);
    case GiftCodeResult::GIFT_CODE_IS_ALREADY_USED:
        return GetToastLocalized(LocalizeKeys::GIFT_CODE_USED);
    case GiftCodeResult::GIFT_CODE_IS_EXPIRED:
        return GetToastLocalized(LocalizeKeys::GIFT_CODE_EXPIRE);
    default:
        return fmt::format("{} {}", GetToastLocalized(LocalizeKeys::GIFT_CODE_ERROR), int32_t(result));
    }
}
}

Task<> GiftCodeManager::InitAsync()
{
    auto table = co_await ConfigDataManager::Instance().Load<ApiGiftCodeConfig>({});
    auto row = FirstOnlyConfig(table);
    // An empty table ends the task with an exception before the service is set up. In ClaimAgain
    // that also stops the repeats, and the notes stay.
    if (!row)
        throw std::runtime_error("ApiGiftCodeConfig has no row");
    _giftCodeService.emplace(GiftCodeOption{row->apiHost, OnlineServices::Instance().PortOf(row->apiPort),
                                            row->apiVersion, row->gameId, row->apiSecretKey});
}

void GiftCodeManager::ClaimGiftCode(AuthProvider authProvider, std::string authToken, std::string code)
{
    // Typing a code again under the same token finds the open note, even if the spelling differs
    // in what NormalizeGiftCode evens out. The old creation time is then used again instead of a
    // second claim being noted.
    auto known = std::ranges::find_if(
        Claims(), [&](auto& claim)
        { return claim.token == authToken && NormalizeGiftCode(claim.code) == NormalizeGiftCode(code); });
    if (known == Claims().end())
    {
        // This request is never sent; it only supplies the creation time for the note.
        GiftCodeOutbound request(authProvider, authToken, code);
        known = Claims().insert(known, {int32_t(authProvider), authToken, code, request.CreateTime});
    }
    RunClaim(*known, false).Forget();
}

Task<> GiftCodeManager::ClaimAgain()
{
    if (Claims().empty())
        co_return;
    co_await InitAsync();
    // A copy, because an answer can erase notes from the list while the loop still runs.
    auto claims = Claims();
    for (auto& claim : claims)
        RunClaim(claim, true).Forget();
}

// The claim is taken by value, as the list that it came from may change or be replaced during the
// wait.
Task<> GiftCodeManager::RunClaim(GiftCodeClaim claim, bool isAgain)
{
    GiftCodeInbound answer;
    // The note must be on the device before the service hears of the code. If the service isn't
    // set up or saving fails, nothing is sent and the default answer is handled below.
    if (_giftCodeService && Singleton::Of<PlayerService>().SaveToDevice())
    {
        GiftCodeOutbound outbound(AuthProvider(claim.provider), claim.token, claim.code);
        // Replaces the new request's own time, which would make it a different request.
        outbound.CreateTime = claim.createTime;
        answer = co_await _giftCodeService->ClaimGiftCode(std::move(outbound));
    }
    OnClaimGiftCode(claim, answer, isAgain);
}

void GiftCodeManager::OnClaimGiftCode(const GiftCodeClaim& claim, const GiftCodeInbound& answer, bool isAgain)
{
    auto result = GiftCodeResult(answer.Code);
    auto gift = result == GiftCodeResult::SUCCESS ? ReadGift(answer) : std::nullopt;
    // The note is looked up afresh, since its place may have changed during the wait.
    auto note = std::ranges::find(Claims(), claim.createTime, &GiftCodeClaim::createTime);
    if (result == GiftCodeResult::SUCCESS && note == Claims().end())
        // Another answer to the same request has already brought the gift.
        result = GiftCodeResult::GIFT_CODE_IS_ALREADY_USED;
    if (!IsOpen(result) && note != Claims().end())
    {
        // The note has to be copied before the erasure below, which invalidates the iterator.
        // Gifts without items aren't recorded.
        if (gift && !gift->Items.empty())
            Singleton::Of<PlayerService>().Player.BasicInfo->ReceivedGifts.push_back(*note);
        Claims().erase(note);
        // Writes a little later, and so together with the gift.
        Singleton::Of<PlayerService>().Save(false, false).Forget();
    }

    // A failed repeat stays silent, because the player didn't just ask for it.
    if (result != GiftCodeResult::SUCCESS)
        return isAgain ? void() : ToastManager::Instance().Show(ToastOf(result));
    if (!gift)
        return ToastManager::Instance().Show(
            LocalizationUtils::GetToastLocalized(LocalizeKeys::GIFT_CODE_REWARD_EMPTY));
    if (gift->debug == OPENS_CHEATS)
        Messenger::Publish(EnableCheatCodeMessage{true});
    AddGiftCodeReward(*gift);
    ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::GIFT_CODE_SUCCESS));
}

void GiftCodeManager::AddGiftCodeReward(const GiftCodeData& data)
{
    // A gift may have no items; the caller still announces success.
    if (data.Items.empty())
        return;
    auto arrived = DataManager::Local<WalletData>().AddResource(data.Items, ResourceEarnSourceType::GiftCode);
    Singleton::Of<PlayerService>().Save(true, false).Forget();
    ToastManager::Instance().ShowToastWithVisualResource(arrived);
}
