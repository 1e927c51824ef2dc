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

    // Each value takes the place of a ? in the statement.
    std::vector<Row> Run(const char* statement, std::initializer_list<std::string_view> values = {});
    int Changed() const;  // rows, by the last statement

private:
    struct Close
    {
        void operator()(struct sqlite3* database) const;
    };
    std::unique_ptr<struct sqlite3, Close> _database;
};
