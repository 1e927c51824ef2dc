#pragma once

#include "engine/sound/Sound.h"
#include "game/core/Singleton.h"

#include <deque>

// A pool of objects with audio sources, made from one template.
class AudioPoolObjectHolder
{
public:
    AudioPoolObjectHolder(std::string objectTemplate, SceneObject& parentTransform, int32_t poolSize);

    // Resets the audio source to the template's settings.
    SceneObject& GetObject(bool isActive);
    void ReturnObject(SceneObject& instance);

private:
    void Fill();

    std::string _objectTemplate;
    Ref<Transform> _parentTransform;
    int32_t _poolSize;  // made at a time
    std::deque<Ref<SceneObject>> _poolObjects;
    AudioSourceSettings _settings;
};

// Keeps objects with an audio source ready, so that starting a sound makes none in the common case.
class AudioPoolManager : public SceneSingleton<AudioPoolManager>
{
public:
    // Throws std::out_of_range for a name without a pool.
    SceneObject& GetObject(const std::string& objectTemplateName, bool isActive);
    void ReturnObject(SceneObject& instance);
    void CreatePool(const std::string& objectTemplate, SceneObject& parentTransform, int32_t poolSize);

protected:
    void OnCreated() override;

private:
    std::map<std::string, AudioPoolObjectHolder, std::less<>> AudioPoolObjectsDictionary;
};

// Asks for a pool; stands below the manager.
class AudioPoolObjectCreator : public Component
{
public:
    void Init(AudioPoolManager& poolManager);
    FIELDS_OF(Component, objectTemplate, size)

private:
    std::string objectTemplate;
    int32_t size = 1;
};
