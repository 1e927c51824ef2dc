/*
 * Runs the life of components and objects: the hooks at activation, the steps of a frame, burial,
 * and the change of scenes. A component passes through Create, Enable, Disable and Leave, guarded
 * by flags so that hooks may call back into the same code; OnStarted and the updates come later,
 * from lists of raw pointers. Destroy and Replace only record a wish, which RunEndOfFrame carries
 * out. Removed components and buried objects stay in s_removed until that step has purged the
 * lists, so the pointers hold during the frame.
 */
#include "engine/objects/World.h"

#include "engine/base/Scratch.h"
#include "engine/drawing/Tween.h"
#include "engine/objects/Hooks.h"
#include "engine/tasks/Wait.h"

namespace
{
// The first scene holds the survivors, the second is the one in play, the others were added.
std::vector<std::unique_ptr<Scene>> s_scenes;
Event<> s_activeSceneChanged;
std::unique_ptr<Scene> s_next;
std::function<void()> s_nextDone;

std::vector<Component*> s_starting;                  // active components that wait for OnStarted
std::vector<Component*> s_updating, s_lateUpdating;  // in order of creation
std::vector<std::shared_ptr<SceneObject>> s_marked;  // to be destroyed
std::vector<std::shared_ptr<Kept>> s_removed;        // kept until no hook of theirs can be running
int s_goingDown = 0;

struct GoingDown
{
    GoingDown() { s_goingDown++; }
    ~GoingDown() { s_goingDown--; }
};

template<class F> void ForEachBelow(SceneObject& object, const F& visit)
{
    visit(object);
    // By index, with size and list read anew each time, because visit may change the children.
    for (size_t i = 0; i < object.Children().size(); i++)
        ForEachBelow(*object.Children()[i], visit);
}

using ComponentList = Scratch<std::shared_ptr<Component>>;

// Copies the shared pointers, so a component that a hook removes stays alive as long as the
// caller's list.
void Collect(std::span<SceneObject* const> objects, ComponentList& components)
{
    for (auto* object : objects)
        components.insert(components.end(), object->Components().begin(), object->Components().end());
}
}

std::span<const std::unique_ptr<Scene>> World::Scenes()
{
    // Creates the survivors' scene and the one in play on demand, so Active can rely on index 1.
    while (s_scenes.size() < 2)
        s_scenes.push_back(std::make_unique<Scene>());
    return s_scenes;
}

Scene& World::Active()
{
    return *Scenes()[1];
}
Event<>& World::ActiveSceneChanged()
{
    return s_activeSceneChanged;
}
bool World::IsGoingDown()
{
    return s_goingDown > 0;
}

SceneObject* World::FindObject(std::string_view name)
{
    for (auto& scene : Scenes())
        for (auto& root : scene->roots)
            if (root->Name() == name)
                return root.get();
    for (auto& scene : Scenes())
        for (auto& root : scene->roots)
            if (auto* found = root->Find(name))
                return found;
    return nullptr;
}

// Hooks

void World::Create(Component& component)
{
    if (component._created || component._gone || IsLeaving(component.Object()))
        return;
    // Set before the hook, so a call from inside it returns at once. If KindCreated returns false
    // the flag drops again, and the next activation retries.
    component._created = true;
    RunHook("Creating", component, [&] { component._created = component.KindCreated(); });
    if (!component._created)
        return;
    if (component._updates)
        s_updating.push_back(&component);
    if (component._updatesLate)
        s_lateUpdating.push_back(&component);
    RunHook("OnCreated", component, [&] { component.OnCreated(); });
}

void World::Enable(Component& component)
{
    if (component._active || component._gone || component._hasLeft || !component._created ||
        !component.Object().IsActiveInHierarchy() || IsLeaving(component.Object()))
        return;
    component._active = true;
    // May list a component twice if it is switched off and on before its first frame;
    // RunFirstFrames skips the second entry through _started.
    if (!component._started)
        s_starting.push_back(&component);
    RunHook("Enabling", component, [&] { component.KindEnabled(); });
    RunHook("OnEnabled", component, [&] { component.OnEnabled(); });
}

void World::Disable(Component& component)
{
    if (!component._active)
        return;
    component._active = false;
    RunHook("OnDisabled", component, [&] { component.OnDisabled(); });
    RunHook("Disabling", component, [&] { component.KindDisabled(); });
}

void World::Leave(Component& component)
{
    if (!component._created || component._gone || std::exchange(component._hasLeft, true))
        return;
    RunHook("OnDestroyed", component, [&] { component.OnDestroyed(); });
    RunHook("Destroying", component, [&] { component.KindDestroyed(); });
}

