/*
 * Plays the cancel sound and has the navigator pop the owning modal, waiting for neither.
 */
#include "game/ui/CustomModalBackdrop.h"

#include "game/presentation/AudioController.h"
#include "game/ui/WindowNavigator.h"

void CustomModalBackdrop::PopModal()
{
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::UI_CANCEL, Life()).Forget();
    WindowNavigator::Instance().PopModal(Owner(), true).Forget();
}
