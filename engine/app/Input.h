#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

ENUM(Key, Escape = 0, Enter, Backspace, Delete, Left, Right, Home, End, Tab, Paste)

// Pointer and keys as they were at the start of the frame, whatever the interface does with them. Positions are canvas
// units from the lower left. A touch counts as the pointer.
namespace Input
{
Vec2 Pointer();
bool IsPointerDown();
bool PointerWentDown();  // in this frame
bool PointerWentUp();
float Wheel();  // notches since the last frame, up is positive
bool WentDown(Key key);
const std::string& Typed();  // text typed since the last frame

struct Event
{
    enum class Type : uint8_t { Move, Down, Up, Wheel, KeyDown, Text };
    Type type;
    Vec2 position;  // canvas units
    float wheel = 0;
    Key key = Key::Escape;
    std::string text;
};

// All events since the last frame, in order. The interface handles each of them, so that no quick tap is lost.
std::span<const Event> Events();

// Adds an event to the next frame. The window, a script or a test calls this.
void Push(Event event);
void BeginFrame();
void Reset();

// A script for headless runs, one action a line: "90 click 960 540", "120 down 200 200", "150 move 300 260", "180 up",
// "200 wheel 1", "210 key Escape", "220 text hello". The first number is the frame, counted from 1. A click is released
// in the next frame. An action without a place happens where the pointer is.
struct ScriptLine
{
    int64_t frame;
    Event event;
};
std::vector<ScriptLine> ParseScript(const std::string& text);  // throws std::invalid_argument naming the line
}
