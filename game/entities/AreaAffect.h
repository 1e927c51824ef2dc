#pragma once

#include "game/entities/IInteractable.h"

// A zone on the ground that moves with its caster. Characters of the caster's side have its effects for as long as they
// stand in it. Its time also runs while the game is paused, and it ends when the caster dies.
class AreaAffect : public Component
{
public:
    void InitAreaAffect(CharacterModel& sender, float duration, StatusEffectModels effects);
    void Finish();  // back to the pool

protected:
    void OnUpdate() override;
    void OnTriggerEnter(Collider2D& other) override;
    void OnTriggerExit(Collider2D& other) override;

    CharacterModel& Sender() const { return static_cast<CharacterModel&>(_sender->Model()); }

private:
    bool IsOnItsSide(const EntityModel& model) const { return model.GetEntityType() == _side; }

    UseRef<IInteractable> _sender;
    EntityType _side = EntityType::Hero;
    float _left = 0;
    StatusEffectModels _effects;
};

// Every few moments it also heals the caster's side and hurts the other.
class GoddessAuraAreaAffect : public AreaAffect
{
public:
    struct Waves
    {
        float damage = 0, healing = 0;  // shares of the caster's attack
        float radius = 0;
        float timeStep = 1;  // seconds of game time; the first pulse comes at once
    };
    void InitGoddessAuraAreaAffect(CharacterModel& sender, float duration, StatusEffectModels effects, Waves waves);

protected:
    void OnUpdate() override;

private:
    void SendWave();

    Waves _waves;
    float _untilWave = 0;
};
