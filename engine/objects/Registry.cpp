/*
 * Maps class names to factories for Components, resolves object names as seen from one object, and
 * turns "object.Action" strings from content into callables. BindActions does the last in two
 * steps: it asks the ObjectScope for the object, then that object's components in turn for the
 * action. The factories sit in one shared map, so a name must be registered before
 * Components::Find can answer for it.
 */
#include "engine/objects/Registry.h"

#include "engine/objects/ObjectFields.h"

#include <map>

namespace
{
std::map<std::string, Components::Factory, std::less<>>& Factories()
{
    static std::map<std::string, Components::Factory, std::less<>> factories;
    return factories;
}
}

void Components::Register(std::string_view name, Factory factory)
{
    // A name registered twice keeps the later factory.
    Factories().insert_or_assign(std::string(name), factory);
}

Components::Factory Components::Find(std::string_view name)
{
    auto found = Factories().find(name);
    return found == Factories().end() ? nullptr : found->second;
}

std::vector<std::string> Components::Names()
{
    std::vector<std::string> names;
    for (auto& [name, factory] : Factories())
        names.push_back(name);
    return names;
}

SceneObject* ObjectScope::Find(std::string_view name) const
{
    if (name == "self")
        return &_own;
    if (name == "root")
    {
        SceneObject* root = &_own;
        while (root->Parent())
            root = root->Parent();
        return root;
    }
    // Searches outward, so the nearest match wins: each ancestor is tried by its own name, then
    // its subtree, before the next one up.
    for (SceneObject* around = &_own; around; around = around->Parent())
    {
        if (around->Name() == name)
            return around;
        if (auto* found = around->Find(name))
            return found;
    }
    return nullptr;
}

void BindActions(const Json& from, Fields& f, const std::function<void(std::function<void()>)>& add)
{
    auto* scope = dynamic_cast<ObjectScope*>(f.Scope());
    std::vector<std::string> names;
    FieldType<std::vector<std::string>>::Read(from, names, f);
    for (auto& name : names)
    {
        // Splits at the last dot, so "Shop.Panel.Close" looks for an object named "Shop.Panel" and
        // its action "Close".
        size_t dot = name.rfind('.');
        SceneObject* object = scope && dot != std::string::npos ? scope->Find(name.substr(0, dot)) : nullptr;
        if (!object)
            throw FieldError("\"" + name + "\" names no object's action");
        std::function<void()> action;
        for (auto& component : object->Components())
            if ((action = Fields::FindAction(*component, std::string_view(name).substr(dot + 1))))
                break;
        if (!action)
            throw FieldError("no action \"" + name + "\"");
        add(action);
    }
}
