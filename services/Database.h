#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A file of tables. Errors are std::runtime_error and contain no values from the tables.
class Database
{
public:
    using Row = std::vector<std::string>;

    explicit Database(const std::string& path);

    // Opens a file that will stay open. A damaged file is renamed, and an empty one takes its place.
    static std::shared_ptr<Database> OpenSound(const std::string& path);

    // Makes writing quicker; in return, a power cut may lose the latest changes.
    void MayForget() { Run("PRAGMA synchronous = NORMAL"); }

    // Runs a statement; each value replaces a ? in it.
    std::vector<Row> Run(const char* statement, std::initializer_list<std::string_view> values = {});
    int Changed() const;  // rows, by the last statement

    // A transaction: the statements that run while it exists take effect together at Commit. Without Commit none does.
    class Together
    {
    public:
        explicit Together(Database& database) : _database(&database) { database.Run("BEGIN"); }
        ~Together();
        Together(const Together&) = delete;

        void Commit();

    private:
        Database* _database;  // null after Commit
    };

private:
    struct Close
    {
        void operator()(struct sqlite3* database) const;
    };
    std::unique_ptr<struct sqlite3, Close> _database;
};
