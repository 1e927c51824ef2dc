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
// For a list inside the rows, the inner header stands below the outer one. Inner rows below an outer row belong to that
// row, and inner rows directly below the inner header belong to every outer row:
//
//     items:  chunkId
//         zoneItems:  zoneId  zoneLevel
//         2_1
//             e1      4
//             e2      5
//
// Numbers can be worked out, as in a spreadsheet. [A formula] knows + - * / ^, round, round5, floor, ceil, min, max and
// choose(n, first, second, ..., all others). It can use the columns of its own row and of the rows around it, and
// "above", the value of its column in the row before. Columns that begin with _ are only for formulas. A column=value
// behind the header fills that column in all rows:
//
//     let  enemyHp=[choose(level, 55, 110, 100*level - 48)]       # a name for a formula; works where level is known
//     use  formulas                                               # the names of formulas.txt beside this file
//     items:  _id   _hp  _drop
//             drops=[_drop]
//         levels:  level    hp
//             each level=1..70 _bonus=...                         # repeats what stands below it; lists go side by side
//                 [level]   [_hp * enemyHp]
//         2001  0.9  Food:2

// The lists of a table file, with all formulas worked out. Mistakes go to `problems` as "path:line: what is wrong" and
// leave their cell empty. `only` limits the result to the outermost rows that begin with that word.
Json LoadTable(const std::string& path, std::vector<std::string>& problems, std::string_view only = {});

// As LoadTable, from a text. `path` is the file that problems name.
Json ExpandTable(std::string_view text, const std::string& path, std::vector<std::string>& problems,
                 std::string_view only = {});

// The text of a table file with these lists, without formulas and repetitions.
std::string PrintTable(const Json& lists);

// Fills `table` from the lists. Members that don't fit stay as constructed.
template<class T>
void ReadTable(const Json& lists, const std::string& path, T& table, std::vector<std::string>& problems);

// Reports problems with the line of their row.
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
