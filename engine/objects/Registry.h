#pragma once

#include "engine/objects/SceneObject.h"

#include <string_view>

// The component classes that content files may name. Each library lists its own in one function, which the program
// calls at its start: Components::Register<Image>("Image");
namespace Components
{
using Factory = std::shared_ptr<Component> (*)();

void Register(std::string_view name, Factory factory);
Factory Find(std::string_view name);  // none for an unknown name
std::vector<std::string> Names();

template<class T> void Register(std::string_view name)
{
    Register(name, +[]() -> std::shared_ptr<Component> { return MakeComponent<T>(); });
}
}
