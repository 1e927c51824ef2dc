#pragma once

#include "game/entities/IInteractable.h"
#include "game/entities/ObjectModel.h"
#include "game/entities/Veil.h"

class SpriteRenderer;

// A tree or a crystal: only a hero's tool harms it.
class ObjectEntity : public IInteractable
{
public:
    void Build(std::shared_ptr<ObjectModel> model, Vec2 position);

    ObjectModel& Model() const override { return *_model; }
    bool IsBuilt() const override { return _model != nullptr; }
    void Dispose() override { _model = nullptr; }
    Vec2 Position() const override { return Object().Position(); }
    bool IsActive() const override { return Object().IsActive(); }
    void SetActive(bool isActive) override;
    void SetAnimationUnscaled(bool) override {}

    bool CanGetAffected(const EntityModel& by, DamageSource source) const override;
    void GetHit(const DamageInfo& hit, Vec2 direction) override;

protected:
    void OnUpdate() override;
    void OnDestroyed() override { Dispose(); }

private:
    void ShowHit(float change, Vec2 direction);
    void Burst(Vec2 direction);

    std::shared_ptr<ObjectModel> _model;
    Ref<SpriteRenderer> _graphicsRenderer;
    float _flash = 0;   // seconds left of a hit's flash
    float _shaken = 0;  // the turn that the last hit gave: -1 or 1
    Veil _veil;
};
