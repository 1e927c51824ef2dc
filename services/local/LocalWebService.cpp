/*
 * Answers HTTP requests on the loopback address with JSON. The library's own thread calls Handle
 * several times for a request: a Request object gathers the body between the calls, AnswerTo picks
 * the answer by method and path, and Forget deletes the object at the end. The answers and access
 * data are loaded once and stay constant, so that thread reads them without a lock. What must
 * outlast a request, namely which gift codes are used, lies in the database file.
 */
#include "services/local/LocalWebService.h"

#include "engine/base/Clock.h"
#include "engine/base/Crypto.h"
#include "engine/base/Json.h"
#include "services/Database.h"
#include "services/GiftCodeService.h"
#include "services/local/LocalAnswers.h"

#include <arpa/inet.h>
#include <microhttpd.h>

#include <chrono>

using namespace std::chrono;

namespace
{
constexpr size_t MOST_BYTES = 1 << 16;  // the most that a request's body may have; its headers have the same limit
constexpr unsigned PATIENCE = 5;        // seconds after which a silent client is disconnected

std::string PayloadOf(const LocalAnswers::GiftCode& gift)
{
    Json items = Json::array();
    for (auto& item : gift.items)
        items.push_back({{"resource_type", item.type}, {"resource_id", item.id}, {"resource_number", item.number}});
    // Returned as text, which AnswerGiftCode puts into its own JSON as a string, so a client has
    // to parse twice.
    return Json{{"items", items}, {"debug", gift.debug}}.dump();
}

// A client's request: its headers, and the fields of a form if it has one.
class Request
{
public:
    // The library keeps this pointer and hands it back to Add, so a Request must stay at its
    // address; hence it can't be copied.
    explicit Request(MHD_Connection* connection)
        : _connection(connection), _form(MHD_create_post_processor(connection, 1024, &Request::Add, this))
    {
    }
    ~Request()
    {
        if (_form)
            MHD_destroy_post_processor(_form);
    }
    Request(const Request&) = delete;

    // Takes a piece of the body; false when the body is too large.
    bool Take(const char* data, size_t size)
    {
        // Counts the body even if it is no form. Pieces of 40000 and 30000 bytes make 70000, more
        // than the 65536 allowed, so the second is refused.
        _size += size;
        return _size <= MOST_BYTES && (!_form || MHD_post_process(_form, data, size) == MHD_YES);
    }

    std::string Header(const char* name) const
    {
        // A missing header reads as empty text, just as a missing field does, so the checks below
        // refuse it like a wrong one.
        const char* value = MHD_lookup_connection_value(_connection, MHD_HEADER_KIND, name);
        return value ? value : "";
    }
    std::string Field(const std::string& name) const
    {
        auto found = _fields.find(name);
        return found == _fields.end() ? "" : found->second;
    }

private:
    static MHD_Result Add(void* request, MHD_ValueKind, const char* name, const char*, const char*, const char*,
                          const char* data, uint64_t, size_t size)
    {
        static_cast<Request*>(request)->_fields[name].append(data, size);  // long values come in pieces
        return MHD_YES;
    }

    MHD_Connection* _connection;
    MHD_PostProcessor* _form;  // none when the body holds no form
    std::map<std::string, std::string> _fields;
    size_t _size = 0;
};
}

bool LocalWebService::servesTesters = FOR_TESTERS;

struct LocalWebService::Server
{
    struct Answer
    {
        Json body;
        unsigned status = MHD_HTTP_OK;
    };

    MHD_Daemon* daemon = nullptr;
    const std::string dataFile;
    const LocalAnswers answers = LocalAnswers::Load();
    // Copied out of answers, so it must be declared after it: members are initialized in the order
    // of their declaration.
    const LocalAnswers::Access access = answers.access.empty() ? LocalAnswers::Access{} : answers.access.front();

    explicit Server(std::string file) : dataFile(std::move(file))
    {
        // The port is left at 0, which lets the system choose a free one.
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        // Started last, when all members are ready, because the new thread may call Handle with
        // this object at once. The result is null if it can't start.
        daemon = MHD_start_daemon(MHD_USE_AUTO_INTERNAL_THREAD, 0, nullptr, nullptr, &Server::Handle, this,
                                  MHD_OPTION_SOCK_ADDR, &address, MHD_OPTION_CONNECTION_TIMEOUT, PATIENCE,
                                  MHD_OPTION_CONNECTION_MEMORY_LIMIT, MOST_BYTES, MHD_OPTION_NOTIFY_COMPLETED,
                                  &Server::Forget, nullptr, MHD_OPTION_END);
    }
    ~Server()
    {
        // Waits for the thread to end, so no request can still read the members when they are
        // destroyed.
        if (daemon)
            MHD_stop_daemon(daemon);
    }

    // The library calls this first with a request's headers, then with each piece of its body, then for the answer.
    static MHD_Result Handle(void* server, MHD_Connection* connection, const char* url, const char* method, const char*,
                             const char* data, size_t* size, void** request)
    {
        // The pointer is null at the first call of a request. What is stored here comes back at
        // the later calls and finally in Forget.
        if (!*request)
        {
            *request = new Request(connection);
            return MHD_YES;
        }
        auto& asked = *static_cast<Request*>(*request);
        // Setting the size to 0 tells the library that the whole piece was taken. MHD_NO closes
        // the connection without an answer.
        if (*size > 0)
            return asked.Take(data, std::exchange(*size, 0)) ? MHD_YES : MHD_NO;

        Answer answer = static_cast<Server*>(server)->AnswerTo(std::string(method) + " " + url, asked);
        std::string body = answer.body.dump();
        // Must copy, because the response is sent after this function has returned and its body is
        // gone.
        auto* response = MHD_create_response_from_buffer(body.size(), body.data(), MHD_RESPMEM_MUST_COPY);
        MHD_add_response_header(response, "Content-Type", "application/json");
        auto queued = MHD_queue_response(connection, answer.status, response);
        // Gives up only this function's hold on the response; the queue has its own.
        MHD_destroy_response(response);
        return queued;
    }
    static void Forget(void*, MHD_Connection*, void** request, MHD_RequestTerminationCode)
    {
        delete static_cast<Request*>(*request);
    }

