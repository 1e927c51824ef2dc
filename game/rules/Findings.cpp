#include "game/rules/Findings.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "game/config/TableFiles.h"

#include <algorithm>

namespace
{
constexpr size_t TOLD = 3;  // problems that are told for each rule in each file

// Whether a line of a table is the row of that name. Some rows have a running number before their name.
bool IsRowOf(std::string_view name, std::string_view line, bool isNumbered)
{
    line = Trim(line);
    if (isNumbered)
        line = Trim(line.substr(std::min(line.find(' '), line.size())));
    return line.substr(0, line.find(' ')) == name;
}

// The number of a row's line; 0 when there is no such row. "2_1 e5" means the row e5 below the row 2_1.
int LineOf(std::string_view row, std::string_view text, bool isNumbered = false)
{
    auto lines = Split(text, '\n'), names = Split(row, ' ');
    if (isNumbered)
        names.resize(1);
    auto from = lines.begin();
    int line = 0;
    for (auto name : names)
    {
        auto found = std::find_if(from, lines.end(), [&](auto& one) { return IsRowOf(name, one, isNumbered); });
        if (found == lines.end() && line)
            break;
        if (found == lines.end())
            continue;
        line = int(found - lines.begin()) + 1;
        from = found + 1;
    }
    return line || isNumbered ? line : LineOf(row, text, true);
}

std::string WithPlace(const std::string& problem)
{
    size_t colon = problem.find(": ");
    std::string path = TablePath(problem.substr(0, colon));
    auto text = colon == std::string::npos ? std::nullopt : Files::Read(path);
    if (!text)
        return problem;
    std::string what = problem.substr(colon + 2);
    int line = LineOf(std::string_view(what).substr(0, what.find(": ")), *text);
    return line ? fmt::format("{}:{}: {}", path, line, what) : fmt::format("{}: {}", path, what);
}
}

void Findings::Add(const char* rule, const std::string& problem)
{
    std::string text = WithPlace(problem);
    if (!_known.insert(text).second)
        return;
    auto& broken = _broken[{rule, problem.substr(0, problem.find(':'))}];
    if (++broken.times <= TOLD)
    {
        broken.last = _problems.size();
        broken.text = text;
        _problems.push_back(text);
    }
    else
        _problems[broken.last] = fmt::format("{} (and {} more of the kind)", broken.text, broken.times - TOLD);
}
