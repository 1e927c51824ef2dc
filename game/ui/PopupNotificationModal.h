/*
 * Declares the message window and the data it is opened with. The data carries the text, two
 * options and an action for closing, which goes to the base; the window turns each option into a
 * button.
 */
#pragma once

#include "engine/interface/Label.h"
#include "game/ui/Modal.h"
#include "game/ui/PerfectButton.h"

// An option with empty content gets no button; one without a callback just closes the window.
struct PopupNotificationModalData : ModalData
{
    std::string content;
    OptionPopupNotification firstOption, secondOption;

    PopupNotificationModalData(std::string content, OptionPopupNotification firstOption,
                               OptionPopupNotification secondOption, std::function<void()> onClosedCallbackAction = {})
        : ModalData(std::move(onClosedCallbackAction)), content(std::move(content)),
          firstOption(std::move(firstOption)), secondOption(std::move(secondOption))
    {
    }
};

// A message with up to two answers. Open it with ToastManager::ShowPopupNotification.
class PopupNotificationModal : public Modal<PopupNotificationModalData>
{
public:
    Task<> Initialize(std::shared_ptr<PopupNotificationModalData> modalData) override;

    FIELDS_OF(Modal, _contentText, btnFirstOption, btnSecondOption, firstOptionText, secondOptionText)

protected:
    // Closing without a choice counts as an answer with nothing to call, so a tap that comes later
    // is ignored.
    void OnClose() override { OnOptionClick({}); }

private:
    void Offer(const OptionPopupNotification& option, PerfectButton& button, Label& text);
    void OnOptionClick(std::function<void()> callbackOnClickOption);

    Ref<Label> _contentText, firstOptionText, secondOptionText;
    Ref<PerfectButton> btnFirstOption, btnSecondOption;
    bool isClosing = false;  // whether the player has answered
};
