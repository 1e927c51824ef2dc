#pragma once

#include "services/Analytics.h"
#include "services/Attribution.h"
#include "services/Authentication.h"
#include "services/ContentUpdates.h"
#include "services/CrashLog.h"
#include "services/Documents.h"
#include "services/PushMessages.h"
#include "services/RemoteSettings.h"
#include "services/RewardedAds.h"
#include "services/StoreReview.h"

class LocalWebService;

// Everything that the game needs from online services, each behind an interface of its own. The present ones run on
// this device: they need no network, and keep their data in one file. With that file the player gets back the account
// and the progress, even when the game's own data is lost.
struct OnlineServices
{
    std::unique_ptr<::Authentication> authentication;
    std::unique_ptr<IdentityProvider> googleSignIn, appleSignIn;  // null where a company offers no sign-in
    std::unique_ptr<::Documents> documents;
    std::unique_ptr<::RemoteSettings> remoteSettings;
    std::unique_ptr<::Analytics> analytics;
    std::unique_ptr<::CrashLog> crashLog;
    std::unique_ptr<::Attribution> attribution;
    std::unique_ptr<::PushMessages> pushMessages;
    std::unique_ptr<::RewardedAds> rewardedAds;
    std::unique_ptr<::StoreReview> storeReview;

    OnlineServices();
    ~OnlineServices();

    static OnlineServices& Instance();

    // The service for newer content, which is asked before the others start.
    static std::unique_ptr<ContentUpdates> FindContentUpdates();

    // Starts this device's own services, or restarts them. Returns 0, or an error's number: then there are no services.
    int32_t Start();

    // The port of a web service, from the number in the tables. 0 stands for the service inside the game, which this
    // call starts if needed.
    int32_t PortOf(int32_t port);

private:
    std::unique_ptr<LocalWebService> _webService;
};
