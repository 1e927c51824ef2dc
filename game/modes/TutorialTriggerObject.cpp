/*
 * Publishes its message when the main hero enters, then switches itself off so that it fires once;
 * a new try switches on only the triggers that drop a hero.
 */
#include "game/modes/TutorialTriggerObject.h"

#include "game/entities/IInteractable.h"

void TutorialTriggerObject::OnTriggerEnter(Collider2D& other)
{
    auto* hero = other.Object().Get<IInteractable>();
    if (!hero || !hero->IsMainHero())
        return;
    Messenger::Publish(TutorialDialogTriggeredMessage{_id, _tutorialDialogTriggerType, Object().Position()});
    Object().SetActive(false);
}

void TutorialTriggerObject::PrepareNextTry()
{
    if (_tutorialDialogTriggerType == TutorialTriggerType::DropHero)
        Object().SetActive(true);
}
