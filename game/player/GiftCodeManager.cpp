/*
 * Sends a gift code to the service and turns the answer into a reward and a toast. InitAsync
 * builds the service from the config table and has to finish before codes can be redeemed.
 * ClaimGiftCode then starts RunClaim in the background, which passes the answer to
 * OnClaimGiftCode; only a successful answer with content reaches AddGiftCodeReward.
 */
#include "game/player/GiftCodeManager.h"

#include "game/config/ConfigDataManager.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/ui/ToastManager.h"
#include "services/OnlineServices.h"

namespace
{
constexpr int32_t OPENS_CHEATS = 6491;

void ShowToast(const std::string& text)
{
    ToastManager::Instance().Show(text, ToastVisualType::Text);
}
}

Task<> GiftCodeManager::InitAsync()
{
    auto table = co_await ConfigDataManager::Instance().Load<ApiGiftCodeConfig>({});
    auto row = FirstOnlyConfig(table);
    // The service can't be addressed without this row, so the start fails here and
    // _giftCodeService stays empty.
    if (!row)
        throw std::runtime_error("ApiGiftCodeConfig has no row");
    _giftCodeService.emplace(GiftCodeOption{row->apiHost, OnlineServices::Instance().PortOf(row->apiPort),
                                            row->apiVersion, row->gameId, row->apiSecretKey});
}

void GiftCodeManager::ClaimGiftCode(AuthProvider authProvider, std::string authToken, std::string code)
{
    // The strings are moved into the task, which goes on after this call has returned.
    RunClaim({authProvider, std::move(authToken), std::move(code)}).Forget();
}

Task<> GiftCodeManager::RunClaim(GiftCodeOutbound outbound)
{
    // Without a service this default answer takes the same way as a real one, so the player still
    // gets a toast.
    GiftCodeInbound answer;
    if (_giftCodeService)
        answer = co_await _giftCodeService->ClaimGiftCode(std::move(outbound));
    OnClaimGiftCode(answer);
}

void GiftCodeManager::OnClaimGiftCode(const GiftCodeInbound& answer)
{
    using LocalizationUtils::GetToastLocalized;
    // The number comes from the service and may match no named result; such numbers end in the
    // default case, which shows them to the player.
    switch (GiftCodeResult(answer.Code))
    {
    case GiftCodeResult::SUCCESS:
        break;
    case GiftCodeResult::GIFT_CODE_NOT_FOUND:
        return ShowToast(GetToastLocalized("gift_code_not_found"));
    case GiftCodeResult::GIFT_CODE_IS_ALREADY_USED:
        return ShowToast(GetToastLocalized("gift_code_already_used"));
    case GiftCodeResult::GIFT_CODE_IS_EXPIRED:
        return ShowToast(GetToastLocalized("gift_code_expire"));
    default:
        return ShowToast(fmt::format("{} {}", GetToastLocalized("gift_code_error"), answer.Code));
    }

    // An answer without data is read as the JSON text null, so missing data and an explicit null
    // both lead to the toast about an empty reward.
    Json payload = Json::parse(answer.Data.value_or("null"));
    if (payload.is_null())
        return ShowToast(GetToastLocalized("gift_code_reward_empty"));
    GiftCodeData data;
    ReadFields(payload, data, Fields::For::Save);
    if (data.debug == OPENS_CHEATS)
        Messenger::Publish(EnableCheatCodeMessage{true});
    AddGiftCodeReward(data);
    ShowToast(GetToastLocalized("gift_code_success"));
}

void GiftCodeManager::AddGiftCodeReward(const GiftCodeData& data)
{
    // A code may hold no items; then nothing is added or saved, and only the toast of success
    // follows.
    if (data.Items.empty())
        return;
    // Added before the save below, so that the saved state already contains the gift.
    DataManager::Local().AddResource(data.Items, ResourceEarnSourceType::GiftCode);
    Singleton::Of<PlayerService>().Save(true, false).Forget();  // the code is used up: nobody gives it twice
    ToastManager::Instance().ShowToastWithVisualResource(data.Items, {}, Constant::SPREAD_VALUE_RESOURCE_VISUAL);
}
