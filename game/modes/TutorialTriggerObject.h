#pragma once

#include "engine/physics/Physics2D.h"
#include "game/modes/TutorialMessages.h"

// Ground where something happens once, when the team's leader steps on it: somebody talks, or a hero joins.
class TutorialTriggerObject : public Component
{
public:
    // The team has fallen and begins anew: whoever had joined it waits here once more.
    void PrepareNextTry();

    FIELDS_OF(Component, _id, _tutorialDialogTriggerType)

protected:
    void OnTriggerEnter(Collider2D& other) override;

private:
    int32_t _id = 0;  // of the dialog, or of the hero
    TutorialTriggerType _tutorialDialogTriggerType = TutorialTriggerType::ShowDialog;
};
