/*
 * Fills OnlineServices with this device's services and takes them away again. Sign-in and
 * documents share one database, while the reports have a second file beside it, so that MayForget
 * applies to them alone. Both databases are shared pointers and live as long as a service holds
 * them.
 */
#include "services/local/LocalServices.h"

// There is no store review, because this copy of the game comes from no store.
void LocalServices::Provide(OnlineServices& services, const std::string& dataFile)
{
    File file = Database::OpenSound(dataFile), reports = Database::OpenSound(dataFile + "-reports");
    reports->MayForget();
    services.authentication = MakeAuthentication(file);
    services.googleSignIn = MakeIdentityProvider(file, Authentication::GOOGLE);
    services.appleSignIn = MakeIdentityProvider(file, Authentication::APPLE);
    services.documents = MakeDocuments(file);
    services.remoteSettings = MakeRemoteSettings();
    MakeReports(services, reports);
    services.pushMessages = std::make_unique<PushMessages>();
    services.rewardedAds = MakeRewardedAds();
}

void LocalServices::Remove(OnlineServices& services)
{
    services.authentication.reset();
    services.googleSignIn.reset();
    services.appleSignIn.reset();
    services.documents.reset();
    services.remoteSettings.reset();
    // When the last of these three goes, the report book they share goes too and writes what still
    // waits.
    services.analytics.reset();
    services.crashLog.reset();
    services.attribution.reset();
    services.pushMessages.reset();
    services.rewardedAds.reset();
}
