/*
 * Switches managed entities on and off by one test, ShouldBeAwake: near the hero, near a checked
 * point, or in or just around the camera's view. Add applies it at once, OnUpdate repeats it at
 * intervals, and while a position check is on, a coroutine repeats it each frame. The loops walk
 * the copy that LivingEntities makes, because SetActive may lead to Add or Remove calls that
 * change the managed list.
 */
#include "game/entities/ProximityManager.h"

#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "game/entities/EntitiesManager.h"

namespace
{
constexpr float ENABLE_DISTANCE = 20;
constexpr float AROUND_THE_PICTURE = 4;  // for heads whose feet are below it, and for who is about to walk in

bool IsNear(const IEntity& entity, Vec2 point)
{
    // Squares are compared, which saves the root: 12 across and 16 up give 144 + 256 = 400, just
    // still near.
    return SquaredDistance(entity.Position(), point) <= ENABLE_DISTANCE * ENABLE_DISTANCE;
}

Transform* MainHero()
{
    auto* entities = EntitiesManager::Existing();
    return entities ? entities->MainHeroTransform() : nullptr;
}
}

// Nobody may vanish before the player's eyes: a wide window shows more than what is near the hero, and the view comes
// back from other places.
bool ProximityManager::ShouldBeAwake(const IEntity& entity) const
{
    auto* hero = MainHero();
    auto* camera = Camera::Main();
    return (hero && IsNear(entity, hero->Position())) || (_isCheckPosition && IsNear(entity, _positionCheckSpawn)) ||
           (camera && camera->VisibleArea().Grown(AROUND_THE_PICTURE).Contains(entity.Position()));
}

void ProximityManager::Add(IEntity& entity)
{
    _proximityManagedEntities.emplace_back(entity);
    // Without a hero nothing is put to sleep here; OnUpdate also waits until there is one.
    if (MainHero() && !ShouldBeAwake(entity))
        entity.SetActive(false);
}

void ProximityManager::Remove(const IEntity& entity)
{
    auto found = std::find(_proximityManagedEntities.begin(), _proximityManagedEntities.end(), &entity);
    if (found != _proximityManagedEntities.end())
        _proximityManagedEntities.erase(found);
}

const ProximityManager::Entities& ProximityManager::LivingEntities()
{
    std::erase_if(_proximityManagedEntities, [](auto& entity) { return !entity; });
    return _walked = _proximityManagedEntities;
}

void ProximityManager::OnUpdate()
{
    if (!MainHero() || Time::Now() - _lastEvaluationAt <= _evaluationFrequency)
        return;
    _lastEvaluationAt = Time::Now();
    for (auto& entity : LivingEntities())
        if (entity && entity->IsActive() != ShouldBeAwake(*entity))
            entity->SetActive(!entity->IsActive());
}

void ProximityManager::AddConditionPositionCheckVisible(Vec2 point, bool isCheckPosition)
{
    _positionCheckSpawn = point;
    _isCheckPosition = isCheckPosition;
    // A loop that is already running picks up the new point by itself, so a second one is not
    // started.
    if (isCheckPosition && !_isChecking)
        CheckActiveAroundAdditionTargetPoint().Forget();
}

Task<> ProximityManager::CheckActiveAroundAdditionTargetPoint()
{
    _isChecking = true;
    while (_isCheckPosition)
    {
        for (auto& entity : LivingEntities())
        {
            if (!entity)
                continue;
            if (entity->IsActive() != ShouldBeAwake(*entity))
                entity->SetActive(!entity->IsActive());
            // SetActive may have ended the entity, hence the second test.
            if (entity)
                entity->SetAnimationUnscaled(IsNear(*entity, _positionCheckSpawn));
        }
        co_await NextFrame(Life());
    }
    _isChecking = false;
    for (auto& entity : LivingEntities())
        if (entity && entity->IsActive())
            entity->SetAnimationUnscaled(false);
}
