#pragma once

#include "engine/sound/Filters.h"
#include "game/core/Singleton.h"

// One filter of a group, with its settings.
struct FilterEntry
{
    virtual ~FilterEntry() = default;
    virtual void AddFilterTo(SceneObject& object) const = 0;
};

template<class Settings> struct FilterEntryOf : FilterEntry, Settings
{
    void AddFilterTo(SceneObject& object) const override
    {
        static_cast<Settings&>(object.Add<AudioFilterOf<Settings>>()) = *this;
    }
};
using FilterEntryReverb = FilterEntryOf<ReverbSettings>;
using FilterEntryLowPass = FilterEntryOf<LowPassSettings>;
using FilterEntryHighPass = FilterEntryOf<HighPassSettings>;
using FilterEntryEcho = FilterEntryOf<EchoSettings>;
using FilterEntryChorus = FilterEntryOf<ChorusSettings>;
using FilterEntryDistortion = FilterEntryOf<DistortionSettings>;

// Filters that are put on a sound together. The group's name is that of its object.
class FilterGroup : public Component
{
public:
    bool enableReverbFilter = false, enableLowPassFilter = false, enableHighPassFilter = false,
         enableEchoFilter = false, enableChorusFilter = false, enableDistortionFilter = false;
    int32_t orderReverbFilter = 0, orderLowPassFilter = 1, orderHighPassFilter = 2, orderEchoFilter = 3,
            orderChorusFilter = 4, orderDistortionFilter = 5;
    FilterEntryReverb reverbFilter;
    FilterEntryLowPass lowPassFilter;
    FilterEntryHighPass highPassFilter;
    FilterEntryEcho echoFilter;
    FilterEntryChorus chorusFilter;
    FilterEntryDistortion distortionFilter;

    // Collects the enabled filters. Throws std::invalid_argument when two have the same order.
    void Init();
    void AddFiltersTo(SceneObject& object) const;

    FIELDS_OF(Component, enableReverbFilter, enableLowPassFilter, enableHighPassFilter, enableEchoFilter,
              enableChorusFilter, enableDistortionFilter, orderReverbFilter, orderLowPassFilter, orderHighPassFilter,
              orderEchoFilter, orderChorusFilter, orderDistortionFilter, reverbFilter, lowPassFilter, highPassFilter,
              echoFilter, chorusFilter, distortionFilter)

private:
    std::map<int32_t, const FilterEntry*> OrderedFilterEntriesDictionary;
};

// Knows the groups below it by name.
class FilterManager : public SceneSingleton<FilterManager>
{
public:
    // Puts the group's filters in place of those the object has; false for an unknown name, which changes nothing.
    bool SetFilter(SceneObject& object, const std::string& filterName);
    void RemoveAllFilters(SceneObject& object);

protected:
    void OnCreated() override;

private:
    std::map<std::string, FilterGroup*, std::less<>> _filterGroupsDictionary;
};
