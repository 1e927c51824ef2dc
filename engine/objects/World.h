#pragma once

#include "engine/base/Event.h"
#include "engine/objects/SceneObject.h"

// The top objects of one scene.
class Scene
{
public:
    std::string name;
    std::vector<std::shared_ptr<SceneObject>> roots;
};

// All scenes that are in play, and the steps in which a frame runs their components.
class World
{
public:
    // Finds components in all scenes, by class or interface, also those that will be destroyed at the end of the frame.
    template<class T> static T* Find(bool includeInactive = false)
    {
        for (auto& scene : Scenes())
            for (auto& root : scene->roots)
                if (T* found = root->GetInChildren<T>(includeInactive))
                    return found;
        return nullptr;
    }
    template<class T> static std::vector<T*> FindAll(bool includeInactive = false)
    {
        std::vector<T*> all;
        for (auto& scene : Scenes())
            for (auto& root : scene->roots)
                for (T* found : root->GetAllInChildren<T>(includeInactive))
                    all.push_back(found);
        return all;
    }
    static SceneObject* FindObject(std::string_view name);  // a top object, or anywhere below one

    // The scene in play. There is always one; the survivors have one of their own.
    static Scene& Active();
    static std::span<const std::unique_ptr<Scene>> Scenes();

    // After the new scene's components were created, enabled and started.
    static Event<>& ActiveSceneChanged();

    // Replaces the running scene and all added ones at the end of this frame, with all hooks. `done` is called last.
    static void Replace(std::unique_ptr<Scene> scene, std::function<void()> done);
    static Scene& AddScene(std::unique_ptr<Scene> scene);  // beside the running one, at once
    static void RemoveScene(Scene& scene);                 // at the end of the frame

    // True while a scene or the program ends: no manager should be created on demand then.
    static bool IsGoingDown();

    // The frame's steps.
    static void RunFirstFrames();
    static void RunUpdates();
    static void RunLateUpdates();
    static void RunEndOfFrame();
    static void Quit();                                                   // runs OnApplicationQuit everywhere
    static void Clear();                                                  // destroys everything
    static void Author(Component& component) { component.OnAuthored(); }  // for builders

private:
    friend class SceneObject;
    friend void RunHooksOfAdded(Component&);

    static void Activate(std::span<SceneObject* const> objects);
    static void Deactivate(std::span<SceneObject* const> objects);
    static void Create(Component& component);
    static void Enable(Component& component);
    static void Disable(Component& component);
    static void Leave(Component& component);
    static bool IsLeaving(const SceneObject& object);
    static void SayFarewell(SceneObject& object);
    static void Bury(std::vector<std::shared_ptr<SceneObject>> objects);
    static void BuryMarked();
    static void BuryScenes(size_t first);
    static void TakeOver();
    static void Detach(SceneObject& object);
};
