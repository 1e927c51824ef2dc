#pragma once

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

#include <span>
#include <string>
#include <vector>

class SceneObject;
using Transform = SceneObject;  // an object is its own transform

// A thing in a scene: a name, a place, a layer, children and components. Switching it off silences all below it.
class SceneObject final : public Kept
{
public:
    // A new, empty, active object in the running scene, or below `parent`.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

    // 0 to 31. The layer decides which colliders notice the object's own, and which queries find it.
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }

    bool IsActive() const { return _isActive; }  // its own switch
    bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }
    // Runs the hooks of all that becomes active or inactive inside the call.
    void SetActive(bool active);

    // The object goes at the end of the frame; until then it is there.
    void Destroy();

    SceneObject* Parent() const { return _parent; }
    void SetParent(SceneObject* parent, bool keepWorldPlace = true);  // null: to the top of the running scene
    std::span<const std::shared_ptr<SceneObject>> Children() const { return _children; }
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);  // later siblings are drawn over earlier ones
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(SIZE_MAX); }
    bool IsBelow(const SceneObject& other) const;  // itself included

    // The place of an active object among all others in drawing order. All objects below it have places between `first`
    // and `end`. The numbers hold until HierarchyVersion changes.
    struct Place
    {
        uint32_t first = 0, end = 0;
    };
    const Place& PlaceInHierarchy() const;
    static uint32_t HierarchyVersion() { return s_hierarchyVersion; }

    // By exact name: direct children first, then each one's subtree.
    SceneObject* Find(std::string_view name) const;

    // Angles are in degrees, counter-clockwise. A negative scale mirrors.
    Vec2 Position() const;
    void SetPosition(Vec2 position);
    Vec2 LocalPosition() const { return _localPosition; }
    void SetLocalPosition(Vec2 position);
    float Rotation() const;
    void SetRotation(float degrees);
    float LocalRotation() const { return _localRotation; }
    void SetLocalRotation(float degrees);
    Vec2 LocalScale() const { return _localScale; }
    void SetLocalScale(Vec2 scale);
    Vec2 WorldScale() const;
    const Matrix& World() const;  // from its own space to the world
    Vec2 ToWorld(Vec2 local) const { return World() * local; }
    Vec2 ToLocal(Vec2 world) const { return World().Inverse() * world; }

    // Components by class, base class or interface; also those whose OnCreated has not run yet.
    template<class T> T* Get() const;
    template<class T> std::vector<T*> GetAll() const;
    template<class T> T* GetInChildren(bool includeInactive = false) const;  // itself first, then depth first
    template<class T> std::vector<T*> GetAllInChildren(bool includeInactive = false) const;
    template<class T> T* GetInParents(bool includeInactive = false) const;  // itself first
    template<class T> T& Add();                                             // OnCreated runs inside the call
    template<class T> T& GetOrAdd();
    void RemoveNow(Component& component);
    std::span<const std::shared_ptr<Component>> Components() const { return _components; }

    CancelToken LifeToken() const { return _life.Token(); }
    CancelToken UseToken() const { return CancelToken::Either(_life.Token(), _useEnd.Token()); }

    // For pools, which lend the object out and take it back. EndUse makes references to this use absent, fires
    // UseToken, and kills the tweens of the object and of all below it.
    void BeginUse() { _isInUse = true; }
    void EndUse();
    bool IsInUse() const { return _isInUse; }

    // Stays when the scene changes.
    void Survive();

    // For builders: attaches without running hooks.
    void Attach(std::shared_ptr<Component> component);

    SceneObject() = default;  // use Create
    ~SceneObject() override;

private:
    friend class World;

    void MarkMoved();
    void TellChildrenChanged();
    void UpdateActivity(bool parentActive, std::vector<SceneObject*>& changed);
    template<class T, class F> bool Visit(bool includeInactive, const F& visit) const;

    std::string _name;
    int _layer = 0;
    bool _isActive = true, _isActiveInHierarchy = false, _destroying = false;
    bool _isLeaving = false;  // its last hooks are running
    bool _isInUse = false;    // a pool has lent it out
    SceneObject* _parent = nullptr;
    class Scene* _scene = nullptr;  // set on roots
    std::vector<std::shared_ptr<SceneObject>> _children;
    std::vector<std::shared_ptr<Component>> _components;

    Vec2 _localPosition, _localScale{1, 1};
    float _localRotation = 0;
    mutable Matrix _world;
    mutable bool _moved = true;
    mutable Place _place;
    static inline uint32_t s_hierarchyVersion = 1;

    CancelSource _life, _useEnd;
};

template<class T> T* SceneObject::Get() const
{
    for (auto& component : _components)
        if (auto* found = dynamic_cast<T*>(component.get()))
            return found;
    return nullptr;
}

template<class T> std::vector<T*> SceneObject::GetAll() const
{
    std::vector<T*> all;
    for (auto& component : _components)
        if (auto* found = dynamic_cast<T*>(component.get()))
            all.push_back(found);
    return all;
}

template<class T, class F> bool SceneObject::Visit(bool includeInactive, const F& visit) const
{
    if (!includeInactive && !_isActiveInHierarchy)
        return false;
    for (auto& component : _components)
        if (auto* found = dynamic_cast<T*>(component.get()))
            if (visit(found))
                return true;
    for (auto& child : _children)
        if (child->Visit<T>(includeInactive, visit))
            return true;
    return false;
}

template<class T> T* SceneObject::GetInChildren(bool includeInactive) const
{
    T* first = nullptr;
    Visit<T>(includeInactive, [&](T* found) { return first = found, true; });
    return first;
}

template<class T> std::vector<T*> SceneObject::GetAllInChildren(bool includeInactive) const
{
    std::vector<T*> all;
    Visit<T>(includeInactive, [&](T* found) { return all.push_back(found), false; });
    return all;
}

template<class T> T* SceneObject::GetInParents(bool includeInactive) const
{
    for (auto* object = this; object; object = object->_parent)
        if (includeInactive || object->_isActiveInHierarchy)
            if (T* found = object->Get<T>())
                return found;
    return nullptr;
}

template<class T> std::shared_ptr<T> MakeComponent()
{
    auto component = std::make_shared<T>();
    component->Component::_updates = HookProbe<T>::Updates();
    component->Component::_updatesLate = HookProbe<T>::UpdatesLate();
    return component;
}

class World;
void RunHooksOfAdded(Component& component);

template<class T> T& SceneObject::Add()
{
    auto component = MakeComponent<T>();
    T& result = *component;
    Attach(std::move(component));
    RunHooksOfAdded(result);
    return result;
}

template<class T> T& SceneObject::GetOrAdd()
{
    T* found = Get<T>();
    return found ? *found : Add<T>();
}
