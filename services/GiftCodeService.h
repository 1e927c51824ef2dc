#pragma once

#include "engine/base/Enum.h"
#include "engine/tasks/Task.h"

#include <optional>
#include <string>

// The answers of the gift-code service. FAIL and INVALID_INPUT_DATA may also come from this client.
ENUM(GiftCodeResult, SUCCESS = 0, FAIL, SERVER_ERROR, FEATURE_NOT_IMPLEMENTED, PLAYER_NOT_FOUND, INVALID_INPUT_DATA,
     NOT_ENOUGH_RESOURCES, INVALID_API_VERSION = 20, INVALID_API_SECRET, INVALID_INBOUND_HASH,
     PERMISSION_NOT_GRANTED = 30, GAME_NOT_FOUND = 40, GAME_NAME_INVALID, GROUP_NAME_INVALID, GIFT_CODE_NOT_FOUND = 50,
     GIFT_CODE_IS_ALREADY_USED, GIFT_CODE_IS_EXPIRED, ALREADY_CLAIMED_OTHER_FROM_SAME_GROUP, AUTH_TOKEN_INVALID = 60,
     SORT_TAG_INVALID = 70, PAGE_INVALID, SEARCH_QUERY_INVALID, SEARCH_TYPE_INVALID, GIFT_CODE_LENGTH_INVALID = 80,
     GIFT_CODE_NUMBER_CREATE_INVALID, GIFT_CODE_GEN_TYPE_INVALID, GIFT_CODE_NUMBER_USAGE_INVALID,
     GIFT_CODE_PREFIX_INVALID, GIFT_CODE_INVALID)

// Which kind of identity a player's token is.
ENUM(AuthProvider, FACEBOOK = 0, APPLE, GOOGLE, WINDOWS_DEVICE = 10, MAC_DEVICE, LINUX_DEVICE, ANDROID_DEVICE = 20,
     IOS_DEVICE = 30, WEB = 40)

struct GiftCodeOption
{
    std::string Host;
    int32_t Port = 0;
    int32_t ApiVersion = 0;
    int32_t GameId = 0;
    std::string SecretKey;  // signs requests; never sent
};

struct GiftCodeOutbound
{
    AuthProvider Provider;
    std::string Token;
    std::string Code;    // as typed
    int64_t CreateTime;  // seconds since 1970; no two requests have the same, so repeated ones are recognised

    GiftCodeOutbound(AuthProvider provider, std::string token, std::string code);

    std::string CreateHash(const std::string& secret, int32_t gameId) const;
};

struct GiftCodeInbound
{
    int32_t Code = int32_t(GiftCodeResult::FAIL);
    std::optional<std::string> Data;  // only on success, and perhaps not then
};

// The form of a code that both sides sign and look up: players may type it in small letters and with blanks around.
std::string NormalizeGiftCode(std::string_view typed);

// Asks the game maker's web service about gift codes. Errors are answers, too; no request is repeated.
class GiftCodeService
{
public:
    explicit GiftCodeService(GiftCodeOption option) : _option(std::move(option)) {}

    Task<GiftCodeInbound> CheckGiftCode(GiftCodeOutbound outbound) const;
    Task<GiftCodeInbound> ClaimGiftCode(GiftCodeOutbound outbound) const;

private:
    static Task<GiftCodeInbound> MakeRequest(GiftCodeOption option, std::string route, GiftCodeOutbound outbound);

    GiftCodeOption _option;
};
