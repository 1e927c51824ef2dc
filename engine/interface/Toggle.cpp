/*
 * Keeps a toggle's state, the objects that show it, and the other toggles of its group in
 * agreement. Changes go through SetOn, which asks the group whether the toggle may go off and
 * switches the others off when it goes on.
 */
#include "engine/interface/Toggle.h"

#include "engine/objects/ObjectFields.h"

void Toggle::OnCreated()
{
    JoinGroup();
    Show();
}

void Toggle::JoinGroup()
{
    if (!_group)
        _group = Object().GetInParents<ToggleGroup>(true);
    if (_group && std::find(_group->_toggles.begin(), _group->_toggles.end(), this) == _group->_toggles.end())
        _group->_toggles.push_back(this);
}

void Toggle::Show()
{
    if (_shownOn)
        _shownOn->SetActive(_isOn);
    if (_shownOff)
        _shownOff->SetActive(!_isOn);
}

void Toggle::SetOn(bool on)
{
    JoinGroup();
    // Without this, a toggle that is on but hasn't joined would be missed below.
    if (_group)  // toggles that were never shown have not joined their group yet
        for (auto* other : _group->Object().GetAllInChildren<Toggle>(true))
            other->JoinGroup();
    if (on == _isOn || (!on && _group && !_group->mayAllBeOff && !_group->IsAnotherOn(*this)))
        return;
    // Must be set before the others are switched off: each of them may go off only because
    // IsAnotherOn already finds this one.
    _isOn = on;
    Show();
    if (on && _group)
        for (auto& other : std::vector(_group->_toggles))
            if (other && other != this && other->_isOn)
                other->SetOn(false);
    changed.RaiseToAll(on);
}

void Toggle::OnTap(PointerEvent&)
{
    if (IsInteractable())
        SetOn(!_isOn);
}

void Toggle::Describe(Fields& f)
{
    Pressable::Describe(f);
    f.AddAll(NAMED(_isOn, _shownOn, _shownOff, _group, changed));
}

Toggle* ToggleGroup::Current() const
{
    for (auto& toggle : _toggles)
        if (toggle && toggle->_isOn)
            return toggle.Get();
    return nullptr;
}

bool ToggleGroup::IsAnotherOn(const Toggle& toggle) const
{
    return std::any_of(_toggles.begin(), _toggles.end(),
                       [&](auto& other) { return other && other != &toggle && other->_isOn; });
}
