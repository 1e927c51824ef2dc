#pragma once

#include "engine/interface/InputField.h"
#include "game/ui/Modal.h"

// Takes a gift code. The window stays open, as the answer comes as a toast and the player may have another code.
class GiftCodeModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

    FIELDS_OF(Modal, _inputField, _confirmButton, _cancelButton)

private:
    void ClaimGiftCode(const std::string& code);

    Ref<InputField> _inputField;
    Ref<Button> _confirmButton, _cancelButton;
};
