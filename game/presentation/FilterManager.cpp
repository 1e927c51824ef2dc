/*
 * Puts named groups of audio filters on objects. On creation the manager has each group below it
 * sort its enabled filters by order number, then files the group under its object's name.
 * SetFilter looks the name up, clears the object's old filters and adds those of the group.
 */
#include "game/presentation/FilterManager.h"

#include <stdexcept>

void FilterGroup::Init()
{
    // Clearing first lets Init run again without meeting its own earlier entries as duplicates.
    OrderedFilterEntriesDictionary.clear();
    auto add = [&](bool isEnabled, int32_t order, const FilterEntry& entry)
    {
        // The map points at the entries inside this component. A disabled filter takes up no order
        // number, so it cannot clash.
        if (isEnabled && !OrderedFilterEntriesDictionary.emplace(order, &entry).second)
            throw std::invalid_argument("two filters of \"" + Object().Name() + "\" have the order " +
                                        std::to_string(order));
    };
    add(enableReverbFilter, orderReverbFilter, reverbFilter);
    add(enableLowPassFilter, orderLowPassFilter, lowPassFilter);
    add(enableHighPassFilter, orderHighPassFilter, highPassFilter);
    add(enableEchoFilter, orderEchoFilter, echoFilter);
    add(enableChorusFilter, orderChorusFilter, chorusFilter);
    add(enableDistortionFilter, orderDistortionFilter, distortionFilter);
}

void FilterGroup::AddFiltersTo(SceneObject& object) const
{
    // The map runs by ascending order: by default low pass (1) is added before echo (3).
    for (auto& [order, entry] : OrderedFilterEntriesDictionary)
        entry->AddFilterTo(object);
}

void FilterManager::OnCreated()
{
    for (auto* group : Object().GetAllInChildren<FilterGroup>(true))
    {
        group->Init();
        const std::string& name = group->Object().Name();
        // A group whose object has no name is left out and cannot be chosen.
        if (!name.empty() && !_filterGroupsDictionary.emplace(name, group).second)
            throw std::invalid_argument("two filter groups are called \"" + name + "\"");
    }
}

bool FilterManager::SetFilter(SceneObject& object, const std::string& filterName)
{
    auto found = _filterGroupsDictionary.find(filterName);
    if (found == _filterGroupsDictionary.end())
    {
        Log::Error("AudioController, filter with this name does not exist: {}", filterName);
        return false;
    }
    RemoveAllFilters(object);
    found->second->AddFiltersTo(object);
    return true;
}

void FilterManager::RemoveAllFilters(SceneObject& object)
{
    for (auto* filter : object.GetAll<AudioFilter>())
        object.RemoveNow(*filter);
}
