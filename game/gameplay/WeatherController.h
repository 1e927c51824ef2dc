#pragma once

#include "engine/drawing/Tween.h"
#include "engine/objects/ObjectFields.h"

ENUM(WeatherType, RainNormal = 0, Wind, RainHeavy, Snow, Ash)

// One kind of weather, with its particles as children. It is seen only in some chunks, and ends for good after some
// time, wherever the player has been meanwhile.
class WeatherByMap : public Component
{
public:
    WeatherType Type() const { return _weatherType; }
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
    Ref<SceneObject> _overlayGroup;  // the weather's effect on the whole view, and its sound; may be absent
    Tween _overlayFade;
    bool _isActive = false, _isPlaying = false;
    float _timeCountActive = 0;
};

// Chooses the weather at random each time the valley is entered, and shows the weather of the chunk where the camera
// is. All weathers are children of this object.
class WeatherController : public Component
{
public:
    int32_t percentagePerWeather = 0;  // chance of each weather

    FIELDS_OF(Component, percentagePerWeather)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    std::vector<Ref<WeatherByMap>> _weathersByMap;
    std::string _currentChunk;
};
