#include "engine/content/Table.h"

#include "engine/base/Files.h"

#include <charconv>
#include <deque>

namespace
{
constexpr int MAX_DEPTH = 50;  // of names that use names
constexpr int MAX_COUNT = 10000;
constexpr size_t MAX_WORK = 5'000'000;  // values in a table, with those that were only on the way; bosses take 61,000
constexpr size_t MAX_FORMULA = 1000;    // characters

struct Mistake : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

bool IsNameStart(char c)
{
    return std::isalpha(uint8_t(c)) || c == '_';
}
bool IsNameCharacter(char c)
{
    return std::isalnum(uint8_t(c)) || c == '_';
}
bool IsName(std::string_view text)
{
    return !text.empty() && IsNameStart(text[0]) && std::all_of(text.begin(), text.end(), IsNameCharacter);
}

std::string NumberText(double value)
{
    if (!std::isfinite(value))
        throw Mistake("a formula has no result");
    return fmt::format("{:.12g}", value + 0.0);  // + 0.0 turns -0 into 0
}

// The names a formula can use: the cells of a row, what "each" counts, the file's own.
struct Names
{
    struct Value
    {
        std::string name;
        const Json* raw;
        Json done;
        enum { Raw, Working, Done } state = Raw;
    };

    const Names* outer = nullptr;
    mutable std::deque<Value> values;
    bool isShared = false;  // formulas that are worked out where they are used
    const Json* above = nullptr;
    mutable std::string_view column;  // the one being worked out
};

class Expander
{
public:
    Expander(std::string path, std::vector<std::string>& problems, std::string_view only)
        : _path(std::move(path)), _problems(problems), _only(only)
    {
    }

    Json Run(std::string_view text)
    {
        Json lists = Json::object();
        Names file{.isShared = true};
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
    // A mistake in a repeated line is one.
    void Report(const std::string& what)
    {
        std::string problem = fmt::format("{}:{}: {}", _path, _line, what);
        if (std::find(_problems.begin(), _problems.end(), problem) == _problems.end())
            _problems.push_back(std::move(problem));
    }

    // Repetitions, and names that use others twice, can double the table again and again.
    void Count(const Json& made)
    {
        _work += made.is_string() ? 1 + made.get_ref<const std::string&>().size() / 4 : 1;
        if (_work > MAX_WORK)
            throw ContentError(fmt::format("{}:{}: the table grows too large", _path, _line));
        if (made.is_structured())
            for (auto& part : made)
                Count(part);
    }

    static bool IsHeader(const ContentLine& line) { return line.word.ends_with(':'); }
    static std::string ListName(const ContentLine& header) { return header.word.substr(0, header.word.size() - 1); }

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
        for (size_t i = 0; i < std::min(given, header.values.size()); i++)
            names.values.push_back({header.values[i], i == 0 && !line.word.empty() ? &first : &line.values[at++], {}});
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
                row[value.name] = Done(value, names);
            }
            catch (const Mistake& mistake)
            {
                Report(value.name + ": " + mistake.what());
                row[value.name] = nullptr;
            }
        if (inner)
        {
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
        std::vector<std::pair<std::string, Json>> lists;
        for (auto& [name, value] : line.fields.items())
            lists.emplace_back(name, Range(value));
        for (auto& [name, list] : lists)
            if (list.size() != lists[0].second.size())
                return Report("the lists of an \"each\" are of different lengths");
        for (size_t i = 0; !lists.empty() && i < lists[0].second.size(); i++)
        {
            Count(nullptr);
            Names names{.outer = &outer};
            for (auto& [name, list] : lists)
                names.values.push_back({name, &list[i], {}});
            AddRows(line.children, header, names, rows, outermost);
        }
    }

    // "1..70" as a list.
    Json Range(const Json& value)
    {
        if (value.is_array())
            return value;
        std::string text = value.is_string() ? value.get<std::string>() : "";
        size_t dots = text.find("..");
        int first = 0, last = 0;
        const char *begin = text.data(), *end = begin + text.size();
        if (dots == std::string::npos || std::from_chars(begin, begin + dots, first).ptr != begin + dots ||
            std::from_chars(begin + dots + 2, end, last).ptr != end || first < 0 || last > MAX_COUNT)
        {
            Report("a range like 1..70 or a list expected, found " + text);
            return Json::array();
        }
        Json range = Json::array();
        for (int i = first; i <= last; i++)
            range.push_back(std::to_string(i));
        return range;
    }

    const Json& Done(Names::Value& value, const Names& names)
    {
        if (value.state != Names::Value::Raw)
            return value.done;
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

    // With all formulas replaced by their results.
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
        std::string out;
        size_t at = 0;
        for (size_t open; (open = text.find('[', at)) != std::string::npos;)
        {
            size_t close = text.find(']', open);
            if (close == std::string::npos)
                break;
            std::string_view formula = Trim(std::string_view(text).substr(open + 1, close - open - 1));
            if (IsName(formula))
            {
                // A name alone stands for whatever it holds, also a list.
                Json found = Find(formula, names);
                if (open == 0 && close + 1 == text.size())
                    return found;
                if (!found.is_string())
                    throw Mistake(std::string(formula) + " is no plain value");
                out += text.substr(at, open - at) + found.get<std::string>();
            }
            else
                out += text.substr(at, open - at) + NumberText(Formula(*this, formula, names).Result());
            at = close + 1;
        }
        return at == 0 ? raw : Json(out + text.substr(at));
    }

