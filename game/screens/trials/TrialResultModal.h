#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/player/InventoryData.h"
#include "game/ui/Modal.h"

struct TrialResultModalData : ModalData
{
    std::vector<ResourceData> resourcesData;  // his already
    std::vector<EquipmentData> equipmentDataResources;
    std::function<void()> receiveRewardCallbackAction;  // home
    std::function<void()> onwardCallbackAction;         // to the next floor, or to another try; may be empty
};

// How a run ended. It only tells what the player has got, and however he closes it he goes somewhere, once.
class TrialResultModal : public Modal<TrialResultModalData>
{
public:
    Task<> Initialize(std::shared_ptr<TrialResultModalData> modalData) override;
    Task<> Cleanup() override;

    FIELDS_OF(Modal, _returnButton, _onwardButton, _container, _prefabeReturnResourcesObj)

protected:
    void Leave(std::function<void()> TrialResultModalData::* where);

private:
    void SpawnReturnResourcesReward();

    Ref<Button> _returnButton, _onwardButton;  // the second may be absent
    Ref<SceneObject> _container;               // of the rewards; absent where there never are any
    std::string _prefabeReturnResourcesObj;
};

using GoldenChallengeResultModal = TrialResultModal;
using TowerTrialChallengeWinResultModal = TrialResultModal;
using TowerTrialChallengeLoseResultModal = TrialResultModal;
using RewardDungeonFailModal = TrialResultModal;

struct RewardDungeonModalData : TrialResultModalData
{
    std::vector<ResourceType> resourceTypeAllowAds;  // of which an advertisement brings more
    float ratioAds = 1;                              // so many times as much in all
    bool isFailButHaveReward = false;                // he gave up, but not with empty hands

    bool IsScaledByAds(ResourceType type) const { return std::ranges::count(resourceTypeAllowAds, type) > 0; }
};

// A dungeon's rewards, and an advertisement that makes more of some.
class RewardDungeonModal : public TrialResultModal
{
public:
    Task<> Initialize(std::shared_ptr<TrialResultModalData> modalData) override;

    FIELDS_OF(TrialResultModal, _adsButton, _adsIcon, _bonusText, _endGameImage, _endGameSprites)

private:
    void OnClickAds();
    static void CollectBonus(const RewardDungeonModalData& reward);

    std::shared_ptr<RewardDungeonModalData> _reward;
    Ref<Button> _adsButton;
    Ref<Image> _adsIcon, _endGameImage;
    Ref<Label> _bonusText;
    std::vector<SpriteRef> _endGameSprites;  // given up, won
};
