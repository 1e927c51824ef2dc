#pragma once

#include "engine/base/Fields.h"
#include "engine/objects/Ref.h"
#include "engine/tasks/Task.h"

class SceneObject;
class Collider2D;

// A part of a scene object's behaviour. The engine calls its hooks; content sets the fields it describes. A whole scene
// or template stands, with all fields set, before the first hook runs.
class Component : public Kept
{
public:
    SceneObject& Object() const { return *_object; }

    // A component that is switched off gets no OnStarted and no per-frame hooks. Some kinds, such as colliders and
    // renderers, have no effect at all then.
    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled)
    {
        _enabled = enabled;
        OnSwitched();
    }
    bool IsActiveAndEnabled() const;

    // True from OnDestroyed on. A task may keep the component in memory longer.
    bool HasLeft() const { return _hasLeft || _gone; }

    // Fires at destruction, not when the object is switched off or goes back to a pool.
    CancelToken Life() const;
    // Fires also when a pool takes the object back.
    CancelToken Use() const;

    // The fields that content can set and bind; see Fields.h. Use FIELDS_OF for plain lists.
    virtual void Describe(Fields&) {}

protected:
    // Once, inside the call that builds or first activates the object.
    virtual void OnCreated() {}
    // At each activation and deactivation, inside the call.
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    // Once, before the first OnUpdate.
    virtual void OnStarted() {}
    // Each frame, in order of creation; also at time scale 0.
    virtual void OnUpdate() {}
    // Each frame, after all updates and tweens: for what follows others.
    virtual void OnLateUpdate() {}
    virtual void OnDestroyed() {}
    // The object hangs below another parent, before any activation that comes of it.
    virtual void OnParentChanged(bool /*keptWorldPlace*/) {}
    // A direct child came, went, was switched on or off, or took another place in the order.
    virtual void OnChildrenChanged() {}
    virtual void OnTriggerEnter(Collider2D&) {}
    virtual void OnTriggerExit(Collider2D&) {}
    virtual void OnApplicationQuit() {}
    // Once after an area or template was built, before any OnCreated and also when it is authored inactive: for lists
    // that a designer would otherwise keep by hand.
    virtual void OnAuthored() {}
    // Runs at each SetEnabled, also when nothing changes.
    virtual void OnSwitched() {}

    // For base classes of many components, such as renderers, colliders and managers, which list themselves here. These
    // hooks run beside those above, so that derived classes can override the others without calling their base. The
    // base class marks its own as final.
    virtual bool KindCreated() { return true; }  // before OnCreated; false: one too many, no hook of its own ever runs
    virtual void KindEnabled() {}                // before OnEnabled
    virtual void KindDisabled() {}               // after OnDisabled
    virtual void KindDestroyed() {}              // after OnDestroyed

private:
    friend class SceneObject;
    friend class World;
    friend class Physics2D;
    template<class T> friend std::shared_ptr<T> MakeComponent();

    SceneObject* _object = nullptr;
    bool _enabled = true, _created = false, _active = false, _started = false, _hasLeft = false;
    bool _updates = false, _updatesLate = false;
};

#define FIELDS_OF(Base, ...)                                                                                           \
    void Describe(Fields& f) override                                                                                  \
    {                                                                                                                  \
        Base::Describe(f);                                                                                             \
        f.AddAll(NAMED(__VA_ARGS__));                                                                                  \
    }

// Tells which per-frame hooks a class overrides, so that only those are called.
template<class T> struct HookProbe : T
{
    template<class P = HookProbe> static constexpr bool Updates()
    {
        if constexpr (requires { &P::OnUpdate; })
            return !std::is_same_v<decltype(&P::OnUpdate), void (Component::*)()>;
        return true;
    }
    template<class P = HookProbe> static constexpr bool UpdatesLate()
    {
        if constexpr (requires { &P::OnLateUpdate; })
            return !std::is_same_v<decltype(&P::OnLateUpdate), void (Component::*)()>;
        return true;
    }
};
