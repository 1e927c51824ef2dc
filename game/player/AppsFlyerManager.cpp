/*
 * Starts the attribution service once Firebase is ready and passes the game's events on to it.
 * OnCreated only subscribes; the message then runs Init, which starts the service, shares its
 * installation id with analytics and forwards push tokens. The Track functions put their arguments
 * under fixed names and go through TrackEvent.
 */
#include "game/player/AppsFlyerManager.h"

#include "game/core/GameConfig.h"
#include "game/player/FirebaseManager.h"
#include "game/player/ServiceMessages.h"
#include "services/OnlineServices.h"

void AppsFlyerManager::OnCreated()
{
    // Init waits for this message because SetUserProperty drops its value while Firebase isn't
    // initialized.
    _onFirebaseInitialized = Messenger::Subscribe<FirebaseInitializedMessage>(*this, [this](auto&) { Init(); });
}

void AppsFlyerManager::Init()
{
    auto& services = OnlineServices::Instance();
    services.attribution->Start(GameConfig::Instance().attributionDevKey, GameConfig::Instance().appleAppId);
    FirebaseManager::SetUserProperty("appsflyer_id", services.attribution->InstallationId());
    // The handler captures nothing and looks the service up when a token arrives, so it holds no
    // pointer to this object.
    _onTokenReceived = services.pushMessages->TokenReceived.Add(
        [](const std::string& token) { OnlineServices::Instance().attribution->SetUninstallToken(token); });
}

// Without an attribution service the event is dropped silently.
void AppsFlyerManager::TrackEvent(const std::string& name, const Attribution::Values& values)
{
    if (auto& attribution = OnlineServices::Instance().attribution)
        attribution->TrackEvent(name, values);
}

void AppsFlyerManager::TrackFirstOpen(const std::string& playerId)
{
    TrackEvent("af_first_open", {{"player_id", playerId}});
}

void AppsFlyerManager::TrackCompleteTutorial(const std::string& playerId, const std::string& tutorialName,
                                             const std::string& step)
{
    TrackEvent("af_complete_tut", {{"player_id", playerId}, {"tut_name", tutorialName}, {"step", step}});
}

void AppsFlyerManager::TrackAdsComplete(const std::string& playerId, const std::string& adType,
                                        const std::string& network, const std::string& location,
                                        const std::string& revenue, const std::string& currency)
{
    TrackEvent("af_ad_complete", {{"player_id", playerId},
                                  {"ad_type", adType},
                                  {"ad_network", network},
                                  {"ad_location", location},
                                  {"revenue", revenue},
                                  {"currency", currency}});
    // A second event without values, so each finished advertisement is reported under two names.
    TrackEvent("rv_finish");
}
