/*
 * Wires the two buttons of the quit dialogue to the optional actions in its data; confirming also
 * quits the application, cancelling just closes.
 */
#include "game/ui/QuitModal.h"

#include "engine/app/Application.h"

Task<> QuitModal::Initialize(std::shared_ptr<QuitModalData> modalData)
{
    if (modalData)
        _contentText->SetText(modalData->content);
    btnConfirm->tapped.Add([this] { OnConfirm(); });
    btnCancel->tapped.Add([this] { OnCancel(); });
    return {};
}

void QuitModal::OnConfirm()
{
    if (std::exchange(isClosing, true))
        return;
    if (ownerModalData && ownerModalData->confirmAction)
        ownerModalData->confirmAction();
    Application::Quit();
}

void QuitModal::OnCancel()
{
    if (std::exchange(isClosing, true))
        return;
    if (ownerModalData && ownerModalData->cancelAction)
        ownerModalData->cancelAction();
    Close(false);
}

// Closing without a button press calls neither action. After an answer it does nothing, so Close
// is not called again from here.
void QuitModal::OnClose()
{
    if (!std::exchange(isClosing, true))
        Close(false);
}
