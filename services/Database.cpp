#include "services/Database.h"

#include "engine/base/Files.h"

#include <sqlite3.h>

namespace
{
constexpr int PATIENCE = 2000;  // milliseconds for another one who writes

[[noreturn]] void Fail(sqlite3* database, int code)
{
    const char* path = database ? sqlite3_db_filename(database, "main") : nullptr;
    throw std::runtime_error(fmt::format("the services' file {}: {}", path ? path : "",
                                         database ? sqlite3_errmsg(database) : sqlite3_errstr(code)));
}
}

void Database::Close::operator()(sqlite3* database) const
{
    sqlite3_close(database);
}

Database::Database(const std::string& path)
{
    // A power cut may take the last moments, never the file.
    auto open = [&]
    {
        sqlite3* database = nullptr;
        int code = sqlite3_open(path.c_str(), &database);
        _database.reset(database);
        if (code != SQLITE_OK)
            return code;
        sqlite3_busy_timeout(database, PATIENCE);
        return sqlite3_exec(database, "PRAGMA journal_mode = WAL", nullptr, nullptr, nullptr);
    };
    int code = open();
    if (code == SQLITE_NOTADB)  // it would never be one again
    {
        _database.reset();
        Log::Error("{} is damaged; it is kept as {}.broken, and the services begin anew", path, path);
        Files::Rename(path, path + ".broken");
        for (const char* part : {"-wal", "-shm"})
            Files::Remove(path + part);
        code = open();
    }
    if (code != SQLITE_OK)
        Fail(_database.get(), code);
    Run("PRAGMA synchronous = NORMAL");
}

std::vector<Database::Row> Database::Run(const char* statement, std::initializer_list<std::string_view> values)
{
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