    Json Look(std::string_view name, const Names& user)
    {
        if (name == "above")
        {
            if (!user.above || !user.above->contains(user.column))
                throw Mistake("there is nothing above");
            return (*user.above)[std::string(user.column)];
        }
        for (const Names* names = &user; names; names = names->outer)
            // A column that is being worked out means its namesake further out.
            for (auto& value : names->values)
                if (value.name == name && value.state != Names::Value::Working)
                    return names->isShared ? WorkOut(*value.raw, user) : Done(value, *names);
        throw Mistake("nothing here is called \"" + std::string(name) + "\"");
    }

    Json Find(std::string_view name, const Names& user)
    {
        struct Deeper
        {
            int& depth;
            explicit Deeper(int& d) : depth(d) { depth++; }
            ~Deeper() { depth--; }
        } deeper(_depth);
        if (_depth > MAX_DEPTH)
            throw Mistake("names use each other in a circle");
        Json found = Look(name, user);
        Count(found);
        return found;
    }

    class Formula
    {
    public:
        Formula(Expander& expander, std::string_view text, const Names& names)
            : _expander(expander), _text(text), _names(names)
        {
        }

        double Result()
        {
            if (_text.size() > MAX_FORMULA)
                throw Mistake("the formula is too long");
            double value = Sum();
            if (Next() != '\0')
                Fail();
            return value;
        }

    private:
        [[noreturn]] void Fail() const { throw Mistake("can't read the formula [" + std::string(_text) + "]"); }

        char Next()
        {
            while (_at < _text.size() && _text[_at] == ' ')
                _at++;
            return _at < _text.size() ? _text[_at] : '\0';
        }
        bool Take(char sign) { return Next() == sign && ++_at; }

        double Sum()
        {
            double value = Product();
            for (;;)
                if (Take('+'))
                    value += Product();
                else if (Take('-'))
                    value -= Product();
                else
                    return value;
        }
        double Product()
        {
            double value = Power();
            for (;;)
                if (Take('*'))
                    value *= Power();
                else if (Take('/'))
                    value /= Power();
                else
                    return value;
        }
        double Power()
        {
            if (Take('-'))
                return -Power();
            double value = Single();
            return Take('^') ? std::pow(value, Power()) : value;
        }
        double Single()
        {
            char next = Next();
            if (Take('('))
            {
                double value = Sum();
                if (!Take(')'))
                    Fail();
                return value;
            }
            size_t start = _at;
            if (IsNameStart(next))
            {
                while (_at < _text.size() && IsNameCharacter(_text[_at]))
                    _at++;
                auto name = _text.substr(start, _at - start);
                return Take('(') ? Call(name) : Number(name);
            }
            double value = 0;
            auto [end, error] = std::from_chars(_text.data() + _at, _text.data() + _text.size(), value);
            if (error != std::errc())
                Fail();
            _at = size_t(end - _text.data());
            return value;
        }
        double Number(std::string_view name)
        {
            Json found = _expander.Find(name, _names);
            double value = 0;
            auto* text = found.get_ptr<const std::string*>();
            if (!text ||
                std::from_chars(text->data(), text->data() + text->size(), value).ptr != text->data() + text->size())
                throw Mistake(std::string(name) + " is no number");
            return value;
        }
        double Call(std::string_view name)
        {
            std::vector<double> values;
            do
                values.push_back(Sum());
            while (Take(','));
            if (!Take(')'))
                Fail();
            if (name == "round")
                return std::round(values[0]);
            if (name == "round5")
                return 5 * std::round(values[0] / 5);
            if (name == "floor")
                return std::floor(values[0]);
            if (name == "ceil")
                return std::ceil(values[0]);
            if (name == "min")
                return *std::min_element(values.begin(), values.end());
            if (name == "max")
                return *std::max_element(values.begin(), values.end());
            if (name == "choose" && values.size() > 1)
                return values[size_t(std::clamp(values[0], 1.0, double(values.size() - 1)))];
            throw Mistake("no function \"" + std::string(name) + "\"");
        }

        Expander& _expander;
        std::string_view _text;
        const Names& _names;
        size_t _at = 0;
    };

    std::string _path;
    std::vector<std::string>& _problems;
    std::string_view _only;
    std::deque<std::vector<ContentLine>> _files;  // names refer into them
    int _line = 0;
    int _depth = 0;
    size_t _work = 0;
};

std::string ValueText(const Json& value)
{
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

// Prints a list with its columns below each other, and the lists inside it.
class Printer
{
public:
    Printer(const std::string& name, const Json& rows)
    {
        Measure(name, rows, 0);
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
        std::vector<size_t> widths;

        // A list that is empty in some rows looks like a column there.
        void Drop(const std::string& column)
        {
            auto found = std::find(columns.begin(), columns.end(), column);
            if (found == columns.end())
                return;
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
        auto& widths = _levels[word.empty() ? depth - 1 : depth].widths;
        for (size_t i = 0; i < cells.size(); i++)
            line += fmt::format("{}{:<{}}", i || !word.empty() ? "  " : "", cells[i], widths[i]);
        out += line.substr(0, line.find_last_not_of(' ') + 1) + "\n";
    }

    std::vector<Level> _levels;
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

std::string PrintTable(const Json& lists)
{
    std::string out;
    for (auto& [name, rows] : lists.items())
        out += Printer(name, rows).out + "\n";
    return out;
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
    // A missing column is met in every row.
    if (std::find(_problems.begin(), _problems.end(), text) == _problems.end())
        _problems.push_back(std::move(text));
}