// Each step checks again, because hooks may switch off or remove the components that come next.
void World::Activate(std::span<SceneObject* const> objects)
{
    ComponentList components;
    Collect(objects, components);
    // This pass ends before the first component is enabled, so OnEnabled can find the rest of the
    // batch created.
    for (auto& component : components)
        if (component->Object().IsActiveInHierarchy())
            Create(*component);
    for (auto& component : components)
        Enable(*component);
}

void World::Deactivate(std::span<SceneObject* const> objects)
{
    ComponentList components;
    Collect(objects, components);
    for (auto& component : components)
        if (!component->Object().IsActiveInHierarchy())
            Disable(*component);
}

void RunHooksOfAdded(Component& component)
{
    if (!component.Object().IsActiveInHierarchy())
        return;
    World::Create(component);
    World::Enable(component);
}

void SceneObject::RemoveNow(Component& component)
{
    auto found = std::find_if(_components.begin(), _components.end(), [&](auto& c) { return c.get() == &component; });
    if (found == _components.end())
        return;
    auto kept = *found;
    _components.erase(found);  // first, or its own hooks could switch it on again or remove it once more
    World::Disable(component);
    World::Leave(component);
    component._gone = true;
    s_removed.push_back(std::move(kept));
}

// The frame's steps

void World::RunFirstFrames()
{
    for (size_t i = 0; i < s_starting.size(); i++)  // OnStarted may switch on more components
    {
        auto* component = s_starting[i];
        if (!component || component->_gone || component->_started || !component->_active || !component->_enabled)
            continue;
        component->_started = true;
        RunHook("OnStarted", *component, [&] { component->OnStarted(); });
    }
    // Components that are switched off themselves go on waiting. Those of inactive objects are listed again at the next
    // activation.
    std::erase_if(s_starting, [](auto* c) { return c->_gone || c->_started || !c->_active; });
}

void World::RunUpdates()
{
    // The count is fixed at the start, so components that a hook adds wait for a later frame. An
    // index stays valid when the list grows, and entries are erased only in RunEndOfFrame.
    for (size_t i = 0, count = s_updating.size(); i < count; i++)
        if (auto* component = s_updating[i];
            component->_started && component->_active && component->_enabled && !component->_gone)
            RunHook("OnUpdate", *component, [&] { component->OnUpdate(); });
}

void World::RunLateUpdates()
{
    for (size_t i = 0, count = s_lateUpdating.size(); i < count; i++)
        if (auto* component = s_lateUpdating[i];
            component->_started && component->_active && component->_enabled && !component->_gone)
            RunHook("OnLateUpdate", *component, [&] { component->OnLateUpdate(); });
}

void World::RunEndOfFrame()
{
    BuryMarked();
    if (s_next)
        TakeOver();
    auto gone = [](auto* component) { return component->_gone; };
    if (!s_removed.empty())
    {
        // The lists hold raw pointers, so they drop the gone components before the clearing below
        // can free the memory.
        std::erase_if(s_starting, gone);
        std::erase_if(s_updating, gone);
        std::erase_if(s_lateUpdating, gone);
        s_removed.clear();
    }
}

void SceneObject::Destroy()
{
    if (_destroying || _gone)
        return;
    _destroying = true;
    s_marked.push_back(std::static_pointer_cast<SceneObject>(shared_from_this()));
}

void World::BuryMarked()
{
    while (!s_marked.empty())  // OnDestroyed may destroy more objects
        Bury(std::exchange(s_marked, {}));
}

// Whether the object, or one above it, is being destroyed.
bool World::IsLeaving(const SceneObject& object)
{
    // Bury sets the flag only on the objects it is given. Looking upward means that a child which
    // a hook moves elsewhere stops counting as leaving by itself.
    for (auto* above = &object; above; above = above->_parent)
        if (above->_isLeaving)
            return true;
    return false;
}

// A hook may save some of the objects, for instance by returning them to their pool. These live on.
void World::SayFarewell(SceneObject& object)
{
    Scratch<SceneObject*> all;
    ForEachBelow(object, [&](SceneObject& o) { all.push_back(&o); });
    ComponentList components;
    Collect(all, components);
    // The OnDisabled pass comes before the OnDestroyed pass, and the tokens fire last. Each pass
    // asks IsLeaving anew, to skip what a hook has saved.
    for (auto& component : components)
        if (IsLeaving(component->Object()))
            Disable(*component);
    for (auto& component : components)
        if (IsLeaving(component->Object()))
            Leave(*component);
    for (auto* o : all)
        if (IsLeaving(*o))
        {
            o->_useEnd.Cancel();
            o->_life.Cancel();
            Tweens::KillOf(*o);
        }
}

