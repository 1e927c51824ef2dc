#pragma once

#include "engine/interface/Button.h"

class ToggleGroup;

// Is on or off. Listeners hear of each change, whether a tap or code made it.
class Toggle : public Pressable
{
public:
    Event<bool> changed;

    bool IsOn() const { return _isOn; }
    void SetOn(bool on);

    void OnTap(PointerEvent&) override;
    void Describe(Fields& f) override;

protected:
    void OnCreated() override;

private:
    friend class ToggleGroup;
    void JoinGroup();
    void Show();

    bool _isOn = false;
    Ref<SceneObject> _shownOn, _shownOff;
    Ref<ToggleGroup> _group;
};

// Keeps one of its toggles on: those below its object, and those that name the group. Switching one on switches the
// others off first.
class ToggleGroup : public Component
{
public:
    bool mayAllBeOff = false;

    Toggle* Current() const;

    FIELDS_OF(Component, mayAllBeOff)

private:
    friend class Toggle;
    bool IsAnotherOn(const Toggle& toggle) const;

    std::vector<Ref<Toggle>> _toggles;
};
