/*
 * Turns the text of a table into Json lists of rows in which formulas are replaced by their
 * results. Expander reads the file once from top to bottom: "let" and "use" collect formulas under
 * their names, and a header leads to rows. The cells of a row form a Names, linked outwards
 * through repetitions and outer rows to the names of the file, and a cell is worked out when first
 * asked for. A FormulaError costs one cell, which becomes null, while a ContentError ends the
 * table with an empty result.
 */
#include "engine/content/Table.h"

#include "engine/base/Files.h"
#include "engine/content/Formula.h"

#include <deque>

namespace
{
constexpr int MAX_DEPTH = 50;  // levels of names that use other names
constexpr int MAX_COUNT = 10000;
constexpr size_t MAX_WORK = 5'000'000;  // values in a table, with intermediate ones; bosses take 61,000

// Keeps 12 significant digits, so that 0.1 + 0.2 gives "0.3". Infinity and NaN become a
// FormulaError, which leaves the cell null.
std::string NumberText(double value)
{
    if (!std::isfinite(value))
        throw FormulaError("a formula has no result");
    return fmt::format("{:.12g}", value + 0.0);  // + 0.0 turns -0 into 0
}

// The names that a formula can use: the cells of its row, the counters of "each", or the names of the file.
struct Names
{
    struct Value
    {
        std::string name;
        const Json* raw;
        Json done;
        // Working marks a cell whose formula is running, so that Look passes over it instead of
        // starting it again. A cell that failed also ends as Done, with a null result.
        enum { Raw, Working, Done } state = Raw;
    };

    const Names* outer = nullptr;
    mutable std::deque<Value> values;
    bool isShared = false;  // the values are formulas, worked out anew wherever they are used
    const Json* above = nullptr;
    mutable std::string_view column;  // the column that is being worked out
};

class Expander
{
public:
    Expander(std::string path, std::vector<std::string>& problems, std::string_view only)
        : _path(std::move(path)), _problems(problems), _only(only)
    {
    }

    // Lists are worked out as they are met, so a "let" or "use" has to stand above the lists that
    // need it. If a name is defined twice, the first definition wins, because Look stops at the
    // first match.
    Json Run(std::string_view text)
    {
        Json lists = Json::object();
        Names file{.isShared = true};
        // A deque keeps its elements in place while Use appends more files, so this reference and
        // the pointers in the names stay valid.
        auto& lines = _files.emplace_back(ParseContent(text, _path));
        for (auto& line : lines)
        {
            _line = line.number;
            if (line.word == "let")
                Define(line, file);
            else if (line.word == "use")
                Use(line, file);
            else if (IsHeader(line) && HasColumns(line))
            {
                Json& rows = lists[ListName(line)];
                if (rows.is_null())
                    rows = Json::array();
                AddRows(line.children, line, file, rows, true);
            }
            else if (!IsHeader(line))
                Report("a list begins with its name and a colon");
        }
        return lists;
    }

private:
    // Reports a mistake in a repeated line only once.
    void Report(const std::string& what)
    {
        std::string problem = fmt::format("{}:{}: {}", _path, _line, what);
        if (std::find(_problems.begin(), _problems.end(), problem) == _problems.end())
            _problems.push_back(std::move(problem));
    }

    // Limits the table's size. Repetitions, and names that use other names twice, can double it again and again.
    void Count(const Json& made)
    {
        // A text weighs 1 plus a quarter of its length, so 40 characters count 11. The
        // ContentError passes the catch in AddRow, which takes a FormulaError, and so stops the
        // whole table instead of one cell.
        _work += made.is_string() ? 1 + made.get_ref<const std::string&>().size() / 4 : 1;
        if (_work > MAX_WORK)
            throw ContentError(fmt::format("{}:{}: the table grows too large", _path, _line));
        if (made.is_structured())
            for (auto& part : made)
                Count(part);
    }

