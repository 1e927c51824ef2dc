/*
 * Prints lists of rows as text: first the headers, each a step deeper, then the rows with their
 * inner rows below them. Printer goes over the data twice, because the width of a column is known
 * only after its last cell: Measure collects columns and widths by depth, then Line pads the cells
 * with them. Lists at the same depth share one header, named after the first one met.
 */
#include "engine/content/Table.h"

namespace
{
std::string ValueText(const Json& value)
{
    // Null prints as the "-" that Expander reads as null. Other single values must be strings,
    // since get_ref throws on a number. "Wood:40" stays bare, while a text with a blank or a comma
    // is quoted.
    if (value.is_null())
        return "-";
    if (!value.is_structured())
    {
        const std::string& text = value.get_ref<const std::string&>();
        bool plain = !text.empty() && text.find_first_of(" \t\n\"(){},") == std::string::npos;
        return plain ? text : value.dump();
    }
    std::string out;
    for (auto& [name, part] : value.items())
        out += (out.empty()        ? ""
                : value.is_array() ? ", "
                                   : " ") +
               (value.is_array() ? "" : name + "=") + ValueText(part);
    return value.is_array() ? "(" + out + ")" : "{" + out + "}";
}

bool IsRows(const Json& value)
{
    return value.is_array() && !value.empty() && value[0].is_object() && value[0].contains(ROW_PLACE);
}

// Prints a list with its columns aligned, and the lists inside it.
class Printer
{
public:
    Printer(const std::string& name, const Json& rows)
    {
        Measure(name, rows, 0);
        // Has to come after Measure, which finds the names of the inner lists, and before the
        // headers are printed.
        for (size_t depth = 1; depth < _levels.size(); depth++)
            _levels[depth - 1].Drop(_levels[depth].name);
        for (size_t depth = 0; depth < _levels.size(); depth++)
            Line(depth, _levels[depth].name + ":", _levels[depth].columns);
        Rows(rows, 1);
    }
    std::string out;

private:
    struct Level
    {
        std::string name;
        std::vector<std::string> columns;
        // Runs parallel to columns, index by index.
        std::vector<size_t> widths;

        // Removes the column of an inner list. Rows in which that list is empty make it look like a plain column.
        void Drop(const std::string& column)
        {
            auto found = std::find(columns.begin(), columns.end(), column);
            if (found == columns.end())
                return;
            // The width goes first, because found is no longer valid once columns has changed.
            widths.erase(widths.begin() + (found - columns.begin()));
            columns.erase(found);
        }
    };

    void Measure(const std::string& name, const Json& rows, size_t depth)
    {
        if (depth == _levels.size())
            _levels.push_back({name});
        for (auto& row : rows)
            for (auto& [column, value] : row.items())
            {
                if (column == ROW_PLACE)
                    continue;
                if (IsRows(value))
                {
                    Measure(column, value, depth + 1);
                    continue;
                }
                // Fetched anew for each cell, since the Measure call above can add a level and
                // move the others in memory.
                auto& level = _levels[depth];
                size_t i =
                    size_t(std::find(level.columns.begin(), level.columns.end(), column) - level.columns.begin());
                if (i == level.columns.size())
                {
                    level.columns.push_back(column);
                    level.widths.push_back(column.size());
                }
                level.widths[i] = std::max(level.widths[i], ValueText(value).size());
            }
    }

    void Rows(const Json& rows, size_t depth)
    {
        auto& level = _levels[depth - 1];
        for (auto& row : rows)
        {
            std::vector<std::string> cells;
            // A column that this row lacks gives null and prints as "-", so the later cells keep
            // their places.
            for (auto& column : level.columns)
                cells.push_back(ValueText(row.value(column, Json())));
            Line(depth, "", cells);
            for (auto& value : row)
                if (IsRows(value))
                    Rows(value, depth + 1);
        }
    }

    void Line(size_t depth, const std::string& word, const std::vector<std::string>& cells)
    {
        std::string line(depth * 4, ' ');
        line += word;
        // A header stands at the depth of its level and its rows one step deeper, so rows take
        // their widths from depth - 1.
        auto& widths = _levels[word.empty() ? depth - 1 : depth].widths;
        for (size_t i = 0; i < cells.size(); i++)
            line += fmt::format("{}{:<{}}", i || !word.empty() ? "  " : "", cells[i], widths[i]);
        out += line.substr(0, line.find_last_not_of(' ') + 1) + "\n";
    }

    std::vector<Level> _levels;
};
}

std::string PrintTable(const Json& lists)
{
    std::string out;
    for (auto& [name, rows] : lists.items())
        out += Printer(name, rows).out + "\n";
    return out;
}
