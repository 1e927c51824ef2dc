#include "services/local/LocalWebService.h"

#include "engine/base/Crypto.h"
#include "engine/base/Json.h"
#include "services/Database.h"
#include "services/GiftCodeService.h"
#include "services/local/LocalAnswers.h"

#include <httplib.h>

#include <charconv>
#include <chrono>
#include <thread>

using namespace std::chrono;

namespace
{
std::string Today()
{
    year_month_day date(floor<days>(system_clock::now()));
    return fmt::format("{:04}-{:02}-{:02}", int(date.year()), unsigned(date.month()), unsigned(date.day()));
}

std::string PayloadOf(const LocalAnswers::GiftCode& gift)
{
    Json items = Json::array();
    for (auto& item : gift.items)
        items.push_back({{"resource_type", item.type}, {"resource_id", item.id}, {"resource_number", item.number}});
    return Json{{"items", items}, {"debug", gift.debug}}.dump();
}
}

struct LocalWebService::Server
{
    httplib::Server http;
    std::thread thread;
    const std::string dataFile;
    const LocalAnswers answers = LocalAnswers::Load();
    const LocalAnswers::Access access = answers.access.empty() ? LocalAnswers::Access{} : answers.access.front();

    explicit Server(std::string file) : dataFile(std::move(file)) {}

    void TellTime(const httplib::Request& request, httplib::Response& response) const
    {
        int64_t created = 0;
        std::string text = request.get_header_value("created_time");
        std::from_chars(text.data(), text.data() + text.size(), created);
        auto code = GiftCodeResult::SUCCESS;
        if (request.get_header_value("api_version") != std::to_string(access.apiVersion))
            code = GiftCodeResult::INVALID_API_VERSION;
        else if (request.get_header_value("hash") !=
                 Crypto::Sha256(std::to_string(created + access.apiVersion) + access.secretKey))
            code = GiftCodeResult::INVALID_INBOUND_HASH;

        Json answer{{"code", int32_t(code)}};
        if (code == GiftCodeResult::SUCCESS)
            answer["7"] = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
        else
            response.status = 403;
        response.set_content(answer.dump(), "application/json");
    }

    void AnswerGiftCode(const httplib::Request& request, httplib::Response& response, bool claims) const
    {
        std::string payload;
        GiftCodeResult code = GiftCodeResult::SERVER_ERROR;
        try
        {
            code = Redeem(request, claims, payload);
        }
        catch (const std::exception&)
        {
        }
        response.set_content(Json{{"code", int32_t(code)}, {"data", payload}}.dump(), "application/json");
    }

    GiftCodeResult Redeem(const httplib::Request& request, bool claims, std::string& payload) const
    {
        auto field = [&](const char* name) { return request.get_param_value(name); };
        std::string token = field("auth_token"), code = NormalizeGiftCode(field("code"));
        if (request.get_header_value("api_version") != std::to_string(access.apiVersion))
            return GiftCodeResult::INVALID_API_VERSION;
        if (field("game_id") != std::to_string(access.gameId))
            return GiftCodeResult::GAME_NOT_FOUND;
        if (field("hash") != Crypto::Sha256(field("auth_provider") + token + code + field("game_id") +
                                            field("create_time") + access.secretKey))
            return GiftCodeResult::INVALID_INBOUND_HASH;
        if (token.empty())
            return GiftCodeResult::AUTH_TOKEN_INVALID;

        auto gift = std::find_if(answers.giftCodes.begin(), answers.giftCodes.end(),
                                 [&](auto& one) { return one.code == code; });
        if (gift == answers.giftCodes.end())
            return GiftCodeResult::GIFT_CODE_NOT_FOUND;
        if (!gift->until.empty() && gift->until < Today())
            return GiftCodeResult::GIFT_CODE_IS_EXPIRED;

        Database file(dataFile);
        file.Run("CREATE TABLE IF NOT EXISTS used_gift_codes (code TEXT, player TEXT, PRIMARY KEY (code, player))");
        if (claims)
            file.Run("INSERT OR IGNORE INTO used_gift_codes VALUES (?, ?)", {code, token});
        bool isFirstUse =
            claims ? file.Changed() > 0
                   : file.Run("SELECT code FROM used_gift_codes WHERE code = ? AND player = ?", {code, token}).empty();
        if (!isFirstUse)
            return GiftCodeResult::GIFT_CODE_IS_ALREADY_USED;
        if (claims)
            payload = PayloadOf(*gift);
        return GiftCodeResult::SUCCESS;
    }
};

LocalWebService::LocalWebService(std::string dataFile) : _server(std::make_unique<Server>(std::move(dataFile)))
{
    Server& server = *_server;
    server.http.new_task_queue = [] { return new httplib::ThreadPool(2); };
    server.http.set_payload_max_length(1 << 16);
    server.http.Get("/location/get", [&](auto& request, auto& response) { server.TellTime(request, response); });
    server.http.Post("/giftcode/check",
                     [&](auto& request, auto& response) { server.AnswerGiftCode(request, response, false); });
    server.http.Post("/giftcode/claim",
                     [&](auto& request, auto& response) { server.AnswerGiftCode(request, response, true); });
    _port = server.http.bind_to_any_port("127.0.0.1");
    if (_port <= 0)
    {
        Log::Warning("the game's own web service can't listen");
        return;
    }
    server.thread = std::thread([&server] { server.http.listen_after_bind(); });
    for (int i = 0; i < 1000 && !server.http.is_running(); i++)  // before that it can't be stopped
        std::this_thread::sleep_for(milliseconds(1));
}

LocalWebService::~LocalWebService()
{
    if (!_server->thread.joinable())
        return;
    _server->http.stop();
    _server->thread.join();
}
