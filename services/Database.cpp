#include "services/Database.h"

#include "engine/base/Files.h"

#include <sqlite3.h>

namespace
{
constexpr int PATIENCE = 2000;  // milliseconds to wait while another connection writes

struct DamagedFile : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

[[noreturn]] void Fail(sqlite3* database, int code)
{
    const char* path = database ? sqlite3_db_filename(database, "main") : nullptr;
    std::string reason = fmt::format("the services' file {}: {}", path ? path : "",
                                     database ? sqlite3_errmsg(database) : sqlite3_errstr(code));
    if (code == SQLITE_NOTADB || code == SQLITE_CORRUPT)
        throw DamagedFile(reason);
    throw std::runtime_error(reason);
}

bool IsSound(const std::string& path)
{
    try
    {
        return Database(path).Run("PRAGMA quick_check(1)").at(0).at(0) == "ok";
    }
    catch (const DamagedFile&)
    {
        return false;
    }
}
}

void Database::Close::operator()(sqlite3* database) const
{
    // The last one to close tidies up, but not in a folder that another computer has by now.
    if (!Files::HasDataFolder())
        sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    sqlite3_close(database);
}

Database::Database(const std::string& path)
{
    sqlite3* database = nullptr;
    int code = sqlite3_open(path.c_str(), &database);
    _database.reset(database);
    if (code != SQLITE_OK)
        Fail(database, code);
    sqlite3_busy_timeout(database, PATIENCE);
    // Committed changes must survive a power cut.
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = FULL");
}

std::shared_ptr<Database> Database::OpenSound(const std::string& path)
{
    if (!IsSound(path))
        if (std::string aside = Files::SetAside(path); !aside.empty())
        {
            Files::Rename(path + "-wal", aside + "-wal");  // holds the latest changes
            Files::Remove(path + "-shm");
            Log::Error("{} is damaged; it is kept as {}, and the services begin anew", path, aside);
        }
    return std::make_shared<Database>(path);
}

std::vector<Database::Row> Database::Run(const char* statement, std::initializer_list<std::string_view> values)
{
    if (sqlite3_get_autocommit(_database.get()) && !Files::HasDataFolder())
        throw std::runtime_error("another computer has the data folder");
    sqlite3_stmt* prepared = nullptr;
    if (int code = sqlite3_prepare_v2(_database.get(), statement, -1, &prepared, nullptr); code != SQLITE_OK)
        Fail(_database.get(), code);
    std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> owner(prepared, sqlite3_finalize);
    int place = 0;
    for (auto value : values)
        sqlite3_bind_text64(prepared, ++place, value.data() ? value.data() : "", value.size(), SQLITE_TRANSIENT,
                            SQLITE_UTF8);

    std::vector<Row> rows;
    int code;
    while ((code = sqlite3_step(prepared)) == SQLITE_ROW)
    {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(prepared); i++)
        {
            auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, i));
            row.emplace_back(text ? text : "", size_t(sqlite3_column_bytes(prepared, i)));
        }
    }
    if (code != SQLITE_DONE)
        Fail(_database.get(), code);
    return rows;
}

int Database::Changed() const
{
    return sqlite3_changes(_database.get());
}

void Database::Together::Commit()
{
    _database->Run("COMMIT");
    _database = nullptr;
}

// A full disk may already have ended the transaction: errors are ignored.
Database::Together::~Together()
{
    if (_database)
        sqlite3_exec(_database->_database.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}
