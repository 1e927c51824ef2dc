#pragma once

#include "game/core/Messenger.h"
#include "game/ui/ReturnResourcesObj.h"
#include "game/ui/TimeRemainElement.h"
#include "game/ui/TreasureChestModalData.h"

enum class ChestType : int32_t;

// A chest's content for this player, who gets it however the window closes. Only a limited number of chests a day holds
// anything.
class TreasureChestReward
{
public:
    TreasureChestReward(const ResourceData& resourceData, ChestType chestSourceType);

    bool IsEmpty() const { return _isEmpty; }  // the day's chests were already used up
    bool HasBonus() const { return _bonusSteps > 0; }
    int32_t ScaleAds() const { return _valueScaleAds; }
    ResourceData Amount(bool byAds) const;

    void Claim(bool byAds);  // further calls do nothing

    static void ClaimLeftOpen();  // for a chest that was open when the game was killed

private:
    ResourceData _finalResourceData;
    int32_t _valueScaleAds = 1, _bonusSteps = 0;
    bool _isEmpty = false, _isClaimed = false;
};

// A chest's window. The player takes the content, or several times as much for an advertisement.
class TreasureChestModal : public Modal<TreasureChestModalData>
{
public:
    Task<> Initialize(std::shared_ptr<TreasureChestModalData> modalData) override;
    Task<> Cleanup() override;

    FIELDS_OF(Modal, _titleText, _descriptionText, _missedText, _returnResourcesItem, _adsReturnResourcesItem,
              _scaleAdsText, _claimButton, _claimText, _adsButton, _countLabelText, _countValueText, _timeRemainElement,
              _chestIcon, _emptyChestIcon, _rewardHolder, _emptyHolder, _normalEffect, _bonusEffect)

protected:
    void OnApplicationQuit() override;

private:
    void ShowReward();
    void ShowCount();
    void ShowTimeUntilReset();
    void Claim();
    void ClaimByAds();

    std::shared_ptr<TreasureChestReward> _reward;  // shared, because an advertisement may outlast the window
    Ref<Label> _titleText, _descriptionText, _missedText, _scaleAdsText, _claimText, _countLabelText, _countValueText;
    ReturnResourcesItem _returnResourcesItem, _adsReturnResourcesItem;
    Ref<Button> _claimButton, _adsButton;
    Ref<TimeRemainElement> _timeRemainElement;
    Ref<SceneObject> _chestIcon, _emptyChestIcon, _rewardHolder, _emptyHolder, _normalEffect, _bonusEffect;
    MessageRegistry _gameStateChangedMessageRegistry;
};
