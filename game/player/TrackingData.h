/*
 * Keeps running totals of what the player earns and spends, next to the current quest, fog and
 * play time. The wallet's code reports each amount through TrackingData, which adds it to the
 * component behind Tracking().
 */
#pragma once

#include "game/player/PlayerData.h"

class PlayerTracking : public BasePlayerComponent
{
public:
    int32_t currentStoryQuestId = 0;
    std::string currentFogId;
    int32_t numberAdsCount = 0;
    // Earned and spent amounts are summed apart, so spending never lowers an earned total. These
    // are no balances: the wallet holds those.
    int64_t numberAchievedGold = 0, numberSpentGold = 0;
    int64_t numberAchievedGem = 0, numberSpentGem = 0;
    int64_t numberAchievedWood = 0, numberAchievedMineral = 0, numberAchievedFood = 0;
    std::string createdTime;  // local time: "2026-03-01 08:30:00"
    int64_t onlineTime = 0;   // seconds

    PlayerTracking();
    void Describe(Fields& f) override;
};

// The player's numbers for analytics.
class TrackingData : public PlayerData
{
public:
    int32_t CurrentStoryQuestId() const { return Tracking().currentStoryQuestId; }
    // Replaces the value, unlike the counters below, whose setters add to it.
    void SetCurrentStoryQuestId(int32_t value) { Store(Tracking().currentStoryQuestId, value); }
    const std::string& CurrentFogId() const { return Tracking().currentFogId; }
    void SetCurrentFogId(const std::string& value) { Store(Tracking().currentFogId, value); }
    void SetNumberAdsCount() { Change(Tracking().numberAdsCount, 1); }  // adds one
    int64_t NumberSpentGem() const { return Tracking().numberSpentGem; }
    int64_t NumberAchievedWood() const { return Tracking().numberAchievedWood; }

    // These add `value` to the totals.
    void SetNumberAchievedGold(int64_t value) { Change(Tracking().numberAchievedGold, value); }
    void SetNumberAchievedGem(int64_t value) { Change(Tracking().numberAchievedGem, value); }
    void SetNumberAchievedWood(int64_t value) { Change(Tracking().numberAchievedWood, value); }
    void SetNumberAchievedFood(int64_t value) { Change(Tracking().numberAchievedFood, value); }
    // The wallet reports green crystals here.
    void SetNumberAchievedMineral(int64_t value) { Change(Tracking().numberAchievedMineral, value); }
    void SetNumberSpentGold(int64_t value) { Change(Tracking().numberSpentGold, value); }
    // Pass the amount as a positive number, as the wallet does when it takes a price.
    void SetNumberSpentGem(int64_t value) { Change(Tracking().numberSpentGem, value); }

protected:
    // Static and not const, so the const getters and the setters work on the same component.
    static PlayerTracking& Tracking();
};
