/*
 * Keeps the tree of scene objects: parents hold their children by shared_ptr, children point back
 * with a raw pointer, and a root points to its Scene instead. A change of place only sets _moved
 * down the subtree, and World() recomputes matrices when asked. A change of activity goes through
 * UpdateActivity, which collects the objects that flipped; their hooks run afterwards through
 * World::Activate or Deactivate, once the flags agree again. s_hierarchyVersion, raised by the
 * methods here that change order or activity, tells PlaceInHierarchy when to renumber.
 */
#include "engine/objects/SceneObject.h"

#include "engine/base/Log.h"
#include "engine/base/Scratch.h"
#include "engine/drawing/Tween.h"
#include "engine/objects/World.h"

void ThrowAbsent(std::string_view function)
{
    // Cuts the type out of the compiler's text: from "[with T = Door]" it takes "Door", ending at
    // the first ; or ] after it.
    size_t type = function.rfind("T = ") + 4;
    throw std::runtime_error(
        fmt::format("the {} it needs is not there", function.substr(type, function.find_first_of(";]", type) - type)));
}

bool Component::IsActiveAndEnabled() const
{
    return _enabled && _object && _object->IsActiveInHierarchy();
}
CancelToken Component::Life() const
{
    return _object->LifeToken();
}
CancelToken Component::Use() const
{
    return _object->UseToken();
}

SceneObject& SceneObject::Create(std::string name, SceneObject* parent)
{
    auto object = std::make_shared<SceneObject>();
    object->_name = std::move(name);
    object->_parent = parent;
    // Set directly, since a new object has no components whose hooks would have to run.
    object->_isActiveInHierarchy = !parent || parent->_isActiveInHierarchy;
    if (!parent)
        object->_scene = &World::Active();
    (parent ? parent->_children : World::Active().roots).push_back(object);
    s_hierarchyVersion++;
    return *object;
}

// A task may keep a child longer.
SceneObject::~SceneObject()
{
    for (auto& child : _children)
        child->_parent = nullptr;
}

void SceneObject::SetActive(bool active)
{
    if (active == _isActive)
        return;
    _isActive = active;
    Scratch<SceneObject*> changed;
    UpdateActivity(!_parent || _parent->_isActiveInHierarchy, changed);
    if (_parent)
        _parent->TellChildrenChanged();
    active ? World::Activate(changed) : World::Deactivate(changed);
}

void SceneObject::TellChildrenChanged()
{
    for (auto& component : _components)
        component->OnChildrenChanged();
}

// Objects outside a running scene (under construction) are never active.
void SceneObject::UpdateActivity(bool parentActive, std::vector<SceneObject*>& changed)
{
    if (!_parent && !_scene)
        parentActive = false;
    bool active = parentActive && _isActive;
    // Children depend on their parent through this value only, so if it stays the same the subtree
    // is already right.
    if (active == _isActiveInHierarchy)
        return;
    _isActiveInHierarchy = active;
    s_hierarchyVersion++;
    changed.push_back(this);
    for (auto& child : _children)
        child->UpdateActivity(active, changed);
}

bool SceneObject::IsBelow(const SceneObject& other) const
{
    for (auto* object = this; object; object = object->_parent)
        if (object == &other)
            return true;
    return false;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlace)
{
    if ((parent == _parent && (parent || _scene)) || _gone)
        return;
    if (parent && parent->IsBelow(*this))
    {
        Log::Error("\"{}\" can't hang below itself", _name);
        return;
    }
    // Read before the detaching, as afterwards the old parent no longer counts.
    Vec2 position = Position(), scale = WorldScale();
    float rotation = Rotation();

    // The old parent's list may hold the last reference; this one carries the object over to the
    // new list.
    auto self = std::static_pointer_cast<SceneObject>(shared_from_this());
    World::Detach(*this);
    _parent = parent;
    _scene = parent ? nullptr : &World::Active();
    (parent ? parent->_children : _scene->roots).push_back(self);
    s_hierarchyVersion++;
    MarkMoved();
    if (keepWorldPlace)
    {
        Vec2 outer = parent ? parent->WorldScale() : Vec2{1, 1};
        SetPosition(position);
        // World scale 2 below a parent of scale 4 gives a local scale of 0.5. An outer scale of 0
        // can't be divided out, so that axis keeps its local scale.
        SetLocalScale({outer.x ? scale.x / outer.x : _localScale.x, outer.y ? scale.y / outer.y : _localScale.y});
        SetRotation(rotation);
    }
    for (auto& component : _components)
        component->OnParentChanged(keepWorldPlace);
    if (parent)
        parent->TellChildrenChanged();

    // Detach left the activity flag alone, so a move between two active parents flips nothing and
    // runs no activation hooks.
    Scratch<SceneObject*> changed;
    UpdateActivity(!parent || parent->_isActiveInHierarchy, changed);
    _isActiveInHierarchy ? World::Activate(changed) : World::Deactivate(changed);
}