    static bool IsHeader(const ContentLine& line) { return line.word.ends_with(':'); }
    static std::string ListName(const ContentLine& header) { return header.word.substr(0, header.word.size() - 1); }

    // Checks this header and those nested in it before a row is made, since AddRow uses the column
    // names as strings without asking. One bad inner header leaves out the whole list.
    bool HasColumns(const ContentLine& header)
    {
        _line = header.number;
        for (auto& column : header.values)
            if (!column.is_string())
                return Report("the name of a column expected, found " + column.dump()), false;
        return std::all_of(header.children.begin(), header.children.end(),
                           [&](auto& line) { return !IsHeader(line) || HasColumns(line); });
    }

    void Define(const ContentLine& line, Names& names)
    {
        for (auto& [name, value] : line.fields.items())
            names.values.push_back({name, &value, {}});
    }

    void Use(const ContentLine& line, Names& names)
    {
        // "use formulas" in "tables/items.txt" loads "tables/formulas.txt". Without a slash, npos
        // + 1 is 0 and the folder part is empty.
        std::string path = _path.substr(0, _path.rfind('/') + 1) + line.Value() + ".txt";
        for (auto& other : _files.emplace_back(LoadContent(path)))
            if (other.word == "let")
                Define(other, names);
    }

    void AddRows(const std::vector<ContentLine>& lines, const ContentLine& header, const Names& names, Json& rows,
                 bool outermost)
    {
        for (auto& line : lines)
        {
            // An inner header stands among the rows but is none. The filter compares the word as
            // written, before formulas, and lets "each" pass because a wanted row may stand below
            // it.
            if (IsHeader(line) || (outermost && !_only.empty() && line.word != _only && line.word != "each"))
                continue;
            _line = line.number;
            if (line.word == "each")
                Repeat(line, header, names, rows, outermost);
            else
                AddRow(line, header, names, rows);
        }
    }

    void AddRow(const ContentLine& line, const ContentLine& header, const Names& outer, Json& rows)
    {
        const ContentLine* inner = nullptr;
        for (auto& child : header.children)
            if (IsHeader(child))
                inner = &child;

        Names names{.outer = &outer, .above = rows.empty() ? nullptr : &rows.back()};
        Json first = line.word;
        size_t given = line.values.size() + !line.word.empty(), at = 0;
        if (given != header.values.size())
            Report(fmt::format("{} values for {} columns", given, header.values.size()));
        // In "Pub 1 Wood:40" column 0 takes the word, column 1 values[0] and column 2 values[1]. A
        // row that begins with a list has no word, so values[0] goes to column 0. A row of the
        // wrong length still fills the columns it reaches.
        for (size_t i = 0; i < std::min(given, header.values.size()); i++)
            names.values.push_back({header.values[i], i == 0 && !line.word.empty() ? &first : &line.values[at++], {}});
        // The row's own fields come before the header's, and a name already taken is skipped, so a
        // value in the row beats the default behind the header.
        for (auto* fields : {&line.fields, &header.fields})
            for (auto& [name, value] : fields->items())
                if (std::none_of(names.values.begin(), names.values.end(),
                                 [&](auto& known) { return known.name == name; }))
                    names.values.push_back({name, &value, {}});

        Json row = Json::object();
        row[std::string(ROW_PLACE)] = {line.number, header.number};
        for (auto& value : names.values)
            try
            {
                // A cell that an earlier cell used comes back from its stored result. If it failed
                // then, the report stands under the earlier cell's name and this one just turns
                // null.
                row[value.name] = Done(value, names);
            }
            catch (const FormulaError& mistake)
            {
                Report(value.name + ": " + mistake.what());
                row[value.name] = nullptr;
            }
        if (inner)
        {
            // The inner rows come after the cells of this row, which they reach through names.
            // Shared rows are worked out anew for each outer row: "[_hp * 100]" gives 90 below a
            // row with _hp 0.9 and 200 below one with _hp 2.
            Json below = Json::array();
            AddRows(inner->children, *inner, names, below, false);
            AddRows(line.children, *inner, names, below, false);
            row[ListName(*inner)] = std::move(below);
        }
        else if (!line.children.empty())
            Report("rows below a row need a header below the header");
        Count(row);
        rows.push_back(std::move(row));
    }

