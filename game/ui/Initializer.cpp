/*
 * Runs the start of the game as one chain of awaited steps: catalogs, services, saved player data,
 * language, login, version check and sound. The loading panel receives its callback at the very
 * beginning but calls it only after the chain has finished and the player has tapped. That
 * callback destroys this object and opens the tutorial or the world map, depending on the saved
 * tutorial progress.
 */
#include "game/ui/Initializer.h"

#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/base/Preferences.h"
#include "game/core/AssetCatalogManager.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/LogicCode.h"
#include "game/core/SceneManager.h"
#include "game/player/AccountData.h"
#include "game/player/AdsManager.h"
#include "game/player/AppsFlyerManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/LoginService.h"
#include "game/player/PlayerService.h"
#include "game/player/SaveConstant.h"
#include "game/player/SettingsData.h"
#include "game/player/TutorialData.h"
#include "game/presentation/AudioController.h"
#include "game/ui/InitializerLoadingPanel.h"
#include "game/ui/ToastManager.h"

namespace
{
constexpr float CATALOG_STEP = 0.1f, READY = 0.99f;
}

void Initializer::Describe(Fields& f)
{
    f.AddAll(NAMED(_targetFrameRate, _initializerLoadingPanel));
}

Task<> Initializer::Start()
{
    // Nobody awaits this task, so an exception from any step of the chain has to be caught here to
    // reach the application.
    try
    {
        co_await InitializeGameAsync();
    }
    catch (const std::exception& error)
    {
        Application::Fail(error.what());
    }
}

Task<> Initializer::InitializeGameAsync()
{
    // Comes before the first report, because it sets the bar back to zero.
    _initializerLoadingPanel->InitLoading([this] { LoadScene(); });
    Time::SetTargetFrameRate(_targetFrameRate);
    Atlases::SetRequestHandler(&AssetCatalogManager::OnAtlasRequested);
    co_await AssetCatalogManager::UpdateCatalogsAsync(0, CATALOG_STEP, [this](float value) { Report(value); });

    auto& firebase = FirebaseManager::Instance();
    co_await firebase.InitAsync();
    firebase.FetchData().Forget();  // runs on in the background
    co_await AdsManager::Instance().InitAsync();

    // The saved data is loaded before the language and the account are read from it.
    auto& player = Singleton::Of<PlayerService>();
    player.Init();
    player.LoadPlayerFromLocal();
    LocalizationUtils::InitSelectedLocale(DataManager::Local<SettingsData>().SelectedLanguage(),
                                          Application::SystemLanguage());
    if (!DataManager::Local<AccountData>().IsLogon())
    {
        // A player who isn't logged on but has a stored id keeps that id without a login call.
        // Only an empty id leads to a guest login.
        std::string knownId = Preferences::GetText(DataKey::PLAYER_ID);
        if (knownId.empty())
            co_await Login(int32_t(AuthMethod::LOGIN_GUEST));
        else
            player.FillPlayerId(knownId, LoginService::GetDefaultAuthMethod());
    }
    co_await firebase.CheckVersion();
    co_await AudioController::Instance().InitAsync();

    // The steps since the catalogs report nothing, so the bar jumps from there to 99%.
    Report(READY);
    _initializerLoadingPanel->FinishLoading();
    // Needs the player id, which the login block above fills in.
    AppsFlyerManager::Instance().TrackFirstOpen(DataManager::Local<AccountData>().CurrentPlayerId());
}

Task<> Initializer::Login(int32_t authMethod)
{
    auto outbound = co_await Singleton::Of<LoginService>().Login(authMethod);
    // A refused login shows a toast and returns normally, so the start goes on without filling in
    // an id.
    if (outbound.ResultCode != int32_t(LogicCode::SUCCESS))
    {
        ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::LOGIN_GOOGLE_FAILED));
        co_return;
    }
    Singleton::Of<PlayerService>().FillPlayerId(outbound.PlayerId, outbound.AuthMethod);
}

void Initializer::Report(float value)
{
    _initializerLoadingPanel->UpdateLoading(value);
}

const char* Initializer::FirstScene()
{
    return DataManager::Local<TutorialData>().HasPassedTutorialMap() ? SceneName::WORLD_MAP_SCENE_NAME
                                                                     : SceneName::TUTORIAL_MAP_SCENE_NAME;
}

void Initializer::LoadScene()
{
    Object().Destroy();
    // This object is gone before the scene begins, so the callback must not use it.
    auto begin = [] { SceneManager::LoadSceneAsync(FirstScene()).Forget(); };
    // A player past the tutorial goes straight on. For a new one, the first session takes over and
    // receives the scene change as its callback; the scene is chosen when that callback runs, not
    // here.
    if (DataManager::Local<TutorialData>().HasPassedTutorialMap())
        return begin();
    FirebaseManager::TrackTutorialEvent("loading", "start", 1, 0);
    SceneManager::ShowFirstSession(begin);
}
