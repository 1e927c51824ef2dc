/*
 * Puts a toast on screen and lines it up with the others at its place. Show fills in the content,
 * StandBelow hangs the toast under a place, and that place's MakeRoomFor positions all its toasts
 * through StandAt. Finishing hands the toast back to the manager's pool and hides it.
 */
#include "game/ui/Toast.h"

#include "engine/interface/Interface.h"
#include "engine/interface/Tweens.h"

namespace
{
constexpr float MOVE_TIME = 0.2f;  // seconds
constexpr float GAP = 8;
}

void Toast::Describe(Fields& f)
{
    f.AddAll(NAMED(_displayText, _displayNumberText, _displayImage, _toastVisualType));
    f.Action("Finishing", [this] { Finishing(); });
}

// Moves the older toasts out of the way. The newest one gets its place at once, without moving there.
void ToastPlace::MakeRoomFor(Toast& newest)
{
    auto toasts = Object().GetAllInChildren<Toast>();
    // StandBelow makes the newest toast the last child, so reversing puts it first.
    std::ranges::reverse(toasts);
    auto sizeOf = [](Toast* toast) { return toast->Object().Get<RectTransform>()->Size(); };
    // Starts one gap short, as n toasts have n - 1 gaps: two of width 100 give -8 + 108 + 108 =
    // 208.
    float width = -GAP;
    for (auto* toast : toasts)
        width += GAP + sizeOf(toast).x;
    // Across, the oldest toasts go when the screen has no room for all.
    for (; order == ToastOrder::Across && width > Interface::Size().x && toasts.size() > 1; toasts.pop_back())
    {
        width -= GAP + sizeOf(toasts.back()).x;
        toasts.back()->Finishing();
    }

    // With that width of 208 it starts at 104: the newest toast is centred at 54, the next edge is
    // -4 and the older toast is centred at -54.
    float at = order == ToastOrder::Across ? width / 2 : 0;  // the near edge of the next toast
    for (auto* toast : toasts)
    {
        Vec2 size = sizeOf(toast);
        Vec2 place = order == ToastOrder::Across ? Vec2{at - size.x / 2, 0}
                     : order == ToastOrder::Down ? Vec2{0, -at}
                                                 : Vec2{0, at};
        toast->StandAt(place, toast == &newest);
        at += order == ToastOrder::Across ? -size.x - GAP : size.y + GAP;
    }
}

void Toast::Show(const std::string& text, const std::string& number, SpriteRef picture, Transform& position)
{
    _displayText->SetText(text);
    _displayText->Object().SetActive(!text.empty());
    if (_displayNumberText)
        _displayNumberText->SetText(number);
    if (_displayImage)
        _displayImage->SetSprite(std::move(picture));
    StandBelow(position);
}

void Toast::StandBelow(Transform& position)
{
    Object().SetParent(&position, false);
    Object().Get<RectTransform>()->SetPivot(position.Get<RectTransform>()->Pivot());
    Object().SetActive(true);
    // Must come before MakeRoomFor, which tells age by the order of the children.
    Object().SetAsLastSibling();
    position.Get<ToastPlace>()->MakeRoomFor(*this);
}

void Toast::StandAt(Vec2 place, bool atOnce)
{
    auto& rect = *Object().Get<RectTransform>();
    // A move still under way would otherwise pull the toast away from its new place.
    _moving.Kill();
    if (atOnce)
        rect.SetPlace(place);
    else
        _moving = Tweens::Place(rect, place, MOVE_TIME);
}

void Toast::Finishing()
{
    // Only an active toast is returned, so a second call can't put it into the pool twice; hiding
    // it must therefore come last.
    if (auto* toasts = ToastManager::Existing(); toasts && Object().IsActive())
        toasts->ReturnPool(*this);
    Object().SetActive(false);
}
