#pragma once

#include "engine/objects/SceneObject.h"

// The way of a sound through its object's filters, in OpenAL's terms: one filter on the whole sound, and effects side
// by side that add to it.
class Route
{
public:
    static constexpr int MAX_EFFECTS = 4;  // for one sound

    // Takes the object's present filters; without an object there are none.
    explicit Route(const SceneObject* object = nullptr);
    void Connect(unsigned source) const;

    static void Forget();  // before the device closes

private:
    template<class Settings> bool Add(const Component& filter);

    float _dry = 1, _highs = 1, _lows = 1;  // gains
    std::vector<unsigned> _effects;
};
