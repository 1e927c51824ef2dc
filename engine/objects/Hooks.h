#pragma once

#include "engine/base/Log.h"
#include "engine/objects/SceneObject.h"

// Calls a component's hook. An error is logged, and the frame goes on.
template<class F> void RunHook(const char* hook, const Component& component, F call)
{
    try
    {
        call();
    }
    catch (const Cancelled&)
    {
    }
    catch (const std::exception& error)
    {
        Log::Error("{} of \"{}\": {}", hook, component.Object().Name(), error.what());
    }
}