    void Repeat(const ContentLine& line, const ContentLine& header, const Names& outer, Json& rows, bool outermost)
    {
        // "each a=1..3 b=(x, y, z)" makes three passes, with 1 and x, 2 and y, 3 and z. Passes add
        // to the same list, so "above" in one pass can reach a row of the pass before.
        std::vector<std::pair<std::string, Json>> lists;
        for (auto& [name, value] : line.fields.items())
            lists.emplace_back(name, Range(value));
        for (auto& [name, list] : lists)
            if (list.size() != lists[0].second.size())
                return Report("the lists of an \"each\" are of different lengths");
        for (size_t i = 0; !lists.empty() && i < lists[0].second.size(); i++)
        {
            // Counts a pass even if it makes no row, so that nested repetitions of nothing also
            // end at MAX_WORK.
            Count(nullptr);
            Names names{.outer = &outer};
            for (auto& [name, list] : lists)
                names.values.push_back({name, &list[i], {}});
            AddRows(line.children, header, names, rows, outermost);
        }
    }

    // The numbers of a range like "1..70", as a list.
    Json Range(const Json& value)
    {
        if (value.is_array())
            return value;
        std::string text = value.is_string() ? value.get<std::string>() : "";
        size_t dots = text.find("..");
        auto first = ParseNumber<int>(std::string_view(text).substr(0, dots));
        auto last =
            dots == std::string::npos ? std::nullopt : ParseNumber<int>(std::string_view(text).substr(dots + 2));
        if (!first || !last || *first < 0 || *last < *first || *last > MAX_COUNT)
        {
            Report("a range like 1..70 or a list expected, found " + text);
            return Json::array();
        }
        Json range = Json::array();
        for (int i = *first; i <= *last; i++)
            range.push_back(std::to_string(i));
        return range;
    }

    const Json& Done(Names::Value& value, const Names& names)
    {
        if (value.state != Names::Value::Raw)
            return value.done;
        // Its destructor also runs when WorkOut throws. In "[b + above]", working out the cell b
        // sets the column to b, and it must go back before "above" is looked up.
        struct Turn
        {
            Names::Value& value;
            std::string_view &column, before = column;
            ~Turn()
            {
                value.state = Names::Value::Done;
                column = before;
            }
        } turn{value, names.column};
        value.state = Names::Value::Working;
        names.column = value.name;
        return value.done = WorkOut(*value.raw, names);
    }

    // The value with all its formulas replaced by their results.
    Json WorkOut(const Json& raw, const Names& names)
    {
        if (raw.is_array() || raw.is_object())
        {
            Json out = raw;
            for (auto& part : out)
                part = WorkOut(part, names);
            return out;
        }
        if (!raw.is_string())
            return raw;
        const std::string& text = raw.get_ref<const std::string&>();
        if (text == "-")
            return nullptr;
        // In "Wood:[10*2]" open is 5 and close is 10, so out becomes "Wood:" followed by "20". A
        // bracket that is never closed stays as plain text.
        std::string out;
        size_t at = 0;
        for (size_t open; (open = text.find('[', at)) != std::string::npos;)
        {
            size_t close = text.find(']', open);
            if (close == std::string::npos)
                break;
            std::string_view formula = Trim(std::string_view(text).substr(open + 1, close - open - 1));
            if (IsFormulaName(formula))
            {
                // A formula that is only a name stands for whatever the name holds, even a list.
                Json found = Find(formula, names);
                if (open == 0 && close + 1 == text.size())
                    return found;
                if (!found.is_string())
                    throw FormulaError(std::string(formula) + " is no plain value");
                out += text.substr(at, open - at) + found.get<std::string>();
            }
            else
                out += text.substr(at, open - at) + NumberText(WorkOutFormula(formula, [&](std::string_view name)
                                                                              { return NumberOf(name, names); }));
            at = close + 1;
        }
        return at == 0 ? raw : Json(out + text.substr(at));
    }

