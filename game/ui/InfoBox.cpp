/*
 * Shows one tooltip at a time beside the element it explains. The element measures its own place
 * on the canvas, picks the corner that lets the box open towards the middle, and passes itself
 * along with the data. The controller places and grows the box, and remembers the element so that
 * only this one can take the tooltip away when disabled.
 */
#include "game/ui/InfoBox.h"

#include "engine/drawing/Tween.h"
#include "engine/interface/Interface.h"

namespace
{
constexpr float GROW_TIME = 0.15f, SMALL_SIZE = 0.8f;
constexpr float TIP_OVERLAP = 7;
}

void InfoBoxController::OnCreated()
{
    if (_closeInfoBoxButton)
        _closeInfoBoxButton->tapped.Add([this] { Show(false); });
    Show(false);
}

void InfoBoxController::Show(bool isShowing)
{
    _isShowing = isShowing;
    if (_infoBoxCanvasGroup)
        CanvasGroupExtensions::SetActive(*_infoBoxCanvasGroup, isShowing);
    if (_closeInfoBoxButton)
        _closeInfoBoxButton->Object().SetActive(isShowing);
}

void InfoBoxController::HideInfo(const InfoBoxElement& about)
{
    if (_isShowing && _about == &about)
        Show(false);
}

void InfoBoxController::ShowInfo(const InfoBoxData& infoBoxData, InfoBoxElement* about)
{
    if (_isShowing || !_infoBoxCanvasGroup)
        return;
    _about = about;
    _infoBoxTitleText->SetText(infoBoxData.Title());
    _infoBoxDescriptionText->SetText(infoBoxData.Description());
    _infoBoxDescriptionText->Object().SetActive(!infoBoxData.Description().empty());

    // The box has one corner at its place, and grows from there.
    auto& box = _infoBoxCanvasGroup->Rect();
    // The corner also gives the direction: a place at the upper right yields corner {1, 1} and
    // side {-1, -1}, so the offset below moves the box down and left.
    Vec2 corner{infoBoxData.IsPivotRight() ? 1.0f : 0.0f, infoBoxData.IsPivotTop() ? 1.0f : 0.0f};
    Vec2 side = Vec2{1, 1} - corner * 2;
    box.SetPivot(corner);
    box.LayOutNow();
    box.Object().SetPosition(infoBoxData.Position() + _infoBoxCenterBonusOffset * side);
    if (_tip)
    {
        _tip->SetAnchor({corner, corner});
        // The x part undoes the box's own offset, which puts the tip back over the place. The
        // negative scale turns the tip upwards when the box hangs below.
        _tip->SetPlace(Vec2{-_infoBoxCenterBonusOffset.x, TIP_OVERLAP - _tip->Size().y / 2} * side);
        _tip->Object().SetLocalScale({1, side.y});
    }
    Show(true);
    // A growth still running from the last tooltip would overwrite the small starting size.
    Tweens::KillOf(box.Object());
    box.Object().SetLocalScale({SMALL_SIZE, SMALL_SIZE});
    Tweens::Scale(box.Object(), {1, 1}, GROW_TIME).SetEase(Ease::OutBack);
}

void InfoBoxElement::Show(InfoBoxData infoBoxData)
{
    auto* rect = Object().Get<RectTransform>();
    auto* controller = InfoBoxController::Existing();
    if (!rect || !controller)
        return;
    Vec2 place = rect->WorldBox().Centre(), middle = Interface::Size() * 0.5f;
    infoBoxData.SetPivot(place.y > middle.y, place.x > middle.x);
    infoBoxData.SetPosition(place.x, place.y);
    controller->ShowInfo(infoBoxData, this);
}

// Hides the tooltip when the element's window closes.
void InfoBoxElement::OnDisabled()
{
    if (auto* controller = InfoBoxController::Existing())
        controller->HideInfo(*this);
}
