#pragma once

#include "game/player/PlayerData.h"

struct FlashSale;

class PlayerShop : public BasePlayerComponent
{
public:
    OrderedMap<int32_t, int32_t> shopItemDictionary;  // how often the player has taken each item
    bool hasApplySkipAds = false;
    OrderedMap<int32_t, int64_t> timeFlashSaleStartDictionary;
    OrderedMap<int32_t, int32_t> growPackIndex;  // steps that the player has claimed
    OrderedMap<int32_t, int64_t> growPackStartTime;

    void IncGrowIndex(int32_t dataId) { growPackIndex[dataId]++; }

    void ResetDaily(DateTime time) override;
    void Describe(Fields& f) override;
};

struct SeasonRecord
{
    bool IsActivePremium = false;
    std::vector<int32_t> FreeReceived, PremiumReceived;  // the levels whose rewards the player has taken
    int64_t Season = 0;
    int64_t Points = 0;  // only for seasons that don't run; the running season's points are in the wallet
    Json strangers;

    void Describe(Fields& f);
};

class PlayerBattlePass : public BasePlayerComponent, public SeasonRecord
{
public:
    using BasePlayerComponent::strangers;  // also those of the running season

    std::vector<SeasonRecord> Others;  // earlier seasons, in case the clock was wrong and they come back

    // Stores `points` with the season that ends, and returns those of the season that begins.
    int64_t Begin(int64_t season, int64_t points);

    void Describe(Fields& f) override;
};

// Offers and the season pass.
class ShopData : public PlayerData
{
public:
    void ResetBattlePass(int64_t currentSeason);
    int32_t GetCountBuyShopPackageItemById(int32_t itemId) const;
    void AddCountBuyShopPackageItemById(int32_t itemId) { Change(Shop().shopItemDictionary[itemId], 1); }
    void ResetCountBuyShopResourcesGoldItemById();
    bool HasApplySkipAds() const { return Shop().hasApplySkipAds; }
    void SetHasApplySkipAds(bool value) { Store(Shop().hasApplySkipAds, value); }
    void SaveTimeFlashSaleStart(int32_t uniquePackId);
    int64_t GetTimeFlashSaleStart(int32_t uniquePackId) const;  // the present time when the sale has not started
    bool IsFlashSaleStartedDictionary(int32_t uniquePackId) const
    {
        return Shop().timeFlashSaleStartDictionary.Contains(uniquePackId);
    }
    int64_t GetFlashSaleRemainingTime(int32_t uniquePackId) const;   // seconds; may be negative
    bool IsFlashSaleAvailable(int32_t uniquePackId) const;           // the sale runs, and the player has not bought it
    bool IsFlashSalePackTriggerNearest(int32_t uniquePackId) const;  // whether no other began later
    bool IsNewestOfItsKind(const FlashSale& sale) const;             // of those that run

    const int64_t* GrowPackStartTime(int32_t dataId) const { return Shop().growPackStartTime.Find(dataId); }
    void StartGrowPack(int32_t dataId, int64_t now) { Store(Shop().growPackStartTime[dataId], now); }
    int32_t GrowPackIndex(int32_t dataId) const;  // steps that the player has claimed
    void IncGrowIndex(int32_t dataId)
    {
        Shop().IncGrowIndex(dataId);
        Save();
    }

    static PlayerBattlePass& BattlePass();

protected:
    static PlayerShop& Shop();
};
