/*
 * Fills the settings window and answers its buttons. The music and sound switches change the local
 * settings first, then redraw, track and apply what was stored. Signing in and saving pass through
 * RunWithNetwork, which starts them from the connection check's callback; loading first asks the
 * player through Ask and then goes the same way. These tasks can still be waiting when the window
 * closes, so they ask IsGone before redrawing it. The load button depends on account data that can
 * change during a wait, so ShowLoadButton is called again after each such step.
 */
#include "game/ui/SettingModal.h"

#include "engine/app/Application.h"
#include "engine/base/AtEnd.h"
#include "engine/objects/WhileHere.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/LogicCode.h"
#include "game/core/SceneManager.h"
#include "game/player/AccountData.h"
#include "game/player/FirebaseManager.h"
#include "game/player/LoginService.h"
#include "game/player/PlayerService.h"
#include "game/player/SettingsData.h"
#include "game/presentation/AudioController.h"
#include "game/ui/GiftCodeManager.h"
#include "game/ui/Initializer.h"
#include "game/ui/NetworkChecker.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

using LocalizationUtils::GetGeneralLocalized;
using LocalizationUtils::GetToastLocalized;

namespace
{
void TrackSwitch(ButtonType button, bool isOn)
{
    FirebaseManager::TrackButtonClick(StringExtensions::ToSnakeCase(ToText(ButtonSourceType::Setting)),
                                      StringExtensions::ToSnakeCase(ToText(button)), isOn);
}
}

Task<> SettingModal::Initialize(std::shared_ptr<ModalData>)
{
    _musicButton->tapped.Add([this] { OnClickMusic(); });
    _soundButton->tapped.Add([this] { OnClickSound(); });
    _giftCodeButton->tapped.Add([] { WindowNavigator::Instance().LoadModal({ModalId::GIFT_CODE, false}).Forget(); });
    _supportButton->tapped.Add([this] { Application::OpenAddress(_supportForm); });
    _supportButton->Object().SetActive(!_supportForm.empty());
    _copyButton->tapped.Add([this] { Application::SetClipboard(_idPlayerText->Text()); });
    _googleLoginButton->tapped.Add([this] { RunWithNetwork(&SettingModal::RunOnClickLoginWithNetworkAsync); });
    _saveButton->tapped.Add([this] { RunWithNetwork(&SettingModal::RunOnClickSaveDataWithNetworkAsync); });
    _loadButton->tapped.Add([this] { OnClickLoadDataButton(); });
    // Called by hand here to fill in the language's name for the first time.
    OnTopAgain();
    ShowSwitches();
    // Awaited, so the window counts as initialised only when the gift codes' InitAsync has ended,
    // too.
    co_await ShowContentLogin();
}

void SettingModal::OnTopAgain()
{
    _currentLanguageText->SetText(Localization::Selected().ownName);
}

// Music and sounds

void SettingModal::OnClickMusic()
{
    auto& data = DataManager::Local<SettingsData>();
    // Takes no value, so the new state has to be read back from the data. The redrawing, tracking
    // and audio calls must therefore come after it.
    data.SetEnableMusic();
    ShowSwitches();
    TrackSwitch(ButtonType::Music, data.HasEnableMusic());
    AudioController::Instance().SetMusicStatus(data.HasEnableMusic());
}

void SettingModal::OnClickSound()
{
    auto& data = DataManager::Local<SettingsData>();
    data.SetEnableSound();
    ShowSwitches();
    TrackSwitch(ButtonType::Sound, data.HasEnableSound());
    AudioController::Instance().SetSoundEffectStatus(data.HasEnableSound());
}

void SettingModal::ShowSwitches()
{
    auto& data = DataManager::Local<SettingsData>();
    _musicButton->Object().Get<Image>()->SetSprite(data.HasEnableMusic() ? _switchOn : _switchOff);
    _soundButton->Object().Get<Image>()->SetSprite(data.HasEnableSound() ? _switchOn : _switchOff);
}

