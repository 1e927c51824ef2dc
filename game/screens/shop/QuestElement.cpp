/*
 * Draws a quest in one of three states: claimed, ready to claim, or still open. Init derives the
 * picture, the text and the button's action from the same two flags, so they agree. The flags are
 * copied, so Init has to be called again after a claim or new progress.
 */
#include "game/screens/shop/QuestElement.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/gameplay/QuestPointer.h"
#include "game/ui/WindowNavigator.h"

void QuestElement::Init(const QuestConfigItem& quest, const UserQuestData& userQuestData, OnClaim action)
{
    bool hasClaimed = userQuestData.hasClaimed, hasCompleted = userQuestData.hasCompleted;
    _icon->SetSprite({SpriteAtlasKey::SPRITE_QUEST_ATLAS, ToText(quest.questType)});
    _descriptionText->SetText(LocalizationUtils::GetQuestDescription(quest.questType, quest.targetId, quest.required));
    _progressText->SetText(fmt::format("{}/{}", userQuestData.value, quest.required));
    _progressBar->fill = userQuestData.Rate();
    _pointsText->SetText(std::to_string(quest.questPoint));
    _notificationDot->SetActive(hasCompleted && !hasClaimed);
    _button->SetCosts(!hasCompleted);  // who claims in haste does not want to be led away
    _button->SetAction(
        [this, quest, hasClaimed, hasCompleted, action = std::move(action)]
        {
            // A claimed quest matches neither branch, so pressing its button does nothing.
            if (hasCompleted && !hasClaimed)
                action(quest.id, _pointsText->Object().Position());
            else if (!hasCompleted)
                Goto(quest);
        });
    _completedMark->SetActive(hasClaimed);
    // Claimed is tested before completed, because a claimed quest is normally completed as well
    // and would otherwise look ready to claim.
    _buttonImage->SetSprite(hasClaimed ? _completedSprite : hasCompleted ? _claimSprite : _normalSprite);
    _stateText->SetText(LocalizationUtils::GetGeneralLocalized(hasClaimed     ? LocalizeKeys::COMPLETED
                                                               : hasCompleted ? LocalizeKeys::CLAIM
                                                                              : LocalizeKeys::VIEW));
}

void QuestElement::Goto(const QuestConfigItem& quest)
{
    // The windows close only if GoToQuest returns true. Otherwise the player stays where he is.
    if (QuestPointer::Instance().GoToQuest(quest))
        WindowNavigator::Instance().PopAllModals();
}
