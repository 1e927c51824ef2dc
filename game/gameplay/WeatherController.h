#pragma once

#include "engine/drawing/Tween.h"
#include "engine/objects/ObjectFields.h"

ENUM(WeatherType, RainNormal = 0, Wind, RainHeavy, Snow, Ash)

// One kind of weather: what falls are the particles below its object. It is seen only in some chunks, and ends for good
// when it has been seen for some time; one without a time belongs to its land and never ends.
class WeatherByMap : public Component
{
public:
    WeatherType Type() const { return _weatherType; }
    bool BelongsToLand() const { return _timeActive <= 0; }
    void Activate();
    void ChangeChunk(const std::string& currentChunk);

    FIELDS_OF(Component, _weatherType, _listChunkCanActive, _timeActive, _overlayGroup)

protected:
    void OnUpdate() override;

private:
    void Play();
    void Stop();
    Task<> Hide(float secondToDeActive);
    void FadeOverlay(float to);

    WeatherType _weatherType = WeatherType::RainNormal;
    std::vector<std::string> _listChunkCanActive;
    float _timeActive = 0;           // seconds
    Ref<SceneObject> _overlayGroup;  // what it does to the whole view, and to the ear; may be absent
    Tween _overlayFade;
    bool _isActive = false, _isPlaying = false;
    float _timeCountActive = 0;
};

// Draws the passing weather each time the valley is entered, and shows what belongs to the chunk that the camera looks
// at. The weathers stand below it.
class WeatherController : public Component
{
public:
    int32_t percentagePerWeather = 0;  // how likely each of them is

    FIELDS_OF(Component, percentagePerWeather)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    std::vector<Ref<WeatherByMap>> _weathersByMap;
    std::string _currentChunk;
};
