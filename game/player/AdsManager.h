#pragma once

#include "game/core/Messenger.h"

// For which reward an advertisement is watched; the names travel in analytics.
ENUM(EarnSource, AdsInShop = 1020, AdsFreeInShop = 1021, AdsDungeonVictory = 1050, AdsDungeonRevive = 1051,
     AdsDungeonScrollFailHaveReward = 1052, AdsTreasureChest = 1060, AdsReviveWorld = 1070, AdsRefreshGacha = 1080,
     AdsMapFog = 1100, SkillTree = 2100, UpgradeHero = 2200, GrowPack = 2300)

// There is something to watch again: who offers it looks anew.
struct AdvertisementLoadedMessage
{
};

// Shows advertisements that the player watches for a reward, and always has the next one ready:
//
//     AdsManager::Instance().ShowRewardAds("map_fog", EarnSource::AdsMapFog, fogId, [=] { Lift(fogId); }, {});
//
// It stands in the first scene and lives for the whole run.
class AdsManager : public PersistentSingleton<AdsManager>
{
public:
    using Callback = std::function<void()>;

    Task<> InitAsync();

    // One of the callbacks is called once, perhaps at once; a failure says why. Closing the advertisement early
    // calls neither.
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
