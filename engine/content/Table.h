#pragma once

#include "engine/base/Fields.h"
#include "engine/content/Notation.h"

// Tables are lists of records in the notation of all content, a row a line:
//
//     items:  buildingType  levelRequired  requiredResourceData   # the list and its columns
//             Pub           1              Wood:40
//             WoodCamp      3              (Wood:80, Food:40)      # - leaves a column as it is
//             GoldMine      5              Wood:120  note=new      # a rare column may stand in the row alone
//
// A list inside the rows has its header below theirs. Rows below a row belong to that one, rows below the inner header
// to every one:
//
//     items:  chunkId
//         zoneItems:  zoneId  zoneLevel
//         2_1
//             e1      4
//             e2      5
//
// Numbers can be worked out, as in a spreadsheet. [A formula] knows + - * / ^, round, round5, floor, ceil, min, max and
// choose(n, first, second, ..., all others); the columns of its own row and of those around it; "above", its column in
// the row before. Columns that begin with _ are only for formulas. A column=value behind the header fills that column
// in all rows:
//
//     let  enemyHp=[choose(level, 55, 110, 100*level - 48)]       # a name for a formula; works where level is known
//     use  formulas                                               # the names of formulas.txt beside this file
//     items:  _id   _hp  _drop
//             drops=[_drop]
//         levels:  level    hp
//             each level=1..70 _bonus=...                         # repeats what stands below it; lists go side by side
//                 [level]   [_hp * enemyHp]
//         2001  0.9  Food:2

// The lists of a table file with everything worked out. Mistakes go to `problems` as "path:line: what is wrong" and
// leave their cell empty. With `only`, just the outermost rows that begin with that word.
Json LoadTable(const std::string& path, std::vector<std::string>& problems, std::string_view only = {});

// The same from a text; `path` says where it came from.
Json ExpandTable(std::string_view text, const std::string& path, std::vector<std::string>& problems,
                 std::string_view only = {});

// As a table file again, without formulas and repetitions.
std::string PrintTable(const Json& lists);

// Fills what the table describes. Members that don't fit stay as constructed.
template<class T>
void ReadTable(const Json& lists, const std::string& path, T& table, std::vector<std::string>& problems);

// Reports with the lines of the rows.
class TableScope : public FieldScope
{
public:
    TableScope(const std::string& path, std::vector<std::string>& problems) : _path(path), _problems(problems) {}
    void Report(const std::string& problem) override;
    void ReportAt(int line, const std::string& problem) override;

private:
    void Add(std::string text);

    const std::string& _path;
    std::vector<std::string>& _problems;
};

template<class T>
void ReadTable(const Json& lists, const std::string& path, T& table, std::vector<std::string>& problems)
{
    TableScope scope(path, problems);
    ReadFields(lists, table, Fields::For::Content, &scope);
}
