/*
 * Links a tree or crystal in the scene with its ObjectModel: Build connects the two, GetHit lowers
 * the model's health, shows the loss and starts a sway that OnUpdate plays out. The hit that
 * brings health to 0 goes on to Burst, which leaves the effects behind, publishes the destruction
 * and removes the entity. Build must come before the first hit, as that needs a model.
 */
#include "game/entities/ObjectEntity.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/core/PoolManager.h"
#include "game/entities/Effects.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/Fallen.h"
#include "game/entities/GameplayVisualController.h"
#include "game/presentation/VisualConstant.h"

namespace
{
constexpr float FLASH = 0.1f, SHAKE = 0.2f;  // seconds
constexpr float SHAKE_DEGREES = 5;
}

void ObjectEntity::Build(std::shared_ptr<ObjectModel> model, Vec2 position)
{
    _model = std::move(model);
    _model->position = _model->originalPosition = position;
    _model->isActive = Object().IsActive();
    _model->bound = Bound::Of(Object());
    _model->height = _model->bound.height;
    Object().SetPosition(position);
    _graphicsRenderer = Object().GetInChildren<SpriteRenderer>(true);
    if (_graphicsRenderer)  // so that neighbours look different
        _graphicsRenderer->flip = Random::ShareAt(int(position.x), int(position.y), 0) < 0.5f;
    _flash = 0;
    _veil = {};
    // With no flash left, this clears the white fill and the tilt of an earlier life.
    OnUpdate();
}

void ObjectEntity::SetActive(bool isActive)
{
    if (_model)
        _model->isActive = isActive;
    Object().SetActive(isActive);
}

bool ObjectEntity::CanGetAffected(const EntityModel& by, DamageSource source) const
{
    return _model && !_model->IsDead() && by.IsHero() && source == DamageSource::FromInteraction;
}

void ObjectEntity::GetHit(const DamageInfo& hit, Vec2 direction)
{
    auto life = _model;
    float before = life->CurrentHp();
    life->DebuffHp(hit);
    // The real loss, not the damage: a hit of 10 on 4 health shows -4.
    ShowHit(life->CurrentHp() - before, direction);
    // A hit on something already dead must not burst it again.
    if (before > 0 && life->IsDead())
        Burst(direction);
}

void ObjectEntity::ShowHit(float change, Vec2 direction)
{
    // Fractions are cut off: a loss of 0.6 becomes 0, which isn't shown as a number but still
    // flashes.
    GameplayVisualController::Instance().DisplayDamageVisual(VFXKey::OBJECT_DAMAGE_VISUAL, int32_t(change), false,
                                                             _model->TopPosition());
    if (change < 0 && _flash <= 0)
    {
        _flash = SHAKE;
        _shaken = direction.x > 0 ? -1 : 1;
    }
}

// Flashes and sways also while a window pauses the game.
void ObjectEntity::OnUpdate()
{
    if (!_graphicsRenderer)
        return;
    _flash = std::max(_flash - Time::UnscaledDelta(), 0.0f);
    _graphicsRenderer->look.fill = {1, 1, 1, _flash > SHAKE - FLASH ? 0.85f : 0};
    float passed = 1 - _flash / SHAKE;
    SpriteRenderer* const parts[] = {_graphicsRenderer.Get()};
    _graphicsRenderer->look.color.a = _veil.Update(Position(), parts);
    // One full swing that dies away: 3.75 degrees after a quarter of the time, 1.25 the other way
    // after three quarters.
    _graphicsRenderer->Object().SetLocalRotation(_shaken * SHAKE_DEGREES * std::sin(passed * PI * 2) * (1 - passed));
}

void ObjectEntity::Burst(Vec2 direction)
{
    auto model = _model;
    if (model->IsObjectTree())
        PoolManager::Take("felled_tree", model->position).Get<FelledTree>()->Show(*_graphicsRenderer, direction.x > 0);
    Effects::ShowAndPlay(Constant::GetEntityExplosionEffectName(model->GetEntityType()), model->position);
    Messenger::Publish(ObjectDestroyedMessage{model});
    // Last, as the felled tree above still copies from this entity's picture.
    EntitiesManager::Instance().RemoveEntity(*this);
}