    Answer AnswerTo(std::string_view route, const Request& request) const
    {
        if (route == "GET /location/get")
            return TellTime(request);
        if (route == "POST /giftcode/check" || route == "POST /giftcode/claim")
            return AnswerGiftCode(request, route.ends_with("claim"));
        return {Json::object(), MHD_HTTP_NOT_FOUND};
    }

    Answer TellTime(const Request& request) const
    {
        // A missing or unreadable number counts as 0; the hash must then fit 0.
        int64_t created = ParseNumber<int64_t>(request.Header("created_time")).value_or(0);
        auto code = GiftCodeResult::SUCCESS;
        if (request.Header("api_version") != std::to_string(access.apiVersion))
            code = GiftCodeResult::INVALID_API_VERSION;
        else if (request.Header("hash") !=
                 Crypto::Sha256(std::to_string(uint64_t(created) + uint64_t(access.apiVersion)) + access.secretKey))
            code = GiftCodeResult::INVALID_INBOUND_HASH;
        if (code != GiftCodeResult::SUCCESS)
            return {{{"code", int32_t(code)}}, MHD_HTTP_FORBIDDEN};
        auto now = duration_cast<milliseconds>(Clock::Now().time_since_epoch()).count();
        return {{{"code", int32_t(code)}, {"7", now}}};
    }

    // Refusals also go out with the HTTP status OK; only the code in the body tells them apart. If
    // Redeem throws, for instance in the database, the code is still SERVER_ERROR and the payload
    // empty.
    Answer AnswerGiftCode(const Request& request, bool claims) const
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
        return {{{"code", int32_t(code)}, {"data", payload}}};
    }

    // Decides on a gift code for both checking and claiming. A check goes through the same inserts
    // to learn the outcome, but only a claim reaches Commit and gets a payload. The database is
    // opened only after all checks that need none.
    GiftCodeResult Redeem(const Request& request, bool claims, std::string& payload) const
    {
        std::string token = request.Field("auth_token"), code = NormalizeGiftCode(request.Field("code"));
        std::string hash = request.Field("hash");
        if (request.Header("api_version") != std::to_string(access.apiVersion))
            return GiftCodeResult::INVALID_API_VERSION;
        if (request.Field("game_id") != std::to_string(access.gameId))
            return GiftCodeResult::GAME_NOT_FOUND;
        // Hashes the code as NormalizeGiftCode returns it, not as it was typed, so the client must
        // hash the normalized form too.
        if (hash != Crypto::Sha256(request.Field("auth_provider") + token + code + request.Field("game_id") +
                                   request.Field("create_time") + access.secretKey))
            return GiftCodeResult::INVALID_INBOUND_HASH;
        if (token.empty())
            return GiftCodeResult::AUTH_TOKEN_INVALID;

        // Without servesTesters, a testers' code gets the same answer as one that does not exist.
        auto gift = std::find_if(answers.giftCodes.begin(), answers.giftCodes.end(),
                                 [&](auto& one) { return one.code == code && (servesTesters || one.debug == 0); });
        if (gift == answers.giftCodes.end())
            return GiftCodeResult::GIFT_CODE_NOT_FOUND;

        Database file(dataFile);
        file.Run("CREATE TABLE IF NOT EXISTS used_gift_codes (code TEXT, player TEXT, PRIMARY KEY (code, player))");
        file.Run("CREATE TABLE IF NOT EXISTS gift_code_claims (hash TEXT PRIMARY KEY)");
        Database::Together together(file);
        // A first claim adds its hash and then its code and player: success. The same request
        // again finds its hash, skips the checks for expiry and use, and succeeds with the same
        // payload. A request with another create_time has a new hash but finds the code used by
        // this player, and is refused.
        file.Run("INSERT OR IGNORE INTO gift_code_claims VALUES (?)", {hash});
        bool isNew = file.Changed() > 0;  // a claim in the same words comes again when the first answer got lost
        // The day in until still counts: the code expires when the next day begins.
        if (isNew && gift->until && *gift->until < floor<days>(Clock::Now()))
            return GiftCodeResult::GIFT_CODE_IS_EXPIRED;
        file.Run("INSERT OR IGNORE INTO used_gift_codes VALUES (?, ?)", {code, token});
        // Changed() now speaks of the insert just above, so isNew had to be kept from the one
        // before.
        if (isNew && file.Changed() == 0 && gift->debug == 0)  // testers' codes can be claimed again at each start
            return GiftCodeResult::GIFT_CODE_IS_ALREADY_USED;
        if (claims)
        {
            // Commits before the payload is filled, so a claim that could not be stored hands out
            // nothing.
            together.Commit();
            payload = PayloadOf(*gift);
        }
        return GiftCodeResult::SUCCESS;
    }
};

LocalWebService::LocalWebService(std::string dataFile) : _server(std::make_unique<Server>(std::move(dataFile)))
{
    // The system chose the port, so the daemon has to be asked which one it is.
    if (auto* info = _server->daemon ? MHD_get_daemon_info(_server->daemon, MHD_DAEMON_INFO_BIND_PORT) : nullptr)
        _port = info->port;
    else
        Log::Warning("the game's own web service can't listen");
}

// Defined here because the unique_ptr needs the complete Server to delete it.
LocalWebService::~LocalWebService() = default;
