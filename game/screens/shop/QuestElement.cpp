#include "game/screens/shop/QuestElement.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/ui/ToastManager.h"
#include "game/ui/WindowNavigator.h"

void QuestElement::OnCreated()
{
    _button->tapped.Add([this] { OnClickClaim(); });
}

void QuestElement::Init(const QuestConfigItem& questConfigItem, const UserQuestData& userQuestData, OnClaim action)
{
    _questConfigItem = questConfigItem;
    _hasClaimed = userQuestData.hasClaimed;
    _hasCompleted = userQuestData.hasCompleted;
    _action = std::move(action);

    _icon->SetSprite(SpriteRef(
        SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_QUEST_ATLAS, ToText(_questConfigItem.questType))));
    _descriptionText->SetText(LocalizationUtils::GetQuestDescription(
        _questConfigItem.questType, _questConfigItem.targetId, _questConfigItem.required));
    _progressText->SetText(fmt::format("{}/{}", userQuestData.value, _questConfigItem.required));
    _progressBar->fill = userQuestData.Rate();
    _pointsText->SetText(std::to_string(_questConfigItem.questPoint));
    _notificationDot->SetActive(_hasCompleted && !_hasClaimed);
    // A quest to log in leads nowhere.
    _button->Object().SetActive(_hasCompleted || _questConfigItem.questType != GameActionType::Login);
    _completedMark->SetActive(_hasClaimed);
    _buttonImage->SetSprite(_hasClaimed ? _completedSprite : _hasCompleted ? _claimSprite : _normalSprite);
    _stateText->SetText(LocalizationUtils::GetGeneralLocalized(_hasClaimed     ? LocalizeKeys::COMPLETED
                                                               : _hasCompleted ? LocalizeKeys::CLAIM
                                                                               : LocalizeKeys::VIEW));
}

void QuestElement::OnClickClaim()
{
    if (_hasClaimed)
        return;
    if (!_hasCompleted)
        Goto();
    else if (auto action = _action)
        action(_questConfigItem.id, _pointsText->Object().Position());
}

void QuestElement::Goto()
{
    if (!GoToQuest)
        ToastManager::Instance().Show(_descriptionText->Text(), ToastVisualType::Text);
    else if (GoToQuest(_questConfigItem))
        WindowNavigator::Instance().PopAllModals();
}
