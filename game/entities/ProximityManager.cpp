#include "game/entities/ProximityManager.h"

#include "engine/app/Time.h"
#include "game/entities/EntitiesManager.h"

namespace
{
constexpr float ENABLE_DISTANCE = 20;

bool IsNear(const IEntity& entity, Vec2 point)
{
    return SquaredDistance(entity.Position(), point) <= ENABLE_DISTANCE * ENABLE_DISTANCE;
}

Transform* MainHero()
{
    auto* entities = EntitiesManager::Existing();
    return entities ? entities->MainHeroTransform() : nullptr;
}
}

void ProximityManager::Add(IEntity& entity)
{
    _proximityManagedEntities.emplace_back(entity);
    if (auto* hero = MainHero(); hero && !IsNear(entity, hero->Position()))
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
    auto* hero = MainHero();
    if (!hero || Time::Now() - _lastEvaluationAt <= _evaluationFrequency)
        return;
    _lastEvaluationAt = Time::Now();
    Vec2 place = hero->Position();
    for (auto& entity : LivingEntities())
        if (entity && entity->IsActive() != IsNear(*entity, place))
            entity->SetActive(!entity->IsActive());
}

void ProximityManager::AddConditionPositionCheckVisible(Vec2 point, bool isCheckPosition)
{
    _positionCheckSpawn = point;
    _isCheckPosition = isCheckPosition;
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
            bool isNear = IsNear(*entity, _positionCheckSpawn);
            if (entity->IsActive() != isNear)
                entity->SetActive(isNear);
            if (entity)
                entity->SetAnimationUnscaled(isNear);
        }
        co_await NextFrame(Life());
    }
    _isChecking = false;
    for (auto& entity : LivingEntities())
        if (entity && entity->IsActive())
            entity->SetAnimationUnscaled(false);
}
