#pragma once

#include "game/core/Singleton.h"
#include "game/entities/IEntity.h"

// Keeps the world cheap to run: entities far from the main hero are switched off.
class ProximityManager : public SceneSingleton<ProximityManager>
{
public:
    void Add(IEntity& entity);  // who is far away sleeps at once
    void Remove(const IEntity& entity);

    // The main hero may be another one now.
    void HandleHeroesSpawned();
    void HandleHeroDied() { HandleHeroesSpawned(); }
    void HandleHeroesMoveIntoBase() { HandleHeroesSpawned(); }

    // For cameras that show another place while the game stands still: until it is called with false, those around the
    // point are awake and move.
    void AddConditionPositionCheckVisible(Vec2 point, bool isCheckPosition);

    FIELDS_OF(SceneSingleton, _evaluationFrequency)

protected:
    void OnUpdate() override;

private:
    using Entities = std::vector<UseRef<IEntity>>;

    Task<> CheckActiveAroundAdditionTargetPoint();
    Entities LivingEntities();

    float _evaluationFrequency = 0.5f;  // seconds between two checks around the hero
    float _lastEvaluationAt = 0;
    Ref<Transform> _proximityTarget;
    Entities _proximityManagedEntities;
    Vec2 _positionCheckSpawn;
    bool _isCheckPosition = false, _isChecking = false;
};
