#pragma once

#include "engine/drawing/Tween.h"
#include "game/core/Singleton.h"

// The parked instances of one template.
class PoolObjectHolder
{
public:
    // Makes the first `poolSize` instances at once; throws when no template has that key.
    PoolObjectHolder(std::string objectTemplate, Transform& parentTransform, int32_t poolSize);

    SceneObject& Get();  // switched off; makes more when none is left
    void Return(SceneObject& object);

private:
    void Grow();

    std::string _objectTemplate;
    Ref<Transform> _parentTransform;
    int32_t _poolSize;
    std::vector<Ref<SceneObject>> _pooledObjectsQueue;  // some may have been destroyed with what they hung on
};

// Hands out scene objects by their template's key and takes them back for the next who asks: effects, shots, floating
// numbers. An instance bears the key as its name; it keeps the place it had when it came back.
//
//     SceneObject* effect = co_await PoolManager::Get("object_explode_effect", token);
//     effect->SetPosition(place);
class PoolManager : public SceneSingleton<PoolManager>
{
public:
    // Never none. Waits only for the first instance of a key in a scene; later ones are there within the call.
    static Task<SceneObject*> Get(std::string key, CancelToken token = {}, bool isActive = true);

    // Switches it off and ends its use. What is no pool's object is only switched off; what is back already stays.
    static void Remove(SceneObject& object);

private:
    std::map<std::string, PoolObjectHolder, std::less<>> _poolObjectHoldersDictionary;
};

// Hands its object back some time after it was switched on, by the game's time.
class ReturnPool : public Component
{
public:
    virtual float ReturnDelayTime() const = 0;

protected:
    void OnEnabled() override;
    void OnDisabled() override { _return.Kill(); }
    virtual void InvokeReturnPool();

private:
    Tween _return;
};

// After a set time, or when the last of its particles must have gone.
class AutoReturnPool : public ReturnPool
{
public:
    float returnDelayTime = 1;
    bool isReturnByParticleTime = false;

    float ReturnDelayTime() const override;
    FIELDS_OF(ReturnPool, returnDelayTime, isReturnByParticleTime)
};

class ReturnPoolAfterDuration : public ReturnPool
{
public:
    float duration = 1;

    float ReturnDelayTime() const override { return duration; }
    FIELDS_OF(ReturnPool, duration)
};
