/*
 * Passes typed gift codes on to GiftCodeManager. The confirm button and the field's submission
 * share one handler, which checks the connection before the code is claimed.
 */
#include "game/ui/GiftCodeModal.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/AccountData.h"
#include "game/ui/GiftCodeManager.h"
#include "game/ui/NetworkChecker.h"

Task<> GiftCodeModal::Initialize(std::shared_ptr<ModalData>)
{
    _cancelButton->tapped.Add([this] { Close(true); });
    auto claim = [this]
    {
        // The text is captured at the press, so typing during the check doesn't change the code
        // that is claimed.
        NetworkChecker::Instance()
            .RunCheckConnectionWithCallbackAsync([this, code = _inputField->Text()] { ClaimGiftCode(code); }, Life())
            .Forget();
        _inputField->SelectAll();  // so that the player can type the next code at once
    };
    _confirmButton->tapped.Add(claim);
    _inputField->submitted.Add(claim);
    Pointer::SetFocus(_inputField.Get());
    return {};
}

void GiftCodeModal::ClaimGiftCode(const std::string& code)
{
    // Input of which normalizing leaves nothing gets a toast and never becomes a claim.
    if (NormalizeGiftCode(code).empty())
        ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::INPUT_GIFT_CODE));
    else
        Singleton::Of<GiftCodeManager>().ClaimGiftCode(AuthProvider::ANDROID_DEVICE,
                                                       DataManager::Local<AccountData>().CurrentPlayerId(), code);
}