// First the last hooks run and the tokens fire, then the tasks of the objects unwind, and only then are the objects
// gone.
void World::Bury(std::vector<std::shared_ptr<SceneObject>> objects)
{
    // The parameter is a copy, as Detach erases from the very roots list that BuryScenes passes
    // in. Objects that were buried already drop out here.
    std::erase_if(objects, [](auto& object) { return object->_gone; });
    if (objects.empty())
        return;
    // All are flagged before any hook runs, so Create and Enable refuse them from then on.
    for (auto& object : objects)
        object->_isLeaving = true;
    for (auto& object : objects)
        SayFarewell(*object);
    Tasks::UnwindCancelled();
    for (auto& object : objects)
    {
        // Walks the tree anew: objects saved by a hook no longer hang here and are not marked
        // gone.
        ForEachBelow(*object,
                     [&](SceneObject& o)
                     {
                         ComponentList components;
                         components.assign(o._components.begin(), o._components.end());
                         for (auto& component : components)
                             Disable(*component);  // components that were only switched on in the meantime
                         for (auto& component : o._components)
                             component->_gone = true;
                         o._gone = true;
                         o._isActiveInHierarchy = false;
                     });
        Detach(*object);
        s_removed.push_back(object);
    }
}

void World::Detach(SceneObject& object)
{
    auto is = [&](auto& other) { return other.get() == &object; };
    // The list may hold the last reference, and the object is still written to below.
    auto keep = object.shared_from_this();
    if (object._parent)
    {
        std::erase_if(object._parent->_children, is);
        object._parent->TellChildrenChanged();
    }
    else if (object._scene)
        std::erase_if(object._scene->roots, is);
    // With neither parent nor scene, UpdateActivity counts the object as inactive.
    // _isActiveInHierarchy itself is left for the caller to bring up to date.
    object._parent = nullptr;
    object._scene = nullptr;
}

// Scenes

void World::Replace(std::unique_ptr<Scene> scene, std::function<void()> done)
{
    // Takes effect in RunEndOfFrame. A second call before that replaces the scene and callback of
    // the first.
    s_next = std::move(scene);
    s_nextDone = std::move(done);
}

// Destroys the scenes from `first` on, also objects that their last hooks create.
void World::BuryScenes(size_t first)
{
    auto isLeft = [&]
    {
        return std::any_of(s_scenes.begin() + long(first), s_scenes.end(),
                           [](auto& scene) { return !scene->roots.empty(); });
    };
    // Last hooks can create new roots, so this repeats until none are left. The limit of 100
    // rounds ends it if hooks go on creating objects.
    for (int round = 0; round < 100 && s_scenes.size() > first && isLeft(); round++)
    {
        for (size_t i = s_scenes.size(); i-- > first;)
            Bury(s_scenes[i]->roots);
        BuryMarked();
    }
}

void World::TakeOver()
{
    Scenes();
    {
        GoingDown down;
        BuryScenes(1);
        // Keeps only the survivors; AddScene then appends the new scene at index 1, where Active
        // finds it.
        s_scenes.resize(1);
    }
    AddScene(std::exchange(s_next, nullptr));
    RunFirstFrames();
    try
    {
        s_activeSceneChanged.Raise();
    }
    catch (const std::exception& error)
    {
        Log::Error("ActiveSceneChanged: {}", error.what());
    }
    // Emptied before the call, so done can itself call Replace without losing the new callback.
    if (auto done = std::exchange(s_nextDone, nullptr))
        done();
}

Scene& World::AddScene(std::unique_ptr<Scene> scene)
{
    Scene& added = *scene;
    if (s_scenes.empty())
        s_scenes.push_back(std::make_unique<Scene>());
    s_scenes.push_back(std::move(scene));
    Scratch<SceneObject*> changed;
    // The whole scene is switched on before any activation hook runs, so hooks find each root in
    // place.
    for (auto& root : added.roots)
    {
        root->_scene = &added;
        root->UpdateActivity(true, changed);
    }
    Activate(changed);
    return added;
}

void World::RemoveScene(Scene& scene)
{
    // Only the objects go, at the end of the frame. The Scene stays listed until TakeOver or Clear
    // drops it.
    for (auto& root : scene.roots)
        root->Destroy();
}

void World::Quit()
{
    GoingDown down;
    // Iterates over a copy of each scene's roots, as a hook may add some. Inactive objects are
    // included, but components that were never created are left out.
    for (auto& scene : Scenes())
        for (auto& root : std::vector(scene->roots))
            for (auto* component : root->GetAllInChildren<Component>(true))
                if (component->_created)
                    RunHook("OnApplicationQuit", *component, [&] { component->OnApplicationQuit(); });
}

void World::Clear()
{
    GoingDown down;
    BuryScenes(0);
    // Dropped before RunEndOfFrame, which would otherwise bring that scene into play.
    s_next.reset();  // OnDestroyed may have asked for another scene
    s_nextDone = nullptr;
    RunEndOfFrame();
    s_scenes.clear();
    s_starting.clear();
    s_updating.clear();
    s_lateUpdating.clear();
    s_activeSceneChanged.Clear();
}
