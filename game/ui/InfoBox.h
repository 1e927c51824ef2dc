#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/CanvasGroupExtensions.h"
#include "game/core/Singleton.h"

// A tooltip's text, and its place.
class InfoBoxData
{
public:
    InfoBoxData(std::string title, std::string description)
        : _title(std::move(title)), _description(std::move(description))
    {
    }

    const std::string& Title() const { return _title; }
    const std::string& Description() const { return _description; }
    bool IsPivotTop() const { return _isPivotTop; }      // whether the box opens downwards
    bool IsPivotRight() const { return _isPivotRight; }  // whether the box opens to the left
    Vec2 Position() const { return _position; }          // canvas units
    void SetPivot(bool isPivotTop, bool isPivotRight) { _isPivotTop = isPivotTop, _isPivotRight = isPivotRight; }
    void SetPosition(float x, float y) { _position = {x, y}; }

private:
    std::string _title, _description;
    bool _isPivotTop = false, _isPivotRight = false;
    Vec2 _position;
};

class InfoBoxElement;

// The scene's one tooltip: "use ui_info_box" above all windows. The tooltip stays until the player presses anywhere, or
// until the element that it explains has gone.
class InfoBoxController : public SceneSingleton<InfoBoxController>
{
public:
    // Does nothing while another tooltip shows.
    void ShowInfo(const InfoBoxData& infoBoxData, InfoBoxElement* about = nullptr);
    void HideInfo(const InfoBoxElement& about);

    FIELDS_OF(SceneSingleton, _infoBoxTitleText, _infoBoxDescriptionText, _infoBoxCanvasGroup, _closeInfoBoxButton,
              _infoBoxCenterBonusOffset, _tip)

protected:
    void OnCreated() override;

private:
    void Show(bool isShowing);

    Ref<Label> _infoBoxTitleText, _infoBoxDescriptionText;
    Ref<CanvasGroup> _infoBoxCanvasGroup;
    Ref<Button> _closeInfoBoxButton;
    Vec2 _infoBoxCenterBonusOffset;  // from the place to the nearest corner, so that the tip points at the place
    Ref<RectTransform> _tip;         // drawn pointing downwards
    bool _isShowing = false;
    Ref<InfoBoxElement> _about;
};

// Makes the tooltip open beside its object, towards the middle of the screen.
class InfoBoxElement : public Component
{
public:
    void Show(InfoBoxData infoBoxData);

protected:
    void OnDisabled() override;
};
