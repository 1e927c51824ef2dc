#pragma once

#include "engine/interface/Label.h"
#include "game/ui/Modal.h"
#include "game/ui/PerfectButton.h"

// Music, sounds and language; and the player's account: signing in, keeping the progress in the cloud and taking it
// back.
class SettingModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

    Task<> ShowContentLogin();   // shows the buttons for players who are signed in, or for those who are not
    void OnTopAgain() override;  // the language may have changed

    FIELDS_OF(Modal, _musicButton, _soundButton, _switchOn, _switchOff, _currentLanguageText, _giftCodeButton,
              _supportButton, _supportForm, _playerId, _idPlayerText, _copyButton, _googleLoginButton, _loginHint,
              _loadButton, _saveButton, _loadingIndicator)

private:
    void OnClickMusic();
    void OnClickSound();
    void ShowSwitches();
    void OnClickLoadDataButton();
    void ShowLoadButton();
    Task<> LookIntoCloud();
    bool CheckLogon();   // if nobody is signed in, a toast says what to do
    auto ShowLoading();  // shows the loading sign for as long as the result exists

    // These first ask the server whether it can be reached.
    void RunWithNetwork(Task<> (SettingModal::*action)());
    void Ask(const char* question, Task<> (SettingModal::*action)());
    Task<> RunOnClickSaveDataWithNetworkAsync();
    Task<> SaveToCloud();
    Task<> RunOnClickLoginWithNetworkAsync();
    Task<> RunOnLoadDataWithNetworkAsync();

    Ref<Button> _musicButton, _soundButton, _giftCodeButton, _supportButton, _copyButton, _googleLoginButton,
        _loadButton, _saveButton;
    SpriteRef _switchOn, _switchOff;
    Ref<Label> _currentLanguageText, _idPlayerText;
    Ref<SceneObject> _playerId, _loadingIndicator;
    Ref<SceneObject> _loginHint;  // shown in place of the player's id
    std::string _supportForm;     // the address of the support form; empty: no support button
};
