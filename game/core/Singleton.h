#pragma once

#include "engine/objects/World.h"

#include <string_view>

// The class's own name, as written in the source.
template<class T> constexpr std::string_view ClassName()
{
    std::string_view signature = __PRETTY_FUNCTION__;
    std::string_view name = signature.substr(signature.find("T = ") + 4);
    name = name.substr(0, name.find_first_of("];"));
    return name.substr(name.rfind(':') + 1);
}

// Base of a manager that is one component in each scene and ends with it: `class TickManager : public
// SceneSingleton<TickManager>`. A game mode may derive its own manager from such a class; Instance() then returns that.
template<class T> class SceneSingleton : public Component
{
public:
    // The registered instance; else one that stands in the scene; else a new one on an object of its own.
    static T& Instance()
    {
        if (T* known = Existing())
            return *known;
        s_instance = World::Find<T>();
        if constexpr (!std::is_abstract_v<T>)
            if (!s_instance)
            {
                auto& object = SceneObject::Create("[Singleton]" + std::string(ClassName<T>()));
                s_instance = object.Add<T>();
            }
        return *s_instance;
    }

    // Creates nothing.
    static T* Existing() { return s_instance.Get(); }

protected:
    // Runs once this instance is registered, before its OnCreated.
    virtual void RegisterInstance() {}

    // A second instance removes itself, and none of its hooks run.
    bool KindCreated() final
    {
        if (!s_instance)
            s_instance = static_cast<T*>(this);
        IsRegistered() ? RegisterInstance() : Object().Destroy();
        return IsRegistered();
    }

    bool IsRegistered() const { return s_instance.Get() == this; }

private:
    static inline Ref<T> s_instance;
};

// Base of a manager that is one component for the whole run. The first instance stays when scenes change; an instance
// that a later scene brings removes itself.
template<class T> class PersistentSingleton : public Component
{
public:
    static T& Instance()
    {
        if (T* known = Existing())
            return *known;
        T* found = World::Find<T>();
        if (!found)
        {
            found = &SceneObject::Create(std::string(ClassName<T>())).template Add<T>();
            found->Object().SetName(std::string(ClassName<T>()));
        }
        else
            found->Keep();
        return *found;
    }

    static T* Existing() { return s_instance.Get(); }

protected:
    virtual void RegisterInstance() {}

    bool KindCreated() final
    {
        if (!s_instance)
            Keep();
        IsRegistered() ? RegisterInstance() : Object().Destroy();
        return IsRegistered();
    }

    bool IsRegistered() const { return s_instance.Get() == this; }

private:
    void Keep()
    {
        s_instance = static_cast<T*>(this);
        Object().Survive();
        Object().SetName("[PersistentSingleton] " + std::string(ClassName<T>()));
    }

    static inline Ref<T> s_instance;
};

// One plain object per class, made when it is first asked for: Singleton::Of<PlayerService>().
struct Singleton
{
    template<class T> static T& Of()
    {
        static T instance;
        return instance;
    }
};
