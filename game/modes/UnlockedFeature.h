#pragma once

#include "engine/interface/Canvas.h"
#include "engine/objects/ObjectFields.h"
#include "game/player/FeatureUnlockedType.h"

// May still be closed, and then says what opens it.
class IUnlockable
{
public:
    virtual ~IUnlockable() = default;
    virtual bool IsUnlocked() const = 0;
    virtual const std::string& RequiredUnlockDescription() const = 0;
};

// Tells the control on its object whether a feature is open, whenever that is shown and as soon as it opens.
class UnlockedFeature : public Component
{
public:
    bool IsUnlocked = false;
    std::string UnlockDescription;

    // Replaces what the player's progress says.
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

// Things that are there only when the feature is.
class UnlockFeatureObject : public UnlockedFeature
{
public:
    void UpdateStatus(bool isUnlocked) override;

    FIELDS_OF(UnlockedFeature, _disableObjectsWhenLock)

private:
    std::vector<Ref<SceneObject>> _disableObjectsWhenLock;
};

// A grey control with a lock on it.
class UnlockFeatureUIDisplayer : public UnlockFeatureObject
{
public:
    void UpdateStatus(bool isUnlocked) override;

    FIELDS_OF(UnlockFeatureObject, _disableEffect, _lockObject, _disable)

private:
    Ref<GreyOut> _disableEffect;
    Ref<SceneObject> _lockObject;
    bool _disable = false;  // not shown at all while it is closed
};
