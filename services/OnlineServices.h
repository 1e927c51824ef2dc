#pragma once

#include "services/Analytics.h"
#include "services/Attribution.h"
#include "services/Authentication.h"
#include "services/CrashLog.h"
#include "services/Documents.h"
#include "services/PushMessages.h"
#include "services/RemoteSettings.h"
#include "services/RewardedAds.h"
#include "services/StoreReview.h"

class LocalWebService;

// All that the game asks of the world outside, each behind an interface of its own. What this device offers itself
// needs no network and keeps its data in one file: whoever comes back with that file finds his account and his
// progress, even when the game's own data is lost.
struct OnlineServices
{
    std::unique_ptr<::Authentication> authentication;
    std::unique_ptr<IdentityProvider> googleSignIn, appleSignIn;  // absent where a company offers none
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

    // Starts this device's own services, anew when they ran already. Answers 0, or an error's number: then there are
    // none.
    int32_t Start();

    // The port of a web service as the tables have it. 0 means the one inside the game, which listens from then on.
    int32_t PortOf(int32_t port);

private:
    std::unique_ptr<LocalWebService> _webService;
};
