/*
 * Keeps a zone around its caster that gives effects on entry and ends them on exit. InitAreaAffect
 * must come first; OnUpdate then follows the caster and calls Finish when the time is up or the
 * caster is gone. The aura variant adds waves on a second timer, each healing the caster's side
 * and striking around the caster.
 */
#include "game/entities/AreaAffect.h"

#include "engine/app/Time.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/core/PoolManager.h"
#include "game/entities/CharacterEntity.h"
#include "game/entities/Strike.h"

void AreaAffect::InitAreaAffect(CharacterModel& sender, float duration, StatusEffectModels effects)
{
    _sender = sender.body;
    // Kept apart from the sender, because OnTriggerExit needs the side even when the sender is
    // gone.
    _side = sender.GetEntityType();
    _left = duration;
    _effects = std::move(effects);
}

// Characters inside are told that they have left.
void AreaAffect::Finish()
{
    PoolManager::Remove(Object());
}

void AreaAffect::OnUpdate()
{
    _left -= Time::UnscaledDelta();
    // Tested before the position is read, as the sender can vanish between frames.
    if (!_sender || _left <= 0)
        return Finish();
    Object().SetPosition(_sender->Position());
}

void AreaAffect::OnTriggerEnter(Collider2D& other)
{
    auto* friendly = _sender ? other.Object().Get<CharacterEntity>() : nullptr;
    if (friendly && friendly->IsBuilt() && !friendly->IsDead() && IsOnItsSide(friendly->Model()))
        friendly->GetAffected(Sender(), _effects, (_sender->Position() - friendly->Position()).Normalized());
}

// Also when the zone ends or its sender dies.
void AreaAffect::OnTriggerExit(Collider2D& other)
{
    if (auto* left = other.Object().Get<CharacterEntity>(); left && left->IsBuilt() && IsOnItsSide(left->Model()))
        for (auto& effect : _effects)
            left->Model().statusEffects.End(effect.statusEffectType);
}

// Waves

void GoddessAuraAreaAffect::InitGoddessAuraAreaAffect(CharacterModel& sender, float duration,
                                                      StatusEffectModels effects, Waves waves)
{
    InitAreaAffect(sender, duration, std::move(effects));
    // The same light warms one side and burns the other: the player must see which.
    for (auto* circle : Object().GetAllInChildren<SpriteRenderer>(true))
        circle->look.fill = sender.IsHero() ? Color{1, 1, 1, 0} : Color{1, 0.1f, 0.15f, 0.8f};
    _waves = waves;
    _untilWave = waves.timeStep;
    SendWave();
}

void GoddessAuraAreaAffect::OnUpdate()
{
    AreaAffect::OnUpdate();
    // The base update may just have finished the zone, and then Sender must not be used. The wave
    // timer counts game time, so waves pause with the game while the zone's own time runs on.
    if (!Object().IsActive() || (_untilWave -= Time::Delta()) > 0)
        return;
    // At most one wave comes per frame, and time beyond the step is not carried over.
    _untilWave = _waves.timeStep;
    SendWave();
}

void GoddessAuraAreaAffect::SendWave()
{
    auto& sender = Sender();
    StatusEffectModels healing{{StatusEffectType::HealAttack, _waves.healing}};
    for (auto* collider : Physics2D::OverlapCircle(sender.position, _waves.radius))
        if (auto* friendly = collider->Object().Get<CharacterEntity>();
            friendly && friendly->IsBuilt() && friendly->Model().IsHero() == sender.IsHero())
            friendly->GetAffected(sender, healing, (friendly->Position() - sender.position).Normalized());
    Strike{.by = sender.shared_from_this(), .source = DamageSource::FromSkill, .factor = _waves.damage}.InCircle(
        sender.position, _waves.radius);
}
