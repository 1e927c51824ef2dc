#pragma once

#include "engine/content/TemplateKey.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/player/InventoryData.h"
#include "game/ui/Modal.h"

struct TrialResultModalData : ModalData
{
    std::vector<ResourceData> resourcesData;  // what has arrived; 0 where the stores were full
    std::vector<EquipmentData> equipmentDataResources;
    std::function<void()> receiveRewardCallbackAction;  // leads back to the valley
    std::function<void()> onwardCallbackAction;         // leads to the next floor, or to another try; may be empty
};

// Shows how a run ended. The rewards are paid already. However the window closes, one of the callbacks runs, once.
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
    Ref<SceneObject> _container;               // holds the rewards; absent where there never are any
    TemplateKey _prefabeReturnResourcesObj;
};

using GoldenChallengeResultModal = TrialResultModal;
using TowerTrialChallengeWinResultModal = TrialResultModal;
using TowerTrialChallengeLoseResultModal = TrialResultModal;
using RewardDungeonFailModal = TrialResultModal;

struct RewardDungeonModalData : TrialResultModalData
{
    std::vector<ResourceType> resourceTypeAllowAds;  // types of which an advertisement brings more
    float ratioAds = 1;                              // the factor for those types
    bool isFailButHaveReward = false;                // the team lost or gave up, but keeps its rewards

    int64_t TimesAsMuch(int64_t number) const { return int64_t(double(ratioAds) * double(number)); }
    ResourceData BonusOf(const ResourceData& reward) const;  // what an advertisement adds to it
};

// A dungeon's rewards, and an advertisement that multiplies some of them.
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
    std::vector<SpriteRef> _endGameSprites;  // for a lost run, for a won one
};
