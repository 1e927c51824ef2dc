/*
 * Lends out scene objects and parks them, switched off, under the manager's own object.
 * PoolManager::Get makes a holder for a key on first use, takes an instance from it and names it
 * after the key; Remove reads that name to find the holder again. ReturnPool components call
 * Remove by themselves when their time is up.
 */
#include "game/core/PoolManager.h"

#include "engine/content/Assets.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Particles.h"

namespace
{
constexpr int32_t INITIAL_POOL_SIZE = 1;
constexpr float SHORTEST_DELAY = 0.001f;
}

PoolObjectHolder::PoolObjectHolder(std::string objectTemplate, Transform& parentTransform, int32_t poolSize)
    : _objectTemplate(std::move(objectTemplate)), _parentTransform(parentTransform), _poolSize(poolSize)
{
    Grow();
}

// Adds `_poolSize` instances each time; the size must be at least 1, or Get would loop for ever on
// an empty queue.
void PoolObjectHolder::Grow()
{
    for (int32_t i = 0; i < _poolSize; i++)
        _pooledObjectsQueue.emplace_back(Templates::Instantiate(_objectTemplate, _parentTransform.Get(), false));
}

SceneObject& PoolObjectHolder::Get()
{
    while (true)
    {
        if (_pooledObjectsQueue.empty())
            Grow();
        // Copied before the erase, which ends the queue's own reference. One whose object was
        // destroyed while parked tests false and is dropped.
        Ref<SceneObject> first = _pooledObjectsQueue.front();
        _pooledObjectsQueue.erase(_pooledObjectsQueue.begin());
        if (first)
            return *first;
    }
}

void PoolObjectHolder::Return(SceneObject& object)
{
    object.SetActive(false);
    object.EndUse();
    object.SetParent(_parentTransform.Get());
    _pooledObjectsQueue.emplace_back(object);
}

Task<SceneObject*> PoolManager::Get(std::string key, CancelToken token, bool isActive)
{
    Ref<PoolManager> manager = Instance();
    if (!manager->_poolObjectHoldersDictionary.contains(key))
    {
        co_await NextLoadStep(token);
        // The manager may have gone with its scene during the wait.
        if (!manager)
            throw Cancelled();
        // Another call may have made this holder during the wait; try_emplace then keeps it and
        // builds nothing.
        manager->_poolObjectHoldersDictionary.try_emplace(key, key, manager->Object(), INITIAL_POOL_SIZE);
    }
    SceneObject& object = manager->_poolObjectHoldersDictionary.find(key)->second.Get();
    object.SetName(key);
    object.SetParent(nullptr);
    object.SetActive(isActive);
    co_return &object;
}

void PoolManager::Remove(SceneObject& object)
{
    auto* manager = Existing();
    // Already parked: queued twice, it would be lent to two users at once.
    if (manager && object.Parent() == &manager->Object())
        return;
    if (manager)
        if (auto holder = manager->_poolObjectHoldersDictionary.find(object.Name());
            holder != manager->_poolObjectHoldersDictionary.end())
            return holder->second.Return(object);
    object.SetActive(false);
}

// Who come back by themselves

void ReturnPool::OnEnabled()
{
    // A delay of 0, as from an AutoReturnPool that finds no particles, is raised to 0.001.
    _return = Tweens::Call(Object(), std::max(ReturnDelayTime(), SHORTEST_DELAY), [this] { InvokeReturnPool(); });
    _return.SetUnscaled(false);
}

void ReturnPool::InvokeReturnPool()
{
    Object().SetParent(nullptr);
    PoolManager::Remove(Object());
}

float AutoReturnPool::ReturnDelayTime() const
{
    if (!isReturnByParticleTime)
        return returnDelayTime;
    float delay = 0;
    for (auto* particles : Object().GetAllInChildren<Particles>())
        if (particles->LongestLife() > delay)
            delay = particles->LongestLife() / particles->kind.simulationSpeed;
    return delay;
}
