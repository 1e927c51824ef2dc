/*
 * Declares the quit dialogue and the data its opener hands over: the text, two optional actions
 * and the callback that goes on to ModalData.
 */
#pragma once

#include "engine/interface/Label.h"
#include "game/ui/Modal.h"

struct QuitModalData : ModalData
{
    std::string content;
    std::function<void()> confirmAction, cancelAction;  // may be empty

    explicit QuitModalData(std::string content, std::function<void()> confirmAction = {},
                           std::function<void()> cancelAction = {}, std::function<void()> onClosedCallbackAction = {})
        : ModalData(std::move(onClosedCallbackAction)), content(std::move(content)),
          confirmAction(std::move(confirmAction)), cancelAction(std::move(cancelAction))
    {
    }
};

// Asks before the game ends.
class QuitModal : public Modal<QuitModalData>
{
public:
    Task<> Initialize(std::shared_ptr<QuitModalData> modalData) override;

    FIELDS_OF(Modal, _contentText, btnConfirm, btnCancel)

protected:
    void OnClose() override;

private:
    void OnConfirm();
    void OnCancel();

    Ref<Label> _contentText;
    Ref<Button> btnConfirm, btnCancel;
    // The first of OnConfirm, OnCancel and OnClose sets it and the others then return early, so a
    // double tap cannot run an action twice.
    bool isClosing = false;  // whether the player has answered
};
