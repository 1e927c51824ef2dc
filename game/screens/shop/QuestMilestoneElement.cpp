/*
 * Shows a milestone's box, which shakes while its reward waits to be claimed and in any other
 * state opens a preview when tapped. Init stores the milestone and its state and draws everything
 * again, so it can be called repeatedly. The tap handler is added once, in OnCreated, and reads
 * the stored fields, so it follows the latest Init.
 */
#include "game/screens/shop/QuestMilestoneElement.h"

#include "engine/content/Templates.h"
#include "engine/drawing/Tween.h"
#include "engine/objects/WhileHere.h"
#include "game/player/PlayerRules.h"
#include "game/ui/ReturnResourcesObj.h"

namespace
{
constexpr float SHAKE_TIME = 0.4f;  // seconds for a swing to one side
}

std::vector<ResourceData> QuestMilestoneElement::RewardsOf(const QuestMilestoneConfigItem& milestone, bool isDaily)
{
    // A copy, so that the scrolls added below don't end up in the config.
    auto rewards = milestone.rewards;
    if (milestone.isBonusByStoryQuest)
        for (auto& scroll : Constant::GetDailyOrWeeklyResourceDungeonScrollByStoryQuestId(isDaily, !milestone.isBigBox))
            rewards.push_back(scroll);
    // Runs after the scrolls are added, so that those with an amount of zero get no cell either.
    std::erase_if(rewards, [](auto& reward) { return reward.resourceNumber <= 0; });
    return rewards;
}

void QuestMilestoneElement::OnCreated()
{
    _boxButton->tapped.Add([this] { OnClickQuestMilestone(); });
}

void QuestMilestoneElement::Init(bool isDaily, const QuestMilestoneConfigItem& questMilestoneConfigItem,
                                 const UserQuestMilestoneData& userQuestMilestoneData, SceneObject& previewParent,
                                 OnClaim claimAction, OnPreview previewAction)
{
    _isDaily = isDaily;
    _questMilestoneConfigItem = questMilestoneConfigItem;
    _hasClaimed = userQuestMilestoneData.hasClaimed;
    _hasCompleted = userQuestMilestoneData.hasCompleted;
    _previewParent = previewParent;
    _claimAction = std::move(claimAction);
    _previewAction = std::move(previewAction);

    _notificationDot->SetActive(_hasCompleted && !_hasClaimed);
    _fullMark->SetActive(_hasCompleted);
    _rewardPreview->SetActive(false);
    _milestoneText->SetText(std::to_string(_questMilestoneConfigItem.required));
    ShowPicture();
    ShowRewards();
    Shake();
}

void QuestMilestoneElement::ShowPicture()
{
    bool isBig = _questMilestoneConfigItem.isBigBox;
    _boxImage->SetSprite(_hasClaimed ? isBig ? _openedBigBoxSprite : _openedBoxSprite
                         : isBig     ? _bigBoxSprite
                                     : _boxSprite);
}

void QuestMilestoneElement::ShowRewards()
{
    auto rewards = RewardsOf(_questMilestoneConfigItem, _isDaily);
    while (_rewardElements.size() < rewards.size())
        _rewardElements.push_back(Templates::Instantiate(_rewardCell, _rewardPreview.Get()).Get<ReturnResourcesObj>());
    for (size_t i = 0; i < _rewardElements.size(); i++)
    {
        _rewardElements[i]->Object().SetActive(i < rewards.size());
        if (i < rewards.size())
            _rewardElements[i]->Init(rewards[i]);
    }
}

void QuestMilestoneElement::Shake()
{
    auto& box = _boxImage->Object();
    Tweens::KillOf(box);
    // The stopped tween may leave the box tilted, so it is set upright before it rests or swings
    // anew.
    box.SetLocalRotation(0);
    if (_hasCompleted && !_hasClaimed)
        Tweens::Rotate(box, rotationShake, SHAKE_TIME).SetLoops(-1, true);
}

void QuestMilestoneElement::OnClickQuestMilestone()
{
    if (_hasCompleted && !_hasClaimed)
    {
        // Calls a copy, because the claim may lead to another Init, which would replace the stored
        // function while it runs.
        if (auto claim = _claimAction)
            claim(_questMilestoneConfigItem.id);
        return;
    }
    // The owner receives a function that hides this preview, since a further tap on the box would
    // only show it again.
    if (auto preview = _previewAction)
        preview(WhileHere(*this, [this] { OnClickClosePreview(); }));
    // The cells are children of the preview, so they move with it to the parent given in Init.
    _rewardPreview->SetParent(_previewParent.Get());
    _rewardPreview->SetActive(true);
}

void QuestMilestoneElement::OnClickClosePreview()
{
    _rewardPreview->SetActive(false);
}