size_t SceneObject::SiblingIndex() const
{
    if (!_parent && !_scene)
        return 0;
    auto& siblings = _parent ? _parent->_children : _scene->roots;
    return size_t(std::find_if(siblings.begin(), siblings.end(), [&](auto& o) { return o.get() == this; }) -
                  siblings.begin());
}

void SceneObject::SetSiblingIndex(size_t index)
{
    if (!_parent && !_scene)
        return;
    auto& siblings = _parent ? _parent->_children : _scene->roots;
    // Clamped, so SIZE_MAX means last. Moving B from 1 to 3 in A B C D rotates the range to A C D
    // B.
    size_t from = SiblingIndex(), to = std::min(index, siblings.size() - 1);
    s_hierarchyVersion += from != to;
    auto first = siblings.begin();
    if (from < to)
        std::rotate(first + long(from), first + long(from) + 1, first + long(to) + 1);
    else
        std::rotate(first + long(to), first + long(from), first + long(from) + 1);
    if (_parent && from != to)
        _parent->TellChildrenChanged();
}

const SceneObject::Place& SceneObject::PlaceInHierarchy() const
{
    static uint32_t numbered = 0;
    // The first call after a change numbers the active objects of all scenes in one depth-first
    // pass; later calls just read. If the first root has two leaf children, it gets 0 to 3 and
    // they get 1 to 2 and 2 to 3, as end is one past the last.
    if (std::exchange(numbered, s_hierarchyVersion) != s_hierarchyVersion)
    {
        uint32_t next = 0;
        auto number = [&](auto& self, const SceneObject& object) -> void
        {
            if (!object._isActiveInHierarchy)
                return;
            object._place.first = next++;
            for (auto& child : object._children)
                self(self, *child);
            object._place.end = next;
        };
        for (auto& scene : World::Scenes())
            for (auto& root : scene->roots)
                number(number, *root);
    }
    return _place;
}

SceneObject* SceneObject::Find(std::string_view name) const
{
    for (auto& child : _children)
        if (child->_name == name)
            return child.get();
    for (auto& child : _children)
        if (auto* found = child->Find(name))
            return found;
    return nullptr;
}

void SceneObject::MarkMoved()
{
    // A marked object has only marked descendants, since World() clears a parent's flag before its
    // child's. So the walk can stop here.
    if (_moved)
        return;
    _moved = true;
    for (auto& child : _children)
        child->MarkMoved();
}

const Matrix& SceneObject::World() const
{
    if (_moved)
    {
        Matrix local = Matrix::Place(_localPosition, _localRotation, _localScale);
        _world = _parent ? _parent->World() * local : local;
        _moved = false;
    }
    return _world;
}

Vec2 SceneObject::Position() const
{
    const Matrix& world = World();
    return {world.x, world.y};
}

void SceneObject::SetPosition(Vec2 position)
{
    SetLocalPosition(_parent ? _parent->World().Inverse() * position : position);
}

void SceneObject::SetLocalPosition(Vec2 position)
{
    if (position == _localPosition)
        return;
    _localPosition = position;
    MarkMoved();
}

float SceneObject::Rotation() const
{
    if (!_parent)
        return _localRotation;
    // Below a mirrored parent the local angle turns the other way: with the parent at 30 degrees,
    // a local 10 gives 20. SetRotation flips the sign back.
    return _parent->Rotation() + (_parent->World().Determinant() < 0 ? -_localRotation : _localRotation);
}

void SceneObject::SetRotation(float degrees)
{
    float outer = _parent ? degrees - _parent->Rotation() : degrees;
    SetLocalRotation(_parent && _parent->World().Determinant() < 0 ? -outer : outer);
}

void SceneObject::SetLocalRotation(float degrees)
{
    if (degrees == _localRotation)
        return;
    _localRotation = degrees;
    MarkMoved();
}

void SceneObject::SetLocalScale(Vec2 scale)
{
    if (scale == _localScale)
        return;
    _localScale = scale;
    MarkMoved();
}

Vec2 SceneObject::WorldScale() const
{
    return _parent ? _parent->WorldScale() * _localScale : _localScale;
}

void SceneObject::Attach(std::shared_ptr<Component> component)
{
    component->_object = this;
    _components.push_back(std::move(component));
}

void SceneObject::EndUse()
{
    _isInUse = false;
    _use++;
    _useEnd.Renew();
    // Components carry their own use number, which a UseRef to them compares, so it must grow as
    // well.
    for (auto& component : _components)
        component->_use++;
    Tweens::KillOf(*this);
    for (auto& child : _children)
        child->EndUse();
}

void SceneObject::Survive()
{
    if (_gone)
        return;
    auto self = std::static_pointer_cast<SceneObject>(shared_from_this());
    // Goes through the running scene first, which keeps the world place and settles activity. Then
    // the root moves to the front scene, which TakeOver does not bury.
    SetParent(nullptr);
    World::Detach(*this);
    _scene = World::Scenes().front().get();
    _scene->roots.push_back(std::move(self));
    s_hierarchyVersion++;
}
