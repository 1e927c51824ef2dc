#pragma once

#include "game/core/Messenger.h"

#include "services/Attribution.h"

// Reports to the service that finds out which advertisement brought a player. It stands in the first scene and begins
// when the online services have started.
class AppsFlyerManager : public PersistentSingleton<AppsFlyerManager>
{
public:
    void TrackEvent(const std::string& name, const Attribution::Values& values = {});
    void TrackFirstOpen(const std::string& playerId);
    void TrackCompleteTutorial(const std::string& playerId, const std::string& tutorialName, const std::string& step);
    void TrackAdsComplete(const std::string& playerId, const std::string& adType, const std::string& network,
                          const std::string& location, const std::string& revenue, const std::string& currency);

protected:
    void OnCreated() override;

private:
    void Init();

    MessageRegistry _onFirebaseInitialized;
    Listening _onTokenReceived;
};
