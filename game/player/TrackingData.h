#pragma once

#include "game/player/PlayerData.h"

class PlayerTracking : public BasePlayerComponent
{
public:
    int32_t currentStoryQuestId = 0;
    std::string currentFogId;
    int32_t numberAdsCount = 0;
    int64_t numberAchiveGold = 0, numberSpentGold = 0;
    int64_t numberAchiveGem = 0, numberSpentGem = 0;
    int64_t numberAchiveWood = 0, numberAchiveMineral = 0, numberAchiveFood = 0;
    std::string createdTime;  // local: "2026-03-01 08:30:00"
    int64_t onlineTime = 0;   // seconds

    PlayerTracking();
    void Describe(Fields& f) override;
};

// What analytics want to know.
class TrackingData : public PlayerData
{
public:
    int32_t CurrentStoryQuestId() const { return Tracking().currentStoryQuestId; }
    void SetcurrentStoryQuestId(int32_t value) { Store(Tracking().currentStoryQuestId, value); }
    const std::string& CurrentFogId() const { return Tracking().currentFogId; }
    void SetCurrentFogId(const std::string& value) { Store(Tracking().currentFogId, value); }
    int32_t NumberAdsCount() const { return Tracking().numberAdsCount; }
    void SetNumberAdsCount() { Change(Tracking().numberAdsCount, 1); }  // one more
    int64_t NumberAchiveGold() const { return Tracking().numberAchiveGold; }
    int64_t NumberSpentGold() const { return Tracking().numberSpentGold; }
    int64_t NumberAchiveGem() const { return Tracking().numberAchiveGem; }
    int64_t NumberSpentGem() const { return Tracking().numberSpentGem; }
    int64_t NumberAchiveWood() const { return Tracking().numberAchiveWood; }
    int64_t NumberAchiveMineral() const { return Tracking().numberAchiveMineral; }
    int64_t NumberAchiveFood() const { return Tracking().numberAchiveFood; }
    const std::string& CreatedTime() const { return Tracking().createdTime; }
    int64_t OnlineTime() const { return Tracking().onlineTime; }

    // These count on.
    void SetNumberAchiveGold(int64_t value) { Change(Tracking().numberAchiveGold, value); }
    void SetNumberAchiveGem(int64_t value) { Change(Tracking().numberAchiveGem, value); }
    void SetNumberAchiveWood(int64_t value) { Change(Tracking().numberAchiveWood, value); }
    void SetNumberAchiveFood(int64_t value) { Change(Tracking().numberAchiveFood, value); }
    void SetNumberAchiveMineral(int64_t value) { Change(Tracking().numberAchiveMineral, value); }
    void SetNumberSpentGold(int64_t value) { Change(Tracking().numberSpentGold, value); }
    void SetNumberSpentGem(int64_t value) { Change(Tracking().numberSpentGem, value); }

protected:
    static PlayerTracking& Tracking();
};
