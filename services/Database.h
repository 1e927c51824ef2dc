#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A file of tables. Errors are std::runtime_error; they name no values.
class Database
{
public:
    using Row = std::vector<std::string>;

    explicit Database(const std::string& path);

    // Opens a file to be kept open. A damaged one is set aside, and a new one begins in its place.
    static std::shared_ptr<Database> OpenSound(const std::string& path);

    // From now on a power cut may take the last moments, which makes writing quicker.
    void MayForget() { Run("PRAGMA synchronous = NORMAL"); }

    // Each value takes the place of a ? in the statement.
    std::vector<Row> Run(const char* statement, std::initializer_list<std::string_view> values = {});
    int Changed() const;  // rows, by the last statement

    // Statements that run while it lives take effect together at Commit; without that, none does.
    class Together
    {
    public:
        explicit Together(Database& database) : _database(&database) { database.Run("BEGIN"); }
        ~Together();
        Together(const Together&) = delete;

        void Commit();

    private:
        Database* _database;  // none once it counts
    };

private:
    struct Close
    {
        void operator()(struct sqlite3* database) const;
    };
    std::unique_ptr<struct sqlite3, Close> _database;
};
