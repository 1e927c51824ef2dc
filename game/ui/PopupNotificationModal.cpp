/*
 * Fills a message window with its text and up to two answers, and closes it at the first answer.
 * Initialize hides both buttons, and Offer shows those that have text. Taps and OnClose all end in
 * OnOptionClick.
 */
#include "game/ui/PopupNotificationModal.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"

Task<> PopupNotificationModal::Initialize(std::shared_ptr<PopupNotificationModalData> modalData)
{
    btnFirstOption->Object().SetActive(false);
    btnSecondOption->Object().SetActive(false);
    if (!modalData)
        co_return;
    _contentText->SetText(modalData->content);
    // With no answer text at all, the first button becomes a plain GOT_IT, so there is still
    // something to press.
    bool hasOptions = !modalData->firstOption.content.empty() || !modalData->secondOption.content.empty();
    Offer(hasOptions ? modalData->firstOption
                     : OptionPopupNotification{LocalizationUtils::GetGeneralLocalized(LocalizeKeys::GOT_IT)},
          *btnFirstOption, *firstOptionText);
    Offer(modalData->secondOption, *btnSecondOption, *secondOptionText);
}

void PopupNotificationModal::Offer(const OptionPopupNotification& option, PerfectButton& button, Label& text)
{
    if (option.content.empty())
        return;
    text.SetText(option.content);
    button.Object().SetActive(true);
    // An answer that does something counts as costing, so a press that wasn't meant for it only
    // shakes the button.
    button.SetCosts(bool(option.callback));
    button.tapped.Add([this, callback = option.callback] { OnOptionClick(callback); });
}

// Closes first, because the answer may open the next window, which waits until this one has gone.
void PopupNotificationModal::OnOptionClick(std::function<void()> callbackOnClickOption)
{
    // Only the first answer counts: a second tap, or an OnClose after it, ends here.
    if (std::exchange(isClosing, true))
        return;
    Close(false);
    if (callbackOnClickOption)
        callbackOnClickOption();
}
