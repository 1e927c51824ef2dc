/*
 * Turns an indented text into a tree of ContentLine. Run takes one line at a time and uses its
 * indent to find the parent, while ReadWords splits the line into a first word, values and
 * name=value fields. Values may hold lists and records, which Value, List and Record read by
 * calling each other. All of them move the same position _at, and line ends are counted in _line
 * so that errors can name their place. Any mistake ends the parse with a ContentError.
 */
#include "engine/content/Notation.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"

#include <fmt/format.h>

namespace
{
// Keeps Value, List and Record from calling each other until the stack runs out.
constexpr int DEEPEST = 50;  // levels of lists inside lists

// '\r' counts as a blank, so files with Windows line ends read the same.
bool IsBlank(char c)
{
    return c == ' ' || c == '\t' || c == '\r';
}

class Parser
{
public:
    Parser(std::string_view text, const std::string& path) : _text(text), _path(path) {}

    std::vector<ContentLine> Run()
    {
        std::vector<ContentLine> top;
        struct Level
        {
            int indent;
            ContentLine* line;
        };
        // The lines that may still get children, outermost first. The pointers stay valid although
        // the vectors grow: a line is added to a vector only after its earlier siblings have been
        // popped from here.
        std::vector<Level> open;
        int indent = 0;
        while (NextLine(indent))
        {
            // With indents 0, 2 and 4 open, a line at 2 pops 4 and 2 and becomes a child of the
            // line at 0.
            while (!open.empty() && open.back().indent >= indent)
                open.pop_back();
            ContentLine line;
            // Noted before the words are read, as a list may carry _line further down.
            line.number = _line;
            bool continues = StartsWithField();
            if (continues && open.empty())
                Fail("a field must belong to a line above it");
            // A line that starts with a field adds to the nearest line above with a smaller
            // indent, and opens no level of its own.
            ContentLine& target = continues ? *open.back().line : line;
            ReadWords(target, continues);
            if (continues)
                continue;
            auto& siblings = open.empty() ? top : open.back().line->children;
            siblings.push_back(std::move(line));
            open.push_back({indent, &siblings.back()});
        }
        return top;
    }

private:
    [[noreturn]] void Fail(const std::string& what) const
    {
        throw ContentError(fmt::format("{}:{}: {}", _path, _line, what));
    }

    // Gives '\0' behind the end, so callers can look ahead without checking the length.
    char Peek(size_t ahead = 0) const { return _at + ahead < _text.size() ? _text[_at + ahead] : '\0'; }
    bool AtEnd() const { return _at >= _text.size(); }

    // Goes to the first word of the next line that is not empty.
    bool NextLine(int& indent)
    {
        while (!AtEnd())
        {
            // Line ends outside lists are counted here, once the position is behind them; those
            // inside lists are counted by SkipBlanks.
            if (_at > 0 && _text[_at - 1] == '\n')
                _line++;
            size_t start = _at;
            while (Peek() == ' ')
                _at++;
            if (Peek() == '\t')
                Fail("indent with blanks, not tabs");
            indent = int(_at - start);
            SkipBlanks(false);
            // A line with only blanks or a comment has reached its end by now and is passed over,
            // so its indent has no effect.
            if (!AtEnd() && Peek() != '\n')
                return true;
            _at++;
        }
        return false;
    }

    // Skips blanks and comments; line ends only inside lists and records.
    void SkipBlanks(bool acrossLines)
    {
        while (!AtEnd())
        {
            // # begins a comment only before a blank or an end, so a value like #ff0000 survives.
            if (Peek() == '#' && (IsBlank(Peek(1)) || Peek(1) == '\n' || Peek(1) == '\0'))
                while (!AtEnd() && Peek() != '\n')
                    _at++;
            else if (IsBlank(Peek()) || (acrossLines && Peek() == ','))
                _at++;
            else if (acrossLines && Peek() == '\n')
                _at++, _line++;
            else
                return;
        }
    }

    static bool IsNameCharacter(char c) { return std::isalnum(uint8_t(c)) || c == '_'; }

    // Only looks ahead and moves nothing. The = must follow the name directly: "hp=3" is a field,
    // "hp = 3" is not.
    bool StartsWithField() const
    {
        size_t i = _at;
        while (i < _text.size() && IsNameCharacter(_text[i]))
            i++;
        return i > _at && i < _text.size() && _text[i] == '=';
    }

    void ReadWords(ContentLine& line, bool onlyFields)
    {
        // A line that starts with a quote or a list or record sign has no word, and what stands
        // there becomes its first value.
        if (!onlyFields && Peek() != '"' && Peek() != '(' && Peek() != '{')
            line.word = Bare(false);
        for (SkipBlanks(false); !AtEnd() && Peek() != '\n'; SkipBlanks(false))
        {
            if (StartsWithField())
                ReadField(line.fields);
            else if (onlyFields)
                Fail("only fields may continue a line");
            else
                line.values.push_back(Value(false));
        }
        // Steps over the line end without counting it, which NextLine does.
        if (!AtEnd())
            _at++;
    }

