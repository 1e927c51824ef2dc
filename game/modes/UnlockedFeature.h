#pragma once

#include "engine/interface/Canvas.h"
#include "engine/objects/ObjectFields.h"
#include "game/player/FeatureUnlockedType.h"

// A control that may still be locked, and then says what opens it.
class IUnlockable
{
public:
    virtual ~IUnlockable() = default;
    virtual bool IsUnlocked() const = 0;
    virtual const std::string& RequiredUnlockDescription() const = 0;
};

// Tells the control on the same object whether a feature is open: whenever the control is shown, and as soon as the
// feature opens.
class UnlockedFeature : public Component
{
public:
    bool IsUnlocked = false;
    std::string UnlockDescription;

    // Uses the given state instead of the player's progress, until the control is shown again.
    void Init(bool isUnlocked, std::string unlockDescription,
              std::function<void(bool)> onUpdateLockStatusCallbackAction = {});
    virtual void UpdateStatus(bool isUnlocked);

    FIELDS_OF(Component, _featureType)

protected:
    void OnCreated() override;
    void OnEnabled() override { LookAtProgress(); }

private:
    void LookAtProgress();

    FeatureUnlockedType _featureType = FeatureUnlockedType::Gacha;
    std::function<void(bool)> _onUpdateLockStatusCallbackAction;
};

// Shows some objects only while the feature is open.
class UnlockFeatureObject : public UnlockedFeature
{
public:
    void UpdateStatus(bool isUnlocked) override;

    FIELDS_OF(UnlockedFeature, _disableObjectsWhenLock)

private:
    std::vector<Ref<SceneObject>> _disableObjectsWhenLock;
};

// Greys the control out and shows a lock while the feature is closed.
class UnlockFeatureUIDisplayer : public UnlockFeatureObject
{
public:
    void UpdateStatus(bool isUnlocked) override;

    FIELDS_OF(UnlockFeatureObject, _disableEffect, _lockObject, _disable)

private:
    Ref<GreyOut> _disableEffect;
    Ref<SceneObject> _lockObject;
    bool _disable = false;  // hides the whole control while the feature is closed
};
