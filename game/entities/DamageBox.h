#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/entities/EntityTargetDetector.h"
#include "game/entities/MarkedGround.h"
#include "game/entities/Strike.h"

class SpriteAnimator;

// An area that hurts whoever comes into it, each target once, until it returns to the pool.
class DamageBox : public Component
{
public:
    // With `destroyWithCreator` it ends when its creator dies.
    void Init(Strike strike, bool destroyWithCreator);

    FIELDS_OF(Component, targetDetector)

protected:
    void OnEnabled() override { targetDetector->Disable(); }
    void OnDisabled() override;

    virtual void Begin() { targetDetector->Enable(); }
    virtual bool CanHit(const EntityModel&) const { return true; }
    virtual void HitTarget(IInteractable& target);

    const Strike& Blow() const { return _strike; }

    Ref<EntityTargetDetector> targetDetector;

private:
    Strike _strike;
    std::vector<UseRef<IInteractable>> _damagedInteractables;
    Listening _onCreatorDeath;
};

// Hurts during some frames of its animation: flails, fire, spores. It spares its creator's own kind, and returns to the
// pool by itself. Some show a warning first: a mark in their template that ends in StartDamageWithWarning, and lies
// there until the box begins to hurt.
class SpriteAnimatorDamageBox : public DamageBox
{
public:
    // Takes one from the pool and gives it the strike's numbers.
    static SpriteAnimatorDamageBox& Spawn(const std::string& key, Vec2 at, Strike strike, bool destroyWithCreator,
                                          std::function<void()> finishedAction = nullptr, float durationWarning = 1);

    void StartDamageWithWarning();

    void Describe(Fields& f) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

    void Begin() override;
    bool CanHit(const EntityModel& target) const override;
    virtual void PlayAnim();

    std::vector<int32_t> triggeredColliderFrames, turnOffColliderFrames;  // frames at which it begins and stops to hurt
    Ref<SpriteAnimator> spriteAnimator;
    bool notUseSelfDestroy = false;  // its creator returns it to the pool
    bool showWarningBeforeDamage = false;
    Ref<SceneObject> warningIndicator;

private:
    void OnStopAnim();
    void HideWarning();

    std::function<void()> _finishedAction;
    float _durationWarning = 1;
    bool _hasStartedDamaging = false;
    int32_t _lastFrame = -1;
};

// A ball on a chain that comes down on a place. A skill's flail shows a red mark there, that of a plain blow only a
// shadow.
class FlailDamageBox : public SpriteAnimatorDamageBox
{
public:
    // The corner that the flail flies to: up right, up left, down left, down right. Each has a template of its own.
    static size_t QuarterOf(Vec2 wayToTarget)
    {
        return wayToTarget.y >= 0 ? wayToTarget.x < 0 : 2 + (wayToTarget.x >= 0);
    }

    bool IsFalling() const { return warningIndicator->IsActiveInHierarchy(); }

    FIELDS_OF(SpriteAnimatorDamageBox, nameOfSound, mark)

protected:
    void OnDisabled() override;
    void Begin() override;
    void PlayAnim() override;

private:
    std::string nameOfSound;
    Ref<SceneObject> mark;
    MarkedGround::Marked _ground;
};

// Fire that goes on burning around the place where it was lit.
class ScorchedEarthDamageBox : public SpriteAnimatorDamageBox
{
public:
    // From the middle to the fire's edge.
    Vec2 OffsetFromCenter() const { return detectValidSpawnPoint->LocalPosition(); }

    FIELDS_OF(SpriteAnimatorDamageBox, detectValidSpawnPoint)

private:
    Ref<SceneObject> detectValidSpawnPoint;
};
