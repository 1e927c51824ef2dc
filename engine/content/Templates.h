#pragma once

#include "engine/content/Notation.h"
#include "engine/objects/World.h"

// Object templates and scenes, as content files describe them (templates/ and scenes/):
//
//     object toast_text at=(0, 0)       # the name is the template's key
//         Image sprite=Interface[panel]
//         object label off              # authored inactive
//             Label size=28
//         use ui_button close           # another template, here called "close"
//             Label text=General/close  # what stands below changes or extends it, by class and by name
//
// A template may be a variant of another one: "use ui_button ui_button_red" at the beginning of a line.
//
// A key that ends in * serves all keys that begin like it and have no template of their own: "sfx_*".
//
// All objects of a template exist, with all fields set, before the first hook runs.
class Templates
{
public:
    // Creates an object in the running scene or below `parent`. If it is active, its hooks run inside the call. Throws
    // UnknownAsset when no file holds the key.
    static SceneObject& Instantiate(const std::string& key, SceneObject* parent = nullptr, bool active = true);
    static bool Exists(std::string_view key);
    static std::vector<std::string> Keys();
    // The line that puts `part` into a template, or the line where the template begins: "content/templates/sign.txt:3".
    static std::string PlaceOf(const std::string& key, std::string_view part);

    // Builds a scene that does not run yet. The work is spread over frames, so that the present scene keeps moving.
    static Task<std::unique_ptr<Scene>> BuildScene(std::string name, std::function<void(float)> progress,
                                                   CancelToken token);
    static bool HasScene(const std::string& name);

    // Creates an object from a text instead of a file: for tests and tools.
    static SceneObject& InstantiateText(std::string_view text, SceneObject* parent = nullptr);
    // Adds templates until the next Reload: for tests. They replace templates of the files that have the same key.
    static void Add(std::string_view text);

    // Reads all files again. Problems go to `problems`, or to the log.
    static void Reload(std::vector<std::string>* problems = nullptr);
    // Builds all templates and scenes once, to find problems in them.
    static void Check(std::vector<std::string>& problems);
};

// Loads a scene by its name; it replaces the running one.
class SceneLoading
{
public:
    bool IsDone() const { return done; }
    float Progress() const { return progress; }         // 0 to 1
    const std::string& Error() const { return error; }  // why the loading failed; the old scene then stays

    // Starts loading. The new scene takes over at the end of a later frame.
    static std::shared_ptr<SceneLoading> Start(std::string name);
    static std::shared_ptr<SceneLoading> StartAdditive(std::string name);

    bool done = false;
    float progress = 0;
    std::string error;
    Scene* added = nullptr;  // the new scene, when it was loaded beside the running one
};
