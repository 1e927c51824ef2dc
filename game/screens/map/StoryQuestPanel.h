#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Label.h"
#include "game/config/ConfigDataManager.h"
#include "game/player/QuestsData.h"
#include "game/ui/PerfectButton.h"

// The story's current quest, its progress and its reward. A tap shows the way. When the quest is done, a tap pays the
// reward and begins the next quest.
class StoryQuestPanel : public Component
{
public:
    FIELDS_OF(Component, _button, _background, _iconBackground, _missionIcon, _fillImage, _progressText,
              _descriptionText, _claimText, _rewardAmountText, _progressGroup, _pointingHand, _doneMark, _normalSprite,
              _completedSprite, _storyCompletedSprite, _sliderDuration)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    void Begin();
    static const RowRef<QuestConfigItem>& Quest();
    Task<> OnProgress();
    void ShowQuestView();
    void PointAt(Vec2 place);
    void ShowStoryCompleted();
    void TurnGold();
    void ShowDoneMark(bool isShown);
    void OfferReward();
    void OnClickClaim();
    void Claim();

    Ref<PerfectButton> _button;
    Ref<Image> _background, _missionIcon, _fillImage;
    Ref<SceneObject> _iconBackground;  // the light behind a reward
    Ref<Label> _progressText, _descriptionText, _rewardAmountText;
    Ref<Label> _claimText;  // shown in place of the description
    Ref<SceneObject> _progressGroup, _pointingHand;
    Ref<SceneObject> _doneMark;  // shown until the reward can be claimed
    SpriteRef _normalSprite, _completedSprite, _storyCompletedSprite;
    float _sliderDuration = 0.5f;

    std::shared_ptr<UserQuestData> _useQuestData;  // empty when the story has ended, like Quest()
    bool _hasCompleted = false;                    // as shown: other quests may count the same deeds on
    bool _canClickClaim = false;
    Vec2 _questPlace;  // where the arrows point
    double _nextLook = 0;
    Tween _filling, _completing;
};
