/*
 * When the dialog TUTORIAL_ID_8 is shown, sends the camera to this object's position and passes a
 * callback that switches on the boss toast. Other dialogs and other trigger types are ignored.
 */
#include "game/gameplay/TutorialBossPosition.h"

#include "game/gameplay/CameraSequences.h"
#include "game/modes/ModeConstant.h"
#include "game/modes/TutorialMessages.h"

void TutorialBossPosition::OnCreated()
{
    _endTutorialMessage = Messenger::Subscribe<TutorialDialogTriggeredMessage>(
        *this,
        [this](auto& message)
        {
            if (message.Id == Constant::TUTORIAL_ID_8 &&
                message.TutorialDialogTriggerType == TutorialTriggerType::ShowDialog)
                CameraSequences::Instance()
                    .GoToPosition(Object().Position(), [this] { _toastBoss->SetActive(true); })
                    .Forget();
        });
}
