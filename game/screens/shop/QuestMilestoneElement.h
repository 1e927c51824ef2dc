#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/PlayerTables.h"
#include "game/player/QuestsData.h"
#include "game/ui/PerfectButton.h"

// A box on the bar of quest points. It shakes when it can be opened; until then, a press shows what is in it.
class QuestMilestoneElement : public Component
{
public:
    using OnClaim = std::function<void(int32_t milestoneId)>;
    using OnPreview = std::function<void(std::function<void()> close)>;

    // A box's content, which also depends on the story's progress.
    static std::vector<ResourceData> RewardsOf(const QuestMilestoneConfigItem& milestone, bool isDaily);

    // May be called again to show another box. The preview becomes a child of `previewParent`, above everything else.
    void Init(bool isDaily, const QuestMilestoneConfigItem& questMilestoneConfigItem,
              const UserQuestMilestoneData& userQuestMilestoneData, SceneObject& previewParent, OnClaim claimAction,
              OnPreview previewAction);

    FIELDS_OF(Component, _boxImage, _boxButton, _fullMark, _rewardCell, _milestoneText, _rewardPreview,
              _notificationDot, rotationShake, _boxSprite, _openedBoxSprite, _bigBoxSprite, _openedBigBoxSprite)

protected:
    void OnCreated() override;

private:
    void OnClickQuestMilestone();
    void OnClickClosePreview();
    void ShowPicture();
    void ShowRewards();
    void Shake();

    Ref<Image> _boxImage;
    Ref<Button> _boxButton;
    Ref<Label> _milestoneText;
    Ref<SceneObject> _fullMark, _rewardPreview, _notificationDot;
    std::string _rewardCell;   // a template
    float rotationShake = 10;  // degrees
    SpriteRef _boxSprite, _openedBoxSprite, _bigBoxSprite, _openedBigBoxSprite;

    QuestMilestoneConfigItem _questMilestoneConfigItem;
    bool _isDaily = true, _hasClaimed = false, _hasCompleted = false;
    Ref<SceneObject> _previewParent;
    std::vector<Ref<class ReturnResourcesObj>> _rewardElements;
    OnClaim _claimAction;
    OnPreview _previewAction;
};
