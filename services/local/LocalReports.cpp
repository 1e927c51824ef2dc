/*
 * Collects analytics events, crash log lines and attribution events in one table of a database.
 * The three services only turn their calls into a name and JSON details; the ReportBook they share
 * adds the time, queues the reports and writes them in batches. A batch is written when the
 * application is paused or saves for the last time, at each entry of the crash log, and when the
 * book is destroyed. Analytics and the crash log drop everything until their collection is
 * enabled.
 */
#include "services/local/LocalServices.h"

#include "engine/app/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Crypto.h"
#include "engine/base/Json.h"
#include "engine/base/Preferences.h"

#include <deque>

namespace
{
constexpr size_t MOST_WAITING = 2000;
constexpr const char* INSTALLATION = "installation_id";  // preference of this device

// Stores the game's reports. Most wait in memory until the game is paused or closed, so that frames need not wait for
// the disk. Old reports are dropped.
class ReportBook
{
public:
    explicit ReportBook(LocalServices::File file) : _file(std::move(file))
    {
        _file->Run("CREATE TABLE IF NOT EXISTS reports (number INTEGER PRIMARY KEY, time TEXT, service TEXT,"
                   " name TEXT, details TEXT)");
        _onLastSave = Application::LastSave().Add([this] { Write(); });
        _onPaused = Application::Paused().Add([this](bool) { Write(); });
    }
    // The database is still open here, so reports that came after the last save are stored too.
    ~ReportBook() { Write(); }

    void Add(const char* service, const std::string& name, const Json& details)
    {
        using namespace std::chrono;
        auto now = duration_cast<milliseconds>(Clock::Now().time_since_epoch()).count();
        // Broken UTF-8 is replaced, because dump would otherwise throw into the code that reports.
        _waiting.push_back(
            {std::to_string(now), service, name, details.dump(-1, ' ', false, Json::error_handler_t::replace)});
        // With 2000 reports waiting, the next one pushes out the oldest, so memory stays bounded
        // however long no write comes.
        if (_waiting.size() > MOST_WAITING)
            _waiting.pop_front();
    }

    // Errors are ignored: a lost report must not disturb the player.
    void Write()
    {
        // Empties the queue before writing, so a batch that fails is given up and not tried again.
        auto reports = std::exchange(_waiting, {});
        if (reports.empty())
            return;
        try
        {
            // One transaction for the whole batch: it needs a single commit instead of one for
            // each report.
            Database::Together together(*_file);
            for (auto& report : reports)
                _file->Run("INSERT INTO reports (time, service, name, details) VALUES (?, ?, ?, ?)",
                           {report[0], report[1], report[2], report[3]});
            // Keeps the newest 10000: if the highest number is 12345, those up to 2345 go. It runs
            // after the inserts, so the new reports count as well.
            _file->Run("DELETE FROM reports WHERE number <= (SELECT max(number) FROM reports) - 10000");
            together.Commit();
        }
        catch (const std::exception&)
        {
        }
    }

private:
    LocalServices::File _file;
    std::deque<std::array<std::string, 4>> _waiting;
    Listening _onLastSave, _onPaused;
};
using Book = std::shared_ptr<ReportBook>;

class LocalAnalytics : public Analytics
{
public:
    explicit LocalAnalytics(Book book) : _book(std::move(book)) {}

    void SetCollectionEnabled(bool enabled) override { _isEnabled = enabled; }
    void SetSessionTimeout(int32_t) override {}
    void SetUserId(const std::string&) override {}
    void SetUserProperty(const std::string& name, const std::string& value) override
    {
        // Compares with the value that was stored before: setting "level" to "3" twice notes one
        // change. A name that was never set counts as empty.
        if (std::exchange(_properties[name], value) != value)
            _changed[name] = value;
    }
    // An event also contains the properties that have changed since the last event.
    void LogEvent(const std::string& name, const Parameters& parameters) override
    {
        // Returns before _changed is emptied, so properties set while collection is off go out
        // with the first event after it is switched on.
        if (!_isEnabled)
            return;
        Json details = Json::object();
        // The lambda is generic, so a value enters the JSON with the type it has in the variant
        // and is not turned into text.
        for (auto& [parameter, value] : parameters)
            std::visit([&](auto& known) { details[parameter] = known; }, value);
        if (Json changed = std::exchange(_changed, Json::object()); !changed.empty())
            details["user"] = std::move(changed);
        _book->Add("analytics", name, details);
    }

private:
    Book _book;
    bool _isEnabled = false;
    std::map<std::string, std::string> _properties;
    Json _changed = Json::object();
};

class LocalCrashLog : public CrashLog
{
public:
    explicit LocalCrashLog(Book book) : _book(std::move(book)) {}

    void SetCollectionEnabled(bool enabled) override { _isEnabled = enabled; }
    void SetReportsUncaughtAsFatal(bool) override {}
    void SetUserId(const std::string&) override {}
    void Log(const std::string& line) override { Add("line", line); }
    void RecordException(const std::string& message) override { Add("exception", message); }

private:
    // Written at once, since the next thing may be the crash.
    void Add(const char* kind, const std::string& text)
    {
        if (!_isEnabled)
            return;
        _book->Add("crash log", kind, text);
        // Writes everything that waits in the shared book, so events logged before this line are
        // stored with it and keep their order.
        _book->Write();
    }

    Book _book;
    bool _isEnabled = false;
};

class LocalAttribution : public Attribution
{
public:
    explicit LocalAttribution(Book book) : _book(std::move(book)) {}

    void Start(const std::string&, const std::string&) override {}
    std::string InstallationId() override
    {
        // The id is made at the first call and then stays the same: 24 characters of the hash of
        // 32 random bytes. It is saved at once, so that a crash soon after does not lead to
        // another id at the next start.
        std::string id = Preferences::GetText(INSTALLATION);
        if (id.empty())
        {
            id = Crypto::Sha256(Crypto::RandomBytes(32)).substr(0, 24);
            Preferences::SetText(INSTALLATION, id);
            Preferences::Save();
        }
        return id;
    }
    void SetCustomerUserId(const std::string&) override {}
    void SetUninstallToken(const std::string&) override {}
    void TrackEvent(const std::string& name, const Values& values) override
    {
        Json details = Json::object();
        for (auto& [key, value] : values)
            details[key] = value;
        _book->Add("attribution", name, details);
    }

private:
    Book _book;
};
}

void LocalServices::MakeReports(OnlineServices& services, File file)
{
    // The three services own the book together. It is destroyed with the last of them and then
    // writes what still waits.
    auto book = std::make_shared<ReportBook>(std::move(file));
    services.analytics = std::make_unique<LocalAnalytics>(book);
    services.crashLog = std::make_unique<LocalCrashLog>(book);
    services.attribution = std::make_unique<LocalAttribution>(book);
}