// The account

Task<> SettingModal::ShowContentLogin()
{
    // Not a coroutine: everything up to the return runs during the call itself, and the caller
    // gets the gift code manager's task to wait for. It can be called again, as after signing in,
    // because each element is set from the current account and not toggled.
    auto& data = DataManager::Local<AccountData>();
    _idPlayerText->SetText("UID: " + data.CurrentPlayerId());
    _playerId->SetActive(data.IsLogon());
    _saveButton->Object().SetActive(data.IsLogon());
    _giftCodeButton->Object().SetActive(data.IsLogon());
    _googleLoginButton->Object().SetActive(!data.IsLogon());
    _loginHint->SetActive(!data.IsLogon());
    ShowLoadButton();
    if (data.IsLogon())
        LookIntoCloud().Forget();
    return Singleton::Of<GiftCodeManager>().InitAsync();
}

// The button shows until this device has the cloud's progress.
void SettingModal::ShowLoadButton()
{
    auto& data = DataManager::Local<AccountData>();
    // Both conditions count: a player who is not signed in does not see the button, whatever the
    // other flag says.
    _loadButton->Object().SetActive(data.IsLogon() && !data.HasLoadServerData());
}

// The player's other computer may have saved since.
Task<> SettingModal::LookIntoCloud()
{
    try
    {
        // The answer itself is not used here. What matters is that ShowLoadButton reads the
        // account data anew afterwards.
        co_await Singleton::Of<PlayerService>().IsCloudOurs();
    }
    catch (const std::exception&)
    {
        co_return;  // whoever saves or loads will hear of it
    }
    if (!IsGone())
        ShowLoadButton();
}

bool SettingModal::CheckLogon()
{
    bool isLogon = DataManager::Local<AccountData>().IsLogon();
    if (!isLogon)
        ShowToast(GetToastLocalized(LocalizeKeys::REQUIRE_LOGIN_GOOGLE));
    return isLogon;
}

// The caller must keep the result in a local variable, since dropping it would hide the sign at
// once. The return type is deduced, so this body has to stand above the functions that call it.
auto SettingModal::ShowLoading()
{
    ShowToast(GetToastLocalized(LocalizeKeys::PROCESSING_WARNING));
    _loadingIndicator->SetActive(true);
    // Holds its own reference to the indicator instead of the window, and tests it, because a task
    // may end after the window and its indicator are gone.
    return AtEnd{[indicator = _loadingIndicator]
                 {
                     if (indicator)
                         indicator->SetActive(false);
                 }};
}

void SettingModal::RunWithNetwork(Task<> (SettingModal::*action)())
{
    // The action's task is forgotten, so no caller learns how it ended; each action has to tell
    // the player itself.
    NetworkChecker::Instance()
        .RunCheckConnectionWithCallbackAsync([this, action] { (this->*action)().Forget(); }, Life())
        .Forget();
}

Task<> SettingModal::RunOnClickSaveDataWithNetworkAsync()
{
    if (!CheckLogon())
        co_return;
    // Lives until the function returns, so the sign also covers a save that is awaited below. When
    // the player is asked instead, the sign goes as soon as the question has been requested.
    auto loading = ShowLoading();
    bool isOurs = true;
    try
    {
        isOurs = co_await Singleton::Of<PlayerService>().IsCloudOurs();
    }
    catch (const std::exception& error)
    {
        // Without an answer it is unknown whose progress the cloud holds, so nothing is saved.
        Log::Warning("the cloud can't be asked for progress: {}", error.what());
        ShowToast(GetToastLocalized(LocalizeKeys::SAVE_DATA_FAILED));
        co_return;
    }
    if (IsGone())
        co_return;
    ShowLoadButton();
    // Progress that is ours is saved over without a question; otherwise SaveToCloud runs only
    // after the player confirms.
    if (isOurs)
        co_return co_await SaveToCloud();
    Ask(LocalizeKeys::WARNING_SAVE_DATA, &SettingModal::SaveToCloud);
}

