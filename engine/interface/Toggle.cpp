#include "engine/interface/Toggle.h"

#include "engine/objects/ObjectFields.h"

void Toggle::OnCreated()
{
    Pressable::OnCreated();
    if (!_group)
        _group = Object().GetInParents<ToggleGroup>(true);
    if (_group)
        _group->_toggles.push_back(this);
    Show();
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
    if (on == _isOn || (!on && _group && !_group->mayAllBeOff && !_group->IsAnotherOn(*this)))
        return;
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
    f.AddAll("isOn, shownOn, shownOff, group, changed", _isOn, _shownOn, _shownOff, _group, changed);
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
