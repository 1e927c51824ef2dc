#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/entities/EntityTargetDetector.h"
#include "game/entities/Strike.h"

class SpriteAnimator;

// An area that hurts while some frames of its animation are shown: flails, fire, spores. It hits each character once,
// all but those of its creator's own kind, and goes back to the pool by itself. Some warn first: their template shows a
// mark that ends in StartDamageWithWarning. It lies there until it begins to hurt.
class SpriteAnimatorDamageBox : public Component
{
public:
    // From the pool, with the numbers of the strike. One that goes with its creator ends the moment he dies.
    static SpriteAnimatorDamageBox& Spawn(const std::string& key, Vec2 at, Strike strike, bool destroyWithCreator,
                                          std::function<void()> finishedAction = nullptr, float durationWarning = 1);

    void StartDamageWithWarning();

    void Describe(Fields& f) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

    virtual void PlayAnim();
    virtual void HitTarget(IInteractable& target);

    const Strike& Blow() const { return _strike; }

    std::vector<int32_t> triggeredColliderFrames, turnOffColliderFrames;  // from these on it hurts, from those not
    Ref<SpriteAnimator> spriteAnimator;
    Ref<EntityTargetDetector> targetDetector;
    bool notUseSelfDestroy = false;  // whoever spawned it takes it back
    bool showWarningBeforeDamage = false;
    Ref<SceneObject> warningIndicator;

private:
    void Init(Strike strike, bool destroyWithCreator, std::function<void()> finishedAction, float durationWarning);
    void OnStopAnim();
    void HideWarning();

    Strike _strike;
    std::function<void()> _finishedAction;
    std::vector<UseRef<IInteractable>> _damagedInteractables;
    bool _hasStartedDamaging = false;
    int32_t _lastFrame = -1;
    Listening _onCreatorDeath;
};

// A ball on a chain that comes down where somebody stood.
class FlailDamageBox : public SpriteAnimatorDamageBox
{
public:
    // The corner it flies to: up right, up left, down left, down right. Each has a flail of its own.
    static size_t QuarterOf(Vec2 wayToTarget)
    {
        return wayToTarget.y >= 0 ? wayToTarget.x < 0 : 2 + (wayToTarget.x >= 0);
    }

    FIELDS_OF(SpriteAnimatorDamageBox, nameOfSound)

protected:
    void PlayAnim() override;

private:
    std::string nameOfSound;
};

// Fire that burns on around the place where it was lit.
class ScorchedEarthDamageBox : public SpriteAnimatorDamageBox
{
public:
    Vec2 OffsetFromCenter() const { return detectValidSpawnPoint->LocalPosition(); }  // of its edge

    FIELDS_OF(SpriteAnimatorDamageBox, detectValidSpawnPoint)

private:
    Ref<SceneObject> detectValidSpawnPoint;
};