Task<> SettingModal::SaveToCloud()
{
    // Reached directly from the save button's task or from the confirmed question, so the window
    // may have closed by the time this wait ends.
    co_await Singleton::Of<PlayerService>().Save(true, true);
    if (!IsGone())
        ShowLoadButton();
}

Task<> SettingModal::RunOnClickLoginWithNetworkAsync()
{
    auto loading = ShowLoading();
    auto outbound = co_await Singleton::Of<LoginService>().Login(LoginInbound{int32_t(AuthMethod::LOGIN_AUTO)});
    // Who could only enter as a guest, as before, has not signed in.
    if (outbound.ResultCode != int32_t(LogicCode::SUCCESS) ||
        outbound.AuthMethod != LoginService::GetDefaultAuthMethod())
    {
        ShowToast(GetToastLocalized(LocalizeKeys::LOGIN_GOOGLE_FAILED));
        co_return;
    }
    auto& player = Singleton::Of<PlayerService>();
    // The id has to be filled in before the save and before ShowContentLogin, which reads the
    // account to choose the buttons.
    player.FillPlayerId(outbound.PlayerId, outbound.AuthMethod);
    // Not awaited, so the success message and the new buttons don't wait for the save.
    player.Save(false, false).Forget();
    ShowToast(LocalizationUtils::GetLoginSuccessLocalized(outbound.AuthMethod));
    if (!IsGone())
        co_await ShowContentLogin();
}

void SettingModal::OnClickLoadDataButton()
{
    if (!CheckLogon())
        return;
    // Only the question is shown now; the connection is checked once the player has confirmed.
    Ask(LocalizeKeys::WARNING_LOAD_DATA, &SettingModal::RunOnLoadDataWithNetworkAsync);
}

void SettingModal::Ask(const char* question, Task<> (SettingModal::*action)())
{
    // The network check belongs to the answer and not to the question, as the player may take a
    // long time to decide. Cancelling has no callback and changes nothing.
    auto confirm = WhileHere(*this, [this, action] { RunWithNetwork(action); });
    ToastManager::Instance()
        .ShowPopupNotification(GetGeneralLocalized(question), {GetGeneralLocalized(LocalizeKeys::CONFIRM), confirm},
                               {GetGeneralLocalized(LocalizeKeys::CANCEL), {}})
        .Forget();
}

// Runs on when the window is closed, because the world shows the old progress until the scene is loaded anew.
Task<> SettingModal::RunOnLoadDataWithNetworkAsync()
{
    // Kept as a string of its own, because the account data may change while the load is awaited.
    std::string playerId = DataManager::Local<AccountData>().CurrentPlayerId();
    if (playerId.empty())
        co_return;
    auto loading = ShowLoading();
    try
    {
        co_await Singleton::Of<PlayerService>().LoadFromFirestore(playerId);
    }
    catch (const std::exception& error)
    {
        Log::Warning("nothing was loaded from the cloud: {}", error.what());
        ShowToast(GetToastLocalized(LocalizeKeys::LOAD_DATA_FAILED));
        co_return;
    }
    // Read only after the load has ended. A new player has nothing to take over, so the scene
    // stays as it is and only the button is refreshed.
    if (Singleton::Of<PlayerService>().IsNewPlayer)
    {
        ShowToast(GetToastLocalized("load_data_empty"));
        if (!IsGone())
            ShowLoadButton();
        co_return;
    }
    // The loaded settings may name another language, so it is chosen again before the first scene
    // builds its texts.
    LocalizationUtils::InitSelectedLocale(DataManager::Local<SettingsData>().SelectedLanguage(),
                                          Application::SystemLanguage());
    SceneManager::LoadSceneAsync(Initializer::FirstScene()).Forget();
}