    void ReadField(Json& fields)
    {
        std::string name;
        while (IsNameCharacter(Peek()))
            name += _text[_at++];
        _at++;  // skips the =
        if (fields.contains(name))
            Fail("\"" + name + "\" stands twice");
        // A field may be empty: "name=" gives an empty text.
        fields[name] = Value(true);
    }

    Json Value(bool mayBeEmpty)
    {
        if (Peek() == '"')
            return Quoted();
        if (_depth > DEEPEST)
            Fail("too many lists in each other");
        if (Peek() == '(')
            return List();
        if (Peek() == '{')
            return Record();
        // Bare words stay texts, numbers too.
        std::string word = Bare(true);
        // Happens at a stray sign such as ")". Bare moves nothing there, so without the error the
        // loops that call this would never end.
        if (word.empty() && !mayBeEmpty)
            Fail(fmt::format("a value expected, found '{}'", Peek()));
        return word;
    }

    // Reads a bare word. It ends at a blank, and inside lists and records also at their signs. [Brackets] keep the text
    // inside them together.
    std::string Bare(bool value)
    {
        size_t start = _at;
        // A comma ends a word only inside lists and records: "a,b" is one word outside them and
        // two inside.
        auto ends = [&](char c)
        { return IsBlank(c) || c == '\n' || (value && (c == ')' || c == '}' || (c == ',' && _depth > 0))); };
        while (!AtEnd() && !ends(Peek()))
        {
            // Jumps behind the closing bracket, so "[2 * hp]" stays one word despite its blanks.
            // If the line ends before a "]", the "[" is an ordinary character.
            size_t close = Peek() == '[' ? _text.find_first_of("]\n", _at) : std::string_view::npos;
            _at = close != std::string_view::npos && _text[close] == ']' ? close + 1 : _at + 1;
        }
        return std::string(_text.substr(start, _at - start));
    }

    std::string Quoted()
    {
        std::string out;
        for (_at++; Peek() != '"'; _at++)
        {
            // Checked for each character, because '\0' at the end is no quote and would not stop
            // the loop.
            if (AtEnd() || Peek() == '\n')
                Fail("a text is not closed");
            if (Peek() == '\\')
            {
                _at++;
                // "\n" becomes a line break; any other character behind a backslash stands for
                // itself, so \" doesn't close the text.
                out += Peek() == 'n' ? '\n' : Peek();
            }
            else
                out += Peek();
        }
        _at++;
        return out;
    }

    Json List()
    {
        Json list = Json::array();
        _depth++;
        for (_at++, SkipBlanks(true); Peek() != ')'; SkipBlanks(true))
        {
            // A field can't stand directly in a list, so meeting one means that the ")" was
            // forgotten. This reports the mistake near its place and not at the end of the file.
            if (AtEnd() || StartsWithField())
                Fail("a list is not closed");
            list.push_back(Value(false));
        }
        _at++;
        _depth--;
        return list;
    }

    Json Record()
    {
        Json record = Json::object();
        _depth++;
        for (_at++, SkipBlanks(true); Peek() != '}'; SkipBlanks(true))
        {
            // Also catches the end of the text, where no field can start.
            if (!StartsWithField())
                Fail("a record holds name=value fields");
            ReadField(record);
        }
        _at++;
        _depth--;
        return record;
    }

    std::string_view _text;
    // Only a reference, so the path must outlive the parser.
    const std::string& _path;
    size_t _at = 0;
    int _line = 1;
    int _depth = 0;
};
}

// Returns an empty text when there is no value n or when it is a list or record.
std::string ContentLine::Value(size_t n) const
{
    return n < values.size() && values[n].is_string() ? values[n].get<std::string>() : std::string();
}

std::vector<ContentLine> ParseContent(std::string_view text, const std::string& path)
{
    // Without this the mark would become part of the first word.
    if (text.starts_with("\xEF\xBB\xBF"))
        text.remove_prefix(3);
    if (!IsValidUtf8(text))
    {
        auto lines = Split(text, '\n');
        auto broken = std::find_if_not(lines.begin(), lines.end(), IsValidUtf8);
        throw ContentError(fmt::format("{}:{}: no UTF-8", path, broken - lines.begin() + 1));
    }
    return Parser(text, path).Run();
}

std::vector<ContentLine> LoadContent(const std::string& path)
{
    auto text = Files::Read(path);
    if (!text)
        throw ContentError(path + ": the file can't be read");
    return ParseContent(*text, path);
}
