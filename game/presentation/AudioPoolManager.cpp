/*
 * Keeps pools of objects with an audio source, one pool for each template name. When the manager
 * is created it lets the creators found in its children ask for their pools. A caller then takes
 * an object with GetObject and hands it back with ReturnObject, which switches it off and puts it
 * at the end of the queue. A pool that runs empty makes more objects instead of failing.
 */
#include "game/presentation/AudioPoolManager.h"

#include "engine/content/Templates.h"

AudioPoolObjectHolder::AudioPoolObjectHolder(std::string objectTemplate, SceneObject& parentTransform, int32_t poolSize)
    : _objectTemplate(std::move(objectTemplate)), _parentTransform(parentTransform), _poolSize(std::max(poolSize, 1))
{
    // The pool must be filled first, since the settings are copied from its front object before a
    // sound can change them. The minimum size of 1 makes sure that there is a front object.
    Fill();
    _settings = *_poolObjects.front()->Get<AudioSource>();
}

void AudioPoolObjectHolder::Fill()
{
    for (int32_t i = 0; i < _poolSize; i++)
    {
        auto& instance = Templates::Instantiate(_objectTemplate, _parentTransform.Get(), false);
        instance.GetOrAdd<AudioSource>();
        _poolObjects.push_back(instance);
    }
}

SceneObject& AudioPoolObjectHolder::GetObject(bool isActive)
{
    // A waiting source still hangs below the object where it last played, and may have been destroyed with that.
    while (!_poolObjects.empty() && !_poolObjects.front())
        _poolObjects.pop_front();
    // With a pool size of 4, a fifth object taken while four are out makes four more.
    if (_poolObjects.empty())
        Fill();
    SceneObject& instance = *_poolObjects.front();
    _poolObjects.pop_front();
    // The last user may have changed volume or other settings. The cast assigns only the settings
    // part of the source.
    static_cast<AudioSourceSettings&>(*instance.Get<AudioSource>()) = _settings;
    instance.SetActive(isActive);
    return instance;
}

void AudioPoolObjectHolder::ReturnObject(SceneObject& instance)
{
    instance.SetActive(false);
    // An object returned twice is queued once, or two sounds would later share it.
    if (std::ranges::find(_poolObjects, &instance, &Ref<SceneObject>::Get) == _poolObjects.end())
        _poolObjects.push_back(instance);
}

void AudioPoolManager::OnCreated()
{
    for (auto* creator : Object().GetAllInChildren<AudioPoolObjectCreator>(true))
        creator->Init(*this);
}

void AudioPoolManager::CreatePool(const std::string& objectTemplate, SceneObject& parentTransform, int32_t poolSize)
{
    // The first request for a template decides parent and size; later ones change nothing.
    if (!AudioPoolObjectsDictionary.contains(objectTemplate))
        AudioPoolObjectsDictionary.emplace(objectTemplate,
                                           AudioPoolObjectHolder(objectTemplate, parentTransform, poolSize));
}

SceneObject& AudioPoolManager::GetObject(const std::string& objectTemplateName, bool isActive)
{
    auto found = AudioPoolObjectsDictionary.find(objectTemplateName);
    if (found == AudioPoolObjectsDictionary.end())
        throw std::out_of_range("no pool of audio sources \"" + objectTemplateName + "\"");
    return found->second.GetObject(isActive);
}

void AudioPoolManager::ReturnObject(SceneObject& instance)
{
    // The pool is found by the object's name, so that must still equal the template's name on
    // return.
    auto found = AudioPoolObjectsDictionary.find(instance.Name());
    if (found == AudioPoolObjectsDictionary.end())
        throw std::out_of_range("no pool of audio sources \"" + instance.Name() + "\"");
    found->second.ReturnObject(instance);
}

void AudioPoolObjectCreator::Init(AudioPoolManager& poolManager)
{
    poolManager.CreatePool(objectTemplate, Object(), size);
}