    // Works out a shared formula. A mistake in it is reported at the row that uses the formula, so the report also
    // names the formula.
    Json Shared(const Names::Value& value, const Names& user)
    {
        try
        {
            return WorkOut(*value.raw, user);
        }
        catch (const FormulaError& error)
        {
            // At depth 1 the cell itself names this formula. Mistakes from deeper down pass
            // unchanged, so the report carries one formula's name and not the whole chain.
            throw _depth > 1 ? error : FormulaError(fmt::format("[{}]: {}", value.name, error.what()));
        }
    }

    Json Look(std::string_view name, const Names& user)
    {
        if (name == "above")
        {
            if (!user.above || !user.above->contains(user.column))
                throw FormulaError("there is nothing above");
            return (*user.above)[std::string(user.column)];
        }
        // The search goes outwards and the nearest name wins. A shared formula looks names up from
        // the row that uses it, but a cell looks from the Names it stands in, so an outer cell
        // can't pick up a column of the inner row that asked for it.
        for (const Names* names = &user; names; names = names->outer)
            // A column that uses its own name means the column of that name in the row around it.
            for (auto& value : names->values)
                if (value.name == name && value.state != Names::Value::Working)
                    return names->isShared ? Shared(value, user) : Done(value, *names);
        throw FormulaError("nothing here is called \"" + std::string(name) + "\"");
    }

    Json Find(std::string_view name, const Names& user)
    {
        struct Deeper
        {
            int& depth;
            explicit Deeper(int& d) : depth(d) { depth++; }
            ~Deeper() { depth--; }
        } deeper(_depth);
        // Cells avoid circles through the Working state, but shared formulas keep no state: a=[b]
        // with b=[a] would never end and is stopped here at the 51st level.
        if (_depth > MAX_DEPTH)
            throw FormulaError("names use each other in a circle");
        Json found = Look(name, user);
        Count(found);
        return found;
    }

    double NumberOf(std::string_view name, const Names& user)
    {
        Json found = Find(name, user);
        auto* text = found.get_ptr<const std::string*>();
        auto value = text ? ParseNumber<double>(*text) : std::nullopt;
        if (!value)
            throw FormulaError(std::string(name) + " is no number");
        return *value;
    }

    std::string _path;
    std::vector<std::string>& _problems;
    std::string_view _only;
    std::deque<std::vector<ContentLine>> _files;  // names point into these
    int _line = 0;
    int _depth = 0;
    size_t _work = 0;
};
}

Json ExpandTable(std::string_view text, const std::string& path, std::vector<std::string>& problems,
                 std::string_view only)
{
    try
    {
        return Expander(path, problems, only).Run(text);
    }
    catch (const ContentError& error)
    {
        // Rows made so far are dropped: the caller gets an empty object and finds the reason in
        // problems.
        problems.push_back(error.what());
        return Json::object();
    }
}

Json LoadTable(const std::string& path, std::vector<std::string>& problems, std::string_view only)
{
    if (auto text = Files::Read(path))
        return ExpandTable(*text, path, problems, only);
    problems.push_back(path + ": the file can't be read");
    return Json::object();
}

void TableScope::Report(const std::string& problem)
{
    Add(_path + ": " + problem);
}
void TableScope::ReportAt(int line, const std::string& problem)
{
    Add(fmt::format("{}:{}: {}", _path, line, problem));
}

void TableScope::Add(std::string text)
{
    // A missing column would be reported again for every row.
    if (std::find(_problems.begin(), _problems.end(), text) == _problems.end())
        _problems.push_back(std::move(text));
}
