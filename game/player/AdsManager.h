#pragma once

#include "game/core/Messenger.h"

// The reward for which the player watches an advertisement. Analytics use these names.
ENUM(EarnSource, AdsInShop = 1020, AdsFreeInShop = 1021, AdsDungeonVictory = 1050, AdsDungeonRevive = 1051,
     AdsDungeonScrollFailHaveReward = 1052, AdsTreasureChest = 1060, AdsReviveWorld = 1070, AdsRefreshGacha = 1080,
     AdsMapFog = 1100, SkillTree = 2100, UpgradeHero = 2200, GrowPack = 2300)

// The next advertisement is ready: buttons that offer one should look again.
struct AdvertisementLoadedMessage
{
};

// Shows advertisements that the player watches for a reward, and loads the next one in advance:
//
//     AdsManager::Instance().ShowRewardAds("map_fog", EarnSource::AdsMapFog, fogId, [=] { Lift(fogId); }, {});
//
// It stands in the first scene and lives for the whole run.
class AdsManager : public PersistentSingleton<AdsManager>
{
public:
    using Callback = std::function<void()>;

    Task<> InitAsync();

    // Calls one of the callbacks once, perhaps at once; on failure the player is told. If he closes the advertisement
    // early, neither is called.
    void ShowRewardAds(const std::string& placement, EarnSource earnSource, const std::string& earnSourceId,
                       Callback onSuccess, Callback onFailed);
    bool IsRewardAdsAvailable() const;
    bool IsShowing() const { return _standsStill; }

    void SetUserId(const std::string& userId);

protected:
    void OnDestroyed() override;

private:
    void LoadRewardedAd();
    Task<> LoadAgain();
    void End(bool hasSucceeded);
    void Fail();
    void StandStill(bool still);

    bool _isInitialized = false, _standsStill = false;
    Callback _onViewAdsSuccess, _onViewAdsFailed;
    int32_t _retryAttempt = 0;
    std::vector<Listening> _events;
};
