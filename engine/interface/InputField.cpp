/*
 * Edits one line of UTF-8 text with a caret counted in bytes, which must stay on the border of a
 * character. Edits and moves of the caret go through Change, which ends the selection, stores text
 * and caret, restarts the blinking and lets Show update the labels. The selection is the whole
 * text or nothing. Show also works out _caretAt and the label's shift, which OnPress and Paint
 * rely on.
 */
#include "engine/interface/InputField.h"

#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/objects/ObjectFields.h"

namespace
{
constexpr float CARET_WIDTH = 3;
constexpr double BLINK = 0.5;      // seconds that the caret is shown, then hidden
constexpr float SELECTED = 0.25f;  // opacity of the selection's colour over the text

size_t PreviousCharacter(const std::string& text, size_t at)
{
    // Bytes of the form 10xxxxxx continue a character, so they are skipped: from the end of a
    // two-byte letter this goes back by 2. At 0 it stays at 0.
    while (at > 0 && (text[--at] & 0xC0) == 0x80)
        ;
    return at;
}

size_t FollowingCharacter(const std::string& text, size_t at)
{
    if (at < text.size())
        NextCharacter(text, at);
    return at;
}

int32_t CountCharacters(std::string_view text)
{
    return int32_t(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}
}

void InputField::OnCreated()
{
    if (_label)
    {
        // WidthTo measures with this style, so it has to be settled before Show runs for the first
        // time.
        _label->style.fit = TextFit::None;
        _label->style.tags = false;
    }
    Show();
}

void InputField::SetText(std::string text)
{
    // Read before the call, since the move may empty the string before another argument is
    // evaluated.
    size_t end = text.size();
    Change(std::move(text), end);
}

void InputField::SelectAll()
{
    Pointer::SetFocus(this);
    Change(_text, _text.size());
    // Must follow Change, which clears the selection.
    _isSelected = !_text.empty();
}

// Deletes the selected text. False when nothing was selected.
bool InputField::DropSelected()
{
    bool wasSelected = _isSelected;
    if (wasSelected)
        Change("", 0);
    return wasSelected;
}

void InputField::Change(std::string text, size_t caret)
{
    _isSelected = false;
    bool isOther = text != _text;
    _text = std::move(text);
    _caret = caret;
    _movedAt = Time::UnscaledNow();
    Show();
    // Comes last, so that listeners find the new text and caret in place. Moving the caret alone
    // raises nothing.
    if (isOther)
        changed.RaiseToAll();
}

// Measures with a sign behind the text, because a blank at the end has no width of its own.
float InputField::WidthTo(size_t caret) const
{
    auto width = [&](const std::string& text) { return TextLayout::Measure(text, _label->style).x; };
    return width(_text.substr(0, caret) + "|") - width("|");
}

void InputField::Show()
{
    if (_hint)
        _hint->Object().SetActive(_text.empty());
    if (!_label)
        return;
    _label->SetText(_text);
    // Moves a long text so that the caret can be seen.
    _caretAt = WidthTo(_caret);
    // In a label 300 wide with the caret at 350 this is 300 - 3 - 350 = -53: the text moves 53 to
    // the left and the caret ends at the right edge. Short text stays at 0.
    _label->insets.left = std::min(0.0f, _label->Rect().Size().x - CARET_WIDTH - _caretAt);
}

void InputField::OnPress(PointerEvent& event)
{
    Pointer::SetFocus(this);
    if (!_label)
        return;
    float at = _label->Object().ToLocal(event.position).x - _label->Rect().LocalBox().min.x - _label->insets.left;
    size_t caret = 0;
    for (size_t next = 0; caret < _text.size(); caret = next)
    {
        next = FollowingCharacter(_text, caret);
        // The nearer side of a character wins: for one from 20 to 40 a press at 29 puts the caret
        // before it, a press at 31 behind it.
        if ((WidthTo(caret) + WidthTo(next)) / 2 > at)
            break;
    }
    Change(_text, caret);
}

void InputField::OnKey(Key key)
{
    switch (key)
    {
    case Key::Left:
        return Change(_text, PreviousCharacter(_text, _caret));
    case Key::Right:
        return Change(_text, FollowingCharacter(_text, _caret));
    case Key::Home:
        return Change(_text, 0);
    case Key::End:
        return Change(_text, _text.size());
    case Key::Backspace:
    case Key::Delete:
    {
        if (DropSelected())
            return;
        // At the start of the text Backspace has from and to both at 0, so the text stays the same
        // and no event is raised. Delete at the end works alike.
        size_t from = key == Key::Backspace ? PreviousCharacter(_text, _caret) : _caret;
        size_t to = key == Key::Backspace ? _caret : FollowingCharacter(_text, _caret);
        return Change(_text.substr(0, from) + _text.substr(to), from);
    }
    case Key::Paste:
        // Takes the path of typed text, so the limit and the filter for control characters hold
        // for pasted text too.
        return OnText(Application::Clipboard());
    case Key::Enter:
        return submitted.RaiseToAll();
    default:
        return;
    }
}

void InputField::OnText(const std::string& text)
{
    // Has to happen before the room is counted, or a full field could not be overwritten.
    if (!text.empty())
        DropSelected();
    std::string added;
    // With a limit of 5 and 3 characters there is room for 2. SetText does not check the limit, so
    // this can be negative; then nothing is added.
    int32_t room = limit > 0 ? limit - CountCharacters(_text) : INT32_MAX;
    for (size_t at = 0, next = 0; at < text.size() && room > 0; at = next)
    {
        next = FollowingCharacter(text, at);
        if (uint8_t(text[at]) < ' ')  // leaves out the line breaks of pasted text
            continue;
        added += text.substr(at, next - at);
        room--;
    }
    if (!added.empty())
        Change(_text.substr(0, _caret) + added + _text.substr(_caret), _caret + added.size());
}

bool InputField::BeginPaint(Painter& painter, Appearance&)
{
    // Hides the part of a long text that is shifted out of the field. EndPaint takes the clip away
    // again.
    painter.PushClip(Rect().LocalBox());
    return true;
}

void InputField::Paint(Painter& painter, const Appearance& appearance)
{
    // True during the hidden half of each second. Counting from the last move shows the caret at
    // once after every key that moves it.
    bool blinks = std::fmod(Time::UnscaledNow() - _movedAt, 2 * BLINK) >= BLINK;
    if (!IsFocused() || !_label || (blinks && !_isSelected))
        return;
    auto& rect = _label->Rect();
    // The label has its own object, while this element paints in the field's space, so the point
    // goes through world space.
    Vec2 middle = Object().ToLocal(rect.Object().ToWorld({rect.LocalBox().min.x, rect.LocalBox().Centre().y}));
    float height = _label->style.size * 1.1f;
    Color color = _label->GetColor() * appearance.tint;
    Vec2 start{middle.x + _label->insets.left, middle.y - height / 2};
    // SelectAll puts the caret at the end, so _caretAt is the width of the whole text.
    if (_isSelected)
        painter.Rectangle({start, {_caretAt, height}}, color.WithAlpha(color.a * SELECTED));
    else
        painter.Rectangle({start + Vec2{_caretAt, 0}, {CARET_WIDTH, height}}, color);
}

void InputField::Describe(Fields& f)
{
    f.AddAll(NAMED(limit, _label, _hint, changed, submitted, _text));
}
