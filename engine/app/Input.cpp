#include "engine/app/Input.h"

#include "engine/base/Text.h"

#include <fmt/format.h>

#include <stdexcept>

namespace
{
std::vector<Input::Event> s_coming, s_events;
Vec2 s_pointer;
bool s_isDown = false;
std::string s_typed;

bool Happened(Input::Event::Type type)
{
    return std::any_of(s_events.begin(), s_events.end(), [&](auto& event) { return event.type == type; });
}
}

Vec2 Input::Pointer()
{
    return s_pointer;
}
bool Input::IsPointerDown()
{
    return s_isDown;
}
bool Input::PointerWentDown()
{
    return Happened(Event::Type::Down);
}
bool Input::PointerWentUp()
{
    return Happened(Event::Type::Up);
}
const std::string& Input::Typed()
{
    return s_typed;
}
std::span<const Input::Event> Input::Events()
{
    return s_events;
}

float Input::Wheel()
{
    float notches = 0;
    for (auto& event : s_events)
        notches += event.wheel;
    return notches;
}

bool Input::WentDown(Key key)
{
    return std::any_of(s_events.begin(), s_events.end(),
                       [&](auto& event) { return event.type == Event::Type::KeyDown && event.key == key; });
}

void Input::Push(Event event)
{
    s_coming.push_back(std::move(event));
}

void Input::BeginFrame()
{
    s_events.clear();
    std::swap(s_events, s_coming);
    s_typed.clear();
    for (auto& event : s_events)
    {
        if (event.type <= Event::Type::Wheel)
            s_pointer = event.position;
        if (event.type == Event::Type::Down || event.type == Event::Type::Up)
            s_isDown = event.type == Event::Type::Down;
        s_typed += event.text;
    }
}

void Input::Reset()
{
    s_coming.clear();
    s_events.clear();
    s_typed.clear();
    s_pointer = {};
    s_isDown = false;
}

std::vector<Input::ScriptLine> Input::ParseScript(const std::string& text)
{
    using Type = Event::Type;
    std::vector<ScriptLine> script;
    Vec2 pointer;
    int number = 0;
    for (std::string_view line : Split(text, '\n'))
    {
        number++;
        line = Trim(line);
        if (line.empty() || line.starts_with('#'))
            continue;
        auto fail = [&](const char* expected)
        { throw std::invalid_argument(fmt::format("line {}: {} expected, found \"{}\"", number, expected, line)); };
        auto words = Split(line, ' ');
        std::erase(words, std::string_view());
        auto read = [&](size_t n, auto value, const char* expected)
        {
            auto number = ParseNumber<decltype(value)>(n < words.size() ? words[n] : std::string_view());
            if (!number)
                fail(expected);
            return *number;
        };
        int64_t frame = read(0, int32_t(0), "a frame's number");
        std::string_view action = words.size() > 1 ? words[1] : std::string_view();
        if (words.size() > 2 && (action == "click" || action == "down" || action == "move" || action == "up"))
            pointer = {read(2, 0.0f, "a place"), read(3, 0.0f, "a place")};
        auto add = [&](int64_t at, Event event)
        {
            auto later = std::upper_bound(script.begin(), script.end(), at,
                                          [](int64_t frame, auto& line) { return frame < line.frame; });
            script.insert(later, {at, std::move(event)});
        };

        if (action == "click")
        {
            add(frame, {Type::Down, pointer});
            add(frame + 1, {Type::Up, pointer});
        }
        else if (action == "down")
            add(frame, {Type::Down, pointer});
        else if (action == "move")
            add(frame, {Type::Move, pointer});
        else if (action == "up")
            add(frame, {Type::Up, pointer});
        else if (action == "wheel")
            add(frame, {Type::Wheel, pointer, read(2, 0.0f, "a number of notches")});
        else if (action == "key")
        {
            auto key = ParseEnum<Key>(words.size() > 2 ? words[2] : std::string_view());
            if (!key)
                fail("a key's name");
            add(frame, {.type = Type::KeyDown, .key = *key});
        }
        else if (action == "text" && words.size() > 2)
            add(frame, {.type = Type::Text, .text = std::string(words[2].data(), line.data() + line.size())});
        else
            fail("click, down, move, up, wheel, key or text");
    }
    return script;
}
