#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/ObjectFields.h"

// A button that needs some time before it works again. It has another look where it is of no use.
class CooldownButton : public Component
{
public:
    void Show() { SetDisabled(false); }
    void Hide() { SetDisabled(true); }

    FIELDS_OF(Component, _button, _enabledLook, _disabledLook, _cooldownImage, _cooldownDuration)

protected:
    void OnCreated() override;
    void OnUpdate() override;

    virtual void OnClick() = 0;  // while it is not cooling down
    virtual void OnClickDisabled() {}
    void StartCooldown() { _left = _cooldownDuration; }

private:
    void SetDisabled(bool isDisabled);

    Ref<Button> _button;
    Ref<SceneObject> _enabledLook, _disabledLook;
    Ref<Image> _cooldownImage;
    float _cooldownDuration = 3;  // seconds of game time, like _left
    float _left = 0;
    bool _isDisabled = false;
};

// Brings the team home, and back to where it was.
class PortalButton : public CooldownButton
{
protected:
    void OnClick() override;
    void OnClickDisabled() override;
};

// A rest by the fire.
class CampButton : public CooldownButton
{
protected:
    void OnClick() override;
};
