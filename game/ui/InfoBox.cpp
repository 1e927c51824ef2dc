#include "game/ui/InfoBox.h"

void InfoBoxController::OnCreated()
{
    SceneSingleton::OnCreated();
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

void InfoBoxController::ShowInfo(const InfoBoxData& infoBoxData)
{
    if (_isShowing || !_infoBoxCanvasGroup)
        return;
    _infoBoxTitleText->SetText(infoBoxData.Title());
    _infoBoxDescriptionText->SetText(infoBoxData.Description());
    _infoBoxDescriptionText->Object().SetActive(!infoBoxData.Description().empty());

    Vec2 away = _infoBoxCanvasGroup->Rect().Size() * 0.5f + _infoBoxCenterBonusOffset;
    away = {infoBoxData.IsPivotRight() ? -away.x : away.x, infoBoxData.IsPivotTop() ? -away.y : away.y};
    _infoBoxCanvasGroup->Object().SetPosition(infoBoxData.Position() + away);
    Show(true);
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
    controller->ShowInfo(infoBoxData);
}
