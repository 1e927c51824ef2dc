#pragma once

#include "engine/physics/Physics2D.h"
#include "game/modes/TutorialMessages.h"

// Ground where something happens once when the team's leader enters it: a dialog starts, or a hero joins.
class TutorialTriggerObject : public Component
{
public:
    // Called when the team has died and tries again: a hero who had joined from here waits here again.
    void PrepareNextTry();

    FIELDS_OF(Component, _id, _tutorialDialogTriggerType)

protected:
    void OnTriggerEnter(Collider2D& other) override;

private:
    int32_t _id = 0;  // of the dialog, or of the hero
    TutorialTriggerType _tutorialDialogTriggerType = TutorialTriggerType::ShowDialog;
};
