/*
 * Turns a script's text into input events, each with its frame, sorted by frame. ParseScript trims
 * each row, skips blank ones and those that start with '#', and has a Line split the rest into
 * words. It carries the pointer's place from row to row for actions that name none. A row that
 * can't be read ends the whole parse with an exception.
 */
#include "engine/app/Input.h"

namespace
{
using Type = Input::Event::Type;

// A line of the script, split into words.
class Line
{
public:
    Line(int number, std::string_view text) : _number(number), _text(text), _words(Split(text, ' '))
    {
        // Without the empty words, extra spaces don't shift the numbers of the words behind them.
        std::erase(_words, std::string_view());
    }

    bool Has(size_t n) const { return n < _words.size(); }
    std::string_view Word(size_t n) const { return Has(n) ? _words[n] : std::string_view(); }
    // The words are views into _text, so inner spaces survive: "220 text good  day" gives "good
    // day" for word 2. A missing word makes at() throw, so ask Has first.
    std::string From(size_t n) const { return {_words.at(n).begin(), _text.end()}; }  // the rest of the line
    template<class T> T Number(size_t n, const char* expected) const
    {
        auto number = ParseNumber<T>(Word(n));
        // Fail never returns; T() is there only to give both branches the same type.
        return number ? *number : (Fail(expected), T());
    }
    Vec2 Place() const { return {Number<float>(2, "a place"), Number<float>(3, "a place")}; }

    [[noreturn]] void Fail(const char* expected) const
    {
        throw std::invalid_argument(fmt::format("line {}: {} expected, found \"{}\"", _number, expected, _text));
    }

private:
    int _number;
    std::string_view _text;
    std::vector<std::string_view> _words;
};

std::optional<Type> PointerEvent(std::string_view action)
{
    if (action == "down" || action == "click")
        return Type::Down;
    if (action == "move")
        return Type::Move;
    return action == "up" ? std::optional(Type::Up) : std::nullopt;
}
}

std::vector<Input::ScriptLine> Input::ParseScript(const std::string& text)
{
    std::vector<ScriptLine> script;
    Vec2 pointer;
    int number = 0;
    for (std::string_view row : Split(text, '\n'))
    {
        // Skipped rows count, too, so that the number in a message is the row's place in the
        // script.
        number++;
        row = Trim(row);
        if (row.empty() || row.starts_with('#'))
            continue;
        Line line(number, row);
        // Read as 32 bits but kept in 64, so the frame + 1 of a click can't overflow.
        int64_t frame = line.Number<int32_t>(0, "a frame's number");
        auto action = line.Word(1);
        if (auto type = PointerEvent(action))
        {
            if (line.Has(2))
                pointer = line.Place();
            script.push_back({frame, {*type, pointer}});
            if (action == "click")
                script.push_back({frame + 1, {Type::Up, pointer}});
        }
        else if (action == "wheel")
            script.push_back({frame, {Type::Wheel, pointer, line.Number<float>(2, "a number of notches")}});
        else if (action == "key")
        {
            auto key = ParseEnum<Key>(line.Word(2));
            if (!key)
                line.Fail("a key's name");
            script.push_back({frame, {.type = Type::KeyDown, .key = *key}});
        }
        else if (action == "text" && line.Has(2))
            script.push_back({frame, {.type = Type::Text, .text = line.From(2)}});
        else
            line.Fail("click, down, move, up, wheel, key or text");
    }
    // Stable, so that events of one frame keep the script's order: with "90 click" before "91
    // down", the click's release in frame 91 still comes before the new press.
    std::ranges::stable_sort(script, {}, &ScriptLine::frame);
    return script;
}
