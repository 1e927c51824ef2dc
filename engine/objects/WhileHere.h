#pragma once

#include "engine/objects/Component.h"

// A callback that others may keep: it does nothing once its owner is destroyed.
//
//     ShowInsufficientResource(price, WhileHere(*this, [this] { Upgrade(); }));
template<class F> auto WhileHere(const Component& owner, F action)
{
    return [owner = Ref(owner), action = std::move(action)](const auto&... arguments)
    {
        if (owner)
            action(arguments...);
    };
}
