/*
 * Turns the physics callbacks of a trigger area into messages about the leader. The side he enters
 * from is kept in enterDotValue and compared with the side he leaves by. The tutorial's variant
 * also checks his position on each update.
 */
#include "game/gameplay/gates/TriggerEventGate.h"

#include "game/core/GameExtensions.h"
#include "game/core/Messenger.h"
#include "game/entities/CharacterEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/GateMessages.h"

namespace
{
// Gives null for objects that are not interactable and for heroes other than the leader, so both
// callbacks ignore them.
IInteractable* MainHeroIn(Collider2D& collider)
{
    auto* hero = collider.Object().Get<IInteractable>();
    return hero && hero->IsMainHero() ? hero : nullptr;
}
}

void TriggerEventGate::OnTriggerEnter(Collider2D& other)
{
    // After one entry, further ones are ignored until a leader has left, so enterDotValue keeps
    // the side of the first.
    if (auto* hero = hasCompletedTriggerExit ? MainHeroIn(other) : nullptr)
    {
        hasCompletedTriggerExit = false;
        TriggerEnterWithMainHero(*hero);
    }
}

void TriggerEventGate::OnTriggerExit(Collider2D& other)
{
    if (auto* hero = MainHeroIn(other))
    {
        hasCompletedTriggerExit = true;
        TriggerExitWithMainHero(*hero);
    }
}

void TriggerEventGate::TriggerEnterWithMainHero(IInteractable& hero)
{
    enterDotValue = GetDotValue(hero.Position());
    Messenger::Publish(GateEventTriggeredMessage{gateEventTriggeredType, true, false});
}

void TriggerEventGate::TriggerExitWithMainHero(IInteractable& hero)
{
    // Equal signs mean he turned back: 0.8 on entry and 0.5 on exit. With 0.8 and -0.6 he went
    // through. Zero counts as positive.
    bool hasGoneThrough = !IsRevertingDirection(GetDotValue(hero.Position()));
    Messenger::Publish(GateEventTriggeredMessage{gateEventTriggeredType, false, hasGoneThrough});
}

float TriggerEventGate::GetDotValue(Vec2 target) const
{
    // The vector runs from the hero to the gate, so a hero behind the gate gives a positive value.
    // Only its sign is used.
    return Dot(GameExtensions::ToDirection(Object().Rotation()), (Object().Position() - target).Normalized());
}

void TutorialTriggerEventGate::OnUpdate()
{
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    // Someone who becomes leader while standing inside causes no new entry callback, so the
    // position is tested directly.
    if (leader && leader->body && Object().Get<Collider2D>()->Contains(leader->position))
        TriggerEnterWithMainHero(*leader->body);
}

void TutorialTriggerEventGate::TriggerEnterWithMainHero(IInteractable& hero)
{
    TriggerEventGate::TriggerEnterWithMainHero(hero);
    // Switching the object off after the message ends the updates, which would otherwise report
    // him again and again.
    Object().SetActive(false);
}
