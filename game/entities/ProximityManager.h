#pragma once

#include "game/core/Singleton.h"
#include "game/entities/IEntity.h"

// Keeps the world cheap to run: who is far from the main hero and out of sight is switched off.
class ProximityManager : public SceneSingleton<ProximityManager>
{
public:
    void Add(IEntity& entity);  // entities that are far away sleep at once
    void Remove(const IEntity& entity);

    // For views of another place while the game is paused: entities around the point are awake and move until this is
    // called with false.
    void AddConditionPositionCheckVisible(Vec2 point, bool isCheckPosition);

    FIELDS_OF(SceneSingleton, _evaluationFrequency)

protected:
    void OnUpdate() override;

private:
    using Entities = std::vector<UseRef<IEntity>>;

    bool ShouldBeAwake(const IEntity& entity) const;
    Task<> CheckActiveAroundAdditionTargetPoint();
    const Entities& LivingEntities();

    float _evaluationFrequency = 0.5f;  // seconds between two checks around the hero
    float _lastEvaluationAt = 0;
    Entities _proximityManagedEntities;
    Entities _walked;  // a copy, for entities that wake or fall asleep may add or remove others
    Vec2 _positionCheckSpawn;
    bool _isCheckPosition = false, _isChecking = false;
};
