#include "services/GiftCodeService.h"

#include "engine/base/Clock.h"
#include "engine/base/Crypto.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/net/Http.h"

#include <chrono>

namespace
{
// Only the body of the answer counts, not its HTTP status. An answer without a proper body counts as FAIL.
GiftCodeInbound Read(const std::string& body)
{
    GiftCodeInbound inbound;
    Json answer = ParseJson(body);
    if (!answer.is_object() || !answer.contains("code") || !answer["code"].is_number_integer())
        return inbound;
    int32_t code = answer["code"].get<int32_t>();
    if (code == 0 && answer.contains("data") && !answer["data"].is_null())
    {
        if (!answer["data"].is_string())
            return inbound;
        inbound.Data = answer["data"].get<std::string>();
    }
    inbound.Code = code;
    return inbound;
}
}

std::string NormalizeGiftCode(std::string_view typed)
{
    std::string code(Trim(typed));
    for (char& c : code)
        if (c >= 'a' && c <= 'z')
            c = char(c - 'a' + 'A');
    return code;
}

GiftCodeOutbound::GiftCodeOutbound(AuthProvider provider, std::string token, std::string code)
    : Provider(provider), Token(std::move(token)), Code(std::move(code))
{
    static int64_t last = 0;
    last = std::max(int64_t(std::chrono::system_clock::to_time_t(Clock::Now())), last + 1);
    CreateTime = last;
}

std::string GiftCodeOutbound::CreateHash(const std::string& secret, int32_t gameId) const
{
    return Crypto::Sha256(
        fmt::format("{}{}{}{}{}{}", int32_t(Provider), Token, NormalizeGiftCode(Code), gameId, CreateTime, secret));
}

Task<GiftCodeInbound> GiftCodeService::CheckGiftCode(GiftCodeOutbound outbound) const
{
    return MakeRequest(_option, "giftcode/check", std::move(outbound));
}

Task<GiftCodeInbound> GiftCodeService::ClaimGiftCode(GiftCodeOutbound outbound) const
{
    return MakeRequest(_option, "giftcode/claim", std::move(outbound));
}

Task<GiftCodeInbound> GiftCodeService::MakeRequest(GiftCodeOption option, std::string route, GiftCodeOutbound outbound)
{
    if (outbound.Token.empty() || outbound.Code.empty())
        co_return GiftCodeInbound{int32_t(GiftCodeResult::INVALID_INPUT_DATA)};
    Http::Options options;
    options.headers = {fmt::format("api_version: {}", option.ApiVersion)};
    auto answer = co_await Http::PostForm(fmt::format("http://{}:{}/{}", option.Host, option.Port, route),
                                          {{"auth_provider", std::to_string(int32_t(outbound.Provider))},
                                           {"auth_token", outbound.Token},
                                           {"code", outbound.Code},
                                           {"game_id", std::to_string(option.GameId)},
                                           {"create_time", std::to_string(outbound.CreateTime)},
                                           {"hash", outbound.CreateHash(option.SecretKey, option.GameId)}},
                                          std::move(options));
    if (answer.outcome != HttpAnswer::Outcome::Done)
        co_return GiftCodeInbound{};
    co_return Read(answer.body);
}
