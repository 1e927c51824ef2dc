#pragma once

#include "services/Database.h"
#include "services/OnlineServices.h"

// This device's own services, instead of those on the network. Each one is made in a source file of its own.
namespace LocalServices
{
void Provide(OnlineServices& services, const std::string& dataFile);
void Remove(OnlineServices& services);

using File = std::shared_ptr<Database>;
std::unique_ptr<Authentication> MakeAuthentication(File file);
std::unique_ptr<IdentityProvider> MakeIdentityProvider(File file, std::string providerId);
std::unique_ptr<Documents> MakeDocuments(File file);
std::unique_ptr<RemoteSettings> MakeRemoteSettings();
std::unique_ptr<RewardedAds> MakeRewardedAds();
std::unique_ptr<ContentUpdates> MakeContentUpdates(std::string folder);
void MakeReports(OnlineServices& services, File file);  // analytics, crash log and attribution
}
